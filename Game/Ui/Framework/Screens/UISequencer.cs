namespace Kelvara.Ui;

/// <summary>A screen that can stand in a sequence.</summary>
public interface IUIQueueable
{
    void QueueShow();
    /// <summary>It has something to offer now.</summary>
    bool IsCanActive();
    /// <summary>Open for the player; false as soon as it begins to close.</summary>
    bool IsUIActive { get; set; }
}

/// <summary>Plays screens one after another; those with nothing to show are passed over.</summary>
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
            yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(key, p => (panel, isLoaded) = (p, true)));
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
