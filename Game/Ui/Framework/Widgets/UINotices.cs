using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Small cards at the right edge, above every screen: an achievement, a reminder.
/// They take neither the focus nor the pointer. A few are shown at once, and the others wait their turn.</summary>
public sealed class UINotices : Element
{
    const int MaxCards = 3;
    const float TextWidth = 360, IconSize = 56, FadeSeconds = 0.3f, StaySeconds = 4.5f;

    readonly Queue<(Sprite Icon, string Heading, string Text)> waiting = [];
    int shownCards;

    public UINotices()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 10);
        BlocksPointer = false;
        this.Pin(TopRight, 40, 190);
    }

    /// <summary>Queues a notice. The caller translates the texts.</summary>
    public void Show(Sprite icon, string heading, string text)
    {
        waiting.Enqueue((icon, heading, text));
        ShowNext();
    }

    void ShowNext()
    {
        if (shownCards < MaxCards && waiting.TryDequeue(out var notice)) Run(Present(BuildCard(notice.Icon, notice.Heading, notice.Text)));
    }

    IEnumerator<Wait> Present(Element card)
    {
        shownCards++;
        Add(card);
        card.Alpha = 0;
        card.Scale = new(0.8f);
        card.FadeTo(1, FadeSeconds).Unscaled();
        card.ScaleTo(1, FadeSeconds).Ease(Ease.OutBack).Unscaled();
        yield return Wait.RealSeconds(FadeSeconds + StaySeconds);
        card.FadeTo(0, FadeSeconds).Unscaled();
        yield return Wait.RealSeconds(FadeSeconds);
        card.Visible = false;
        card.Object.Destroy();
        shownCards--;
        ShowNext();
    }

    static Picture BuildCard(Sprite icon, string heading, string text)
    {
        var words = Lines(2, Value(Style.Strong with { Color = Style.Gold }, heading).Wrapped(TextWidth), Value(Style.Body, text).Wrapped(TextWidth));
        var card = new Picture(Art.Card) { Layout = new LineLayout(Axis.Horizontal, spacing: 18) { Padding = new(26, 20, 26, 22) } };
        return card.With(Icon(icon, IconSize, Style.Gold), words);
    }
}
