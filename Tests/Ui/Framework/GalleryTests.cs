using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public class GalleryTests
{
    static readonly UIAssetRegistrySO registry = new(
        new UIEntry(UIKey.OptionMenu, 10, static () => new UIGallery()), ScreenTable.Registry.GetReference(UIKey.ConfirmationPopup)!);

    static UIGallery Open(TestUi ui)
    {
        var gallery = ui.Get<UIGallery>(UIKey.OptionMenu);
        gallery.Show();
        ui.Run(0.5f);
        return gallery;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_control_can_be_reached_and_used_without_a_mouse(bool withPad)
    {
        using var ui = new TestUi(registry, config: GameDataCenter.GameConfig);
        var gallery = Open(ui);
        Assert.Empty(ui.Unreachable(gallery, withPad));
        ui.Canvas.Events.Select(gallery.First);
        ui.Tap(withPad ? "buttonSouth" : "space");
        ui.Run(0.5f);
        Assert.True(ui.Screens.GetUI<UIConfirmationPopup>(UIKey.ConfirmationPopup)!.IsShowing);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    [InlineData(2560, 1080)]
    [InlineData(1024, 768)]
    public void Nothing_sticks_out_of_the_window(int width, int height)
    {
        using var ui = new TestUi(registry, width, height, GameDataCenter.GameConfig);
        var gallery = Open(ui);
        Assert.All(gallery.Object.GetInChildren<KnotPanel>(), panel =>
        {
            var (low, high) = panel.Bounds;
            Assert.True(low.X >= 0 && low.Y >= 0 && high.X <= ui.Canvas.Size.X && high.Y <= ui.Canvas.Size.Y);
        });
    }

    [Fact]
    public void A_still_screen_allocates_nothing()
    {
        using var ui = new TestUi(registry, config: GameDataCenter.GameConfig);
        Open(ui);
        Assert.Equal(0, ui.AllocatedWhileStill());
    }
}
