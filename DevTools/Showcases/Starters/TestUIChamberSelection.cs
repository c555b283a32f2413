using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows a run map that is generated from the given layout.</summary>
sealed class TestUIChamberSelection(ChamberPathDataSO pathData) : Component
{
    protected override void OnStart() => Run(ShowInNextFrame());

    public void GenerateMap() => UICanvasManager.Instance.EnsureUI<UIChamberSelection>(UIKey.ChamberSelection, map =>
    {
        map?.GenerateNewPathUI(pathData);
        map?.Show();
    });

    IEnumerator<Wait> ShowInNextFrame()
    {
        yield return Wait.Frame;
        GenerateMap();
    }
}
