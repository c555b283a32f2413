using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public sealed class ScreenTests : IDisposable
{
    static readonly UIAssetRegistrySO registry = new(
        new UIEntry(UIKey.Shop, 10, () => new PlainScreen()),
        new UIEntry(UIKey.Blacksmith, 20, () => new PlainScreen()),
        new UIEntry(UIKey.Prophet, 5, () => throw new InvalidOperationException("broken")),
        ScreenTable.Registry.GetReference(UIKey.ConfirmationPopup)!);

    readonly TestUi ui = new(registry);

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_screen_asked_for_twice_in_one_frame_exists_once()
    {
        var found = new List<PlainScreen?>();
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Shop, found.Add);
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Shop, found.Add);
        ui.Run(0.1f);
        Assert.Equal(2, found.Count);
        Assert.NotNull(found[0]);
        Assert.Same(found[0], found[1]);
        Assert.False(found[0]!.Visible);
    }

    [Fact]
    public void A_question_is_answered_once()
    {
        var popup = ui.Get<UIConfirmationPopup>(UIKey.ConfirmationPopup);
        int answers = 0;
        popup.OnClickConfirm += () => answers++;
        popup.Show();
        popup.Show();
        ui.Run(0.5f);
        ui.Move(0, -1);
        ui.Submit();
        ui.Submit();
        ui.Run(0.5f);
        Assert.Equal((1, false), (answers, popup.Visible));
    }
}

sealed class PlainScreen : UIBehaviourInputAction
{
    public PlainScreen() => Add(First = new Button().Size(100, 100));
}
