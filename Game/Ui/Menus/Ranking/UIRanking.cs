using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Tells the rules of ranked runs and leads to the loadout.</summary>
public sealed class UIRanking : UICancelScreen
{
    public event Action? OnContinueButtonClicked;

    public UIRanking()
    {
        var next = new TextButton("menu.continue", () => OnContinueButtonClicked?.Invoke(), gold: true);
        First = next;
        Add(new Backdrop(0.3f), new KnotPanel("general.rankedInfo_header", Widgets.Scroll(Label("general.info_ranked", Style.Large).Wrapped(760), centresShort: true).Grow())
            .Size(900, 480).Pin(Centre, 0, 40), new TextButton("menu.back", BackActionProcess).Pin(BottomLeft, 60, 36), next.Pin(BottomRight, 60, 36));
    }
}
