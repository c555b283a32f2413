namespace Kelvara.Ui;

/// <summary>A screen that <see cref="UISequencer"/> can show as part of a sequence.</summary>
public interface IUIQueueable
{
    void QueueShow();
    /// <summary>Returns whether the screen has something to show now.</summary>
    bool IsCanActive();
    /// <summary>True while the screen is open. It becomes false as soon as the screen begins to close.</summary>
    bool IsUIActive { get; set; }
}

/// <summary>Shows screens one after another and skips those that have nothing to show.</summary>
public static class UISequencer
{
    const float GapSeconds = 0.25f;

    public static IEnumerator<Wait> PlaySequence(IEnumerable<UIKey> uiSequence, Func<bool>? shouldStop = null)
    {
        foreach (var key in uiSequence)
        {
            if (shouldStop?.Invoke() == true) yield break;
            UIBehaviourCanvasGroup? panel = null;
            bool isLoaded = false;
            yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(key, loaded =>
            {
                panel = loaded;
                isLoaded = true;
            }));
            if (!isLoaded) yield return Wait.Until(() => isLoaded);
            if (shouldStop?.Invoke() == true) yield break;
            if (panel is not IUIQueueable screen || !screen.IsCanActive()) continue;

            screen.QueueShow();
            yield return Wait.Until(() => !screen.IsUIActive || !panel.IsAlive());
            if (shouldStop?.Invoke() == true) yield break;
            yield return Wait.Seconds(GapSeconds);
        }
    }
}
