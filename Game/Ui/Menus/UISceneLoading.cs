using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>The loading screen.</summary>
public sealed class UISceneLoading : UIBehaviourCanvasGroup
{
    public enum LoadingType { Main = 0, Sub = 1, SelectChamber = 2, Init = 3 }

    public LoadingType loadingType { get; set; }

    /// <summary>The chamber is for the look that announces it.</summary>
    public void SetLoadingType(LoadingType type, ChamberNode? node = null) => loadingType = type;
}
