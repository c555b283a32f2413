using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Small cards that slide in at the right edge, above every screen: an achievement, a reminder.
/// They take neither the focus nor the pointer. A few are shown at once, and the others wait for a free place.</summary>
public sealed class UINotices : Element
{
    const float CardWidth = 500, CardHeight = 112, CardGap = 12, Margin = 32, FirstCardTop = 190;
    const float SlideSeconds = 0.3f, StaySeconds = 4.5f;

    readonly Queue<(Sprite Icon, string Heading, string Text)> waiting = [];
    readonly Element?[] places = new Element?[3];

    public UINotices()
    {
        this.Stretch();
        BlocksPointer = false;
    }

    /// <summary>Takes the texts as the player reads them: translate them first.</summary>
    public void Show(Sprite icon, string heading, string text)
    {
        waiting.Enqueue((icon, heading, text));
        ShowNext();
    }

    void ShowNext()
    {
        int place = Array.IndexOf(places, null);
        if (place >= 0 && waiting.TryDequeue(out var notice)) Run(Present(place, BuildCard(notice.Icon, notice.Heading, notice.Text)));
    }

    IEnumerator<Wait> Present(int place, Element card)
    {
        // The frame stands still and the card slides inside it.
        var frame = new Element().Size(CardWidth, CardHeight).Pin(TopRight, Margin, FirstCardTop + place * (CardHeight + CardGap));
        places[place] = frame;
        Add(frame.With(card.Size(CardWidth, CardHeight).Pin(Centre, CardWidth + Margin, 0)));
        card.MoveX(0, SlideSeconds).Ease(Ease.OutCubic).Unscaled();
        yield return Wait.RealSeconds(SlideSeconds + StaySeconds);
        card.FadeTo(0, SlideSeconds).Unscaled();
        yield return Wait.RealSeconds(SlideSeconds);
        frame.Object.Destroy();
        places[place] = null;
        ShowNext();
    }

    static Picture BuildCard(Sprite icon, string heading, string text)
    {
        const float IconSize = 60, Padding = 24, TextWidth = CardWidth - IconSize - 3 * Padding;
        var words = Lines(2, Value(Style.Strong with { Color = Style.Gold }, heading).Width(TextWidth), Value(Style.Body, text).Wrapped(TextWidth));
        return new Picture(Art.Card).With(Icon(icon, IconSize, Style.Gold).Pin(Left, Padding, 0), words.Pin(Left, IconSize + 2 * Padding - 6, 0));
    }
}
