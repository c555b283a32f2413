using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>Tells the player when progress was lost or cannot be saved. The messages take no input, so they can also come in a fight.</summary>
public sealed class SaveProblemNotices : Component
{
    double nextNoticeTime;

    static bool IsLoading => SceneLoader.Instance.IsLoading || GameCore.CurrentSceneManager.Alive() is null or SceneManagerInit;

    protected override void OnFrame()
    {
        if (Time.RealNow < nextNoticeTime || IsLoading) return;
        if (!GameCore.SaveLoadSystem.TryTakeProblem(out var problem)) return;

        UICanvasManager.Instance.UIPopupMessage.PopNotice(LocalizeManager.Get(TextOf(problem)));
        nextNoticeTime = Time.RealNow + UIPopupMessage.NoticeSeconds;
    }

    static string TextOf(SaveProblem problem) => problem switch
    {
        SaveProblem.SetAside => "general.msg_saveSetAside",
        SaveProblem.RunDropped => "general.msg_saveRunDropped",
        _ => "general.msg_saveNotWritten",
    };
}
