using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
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
        using var ui = new TestUi(registry);
        var gallery = Open(ui);
        var seen = new HashSet<Selectable>();
        var waiting = new Queue<Selectable>([gallery.First!]);
        while (waiting.TryDequeue(out var from))
        {
            if (!seen.Add(from)) continue;
            foreach (var way in (Vector2[])[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
            {
                ui.Canvas.Events.Select(from);
                Press(way);
                if (ui.Selected is Selectable next && !seen.Contains(next)) waiting.Enqueue(next);
            }
        }

        var all = gallery.Object.GetInChildren<Selectable>().Where(s => s.IsInteractable() && s.Navigation.Mode != NavigationMode.None);
        Assert.Empty(all.Except(seen).Select(s => s.Object.Name));

        ui.Canvas.Events.Select(gallery.First);
        ui.Tap(withPad ? "buttonSouth" : "space");
        ui.Run(0.5f);
        Assert.True(ui.Screens.GetUI<UIConfirmationPopup>(UIKey.ConfirmationPopup)!.IsShowing);

        void Press(Vector2 way)
        {
            string key = way.X > 0 ? "d" : way.X < 0 ? "a" : way.Y > 0 ? "w" : "s";
            if (withPad) ui.Pad.Set("leftStick", way);
            else ui.Keys.Press(key);
            ui.Step();
            if (withPad) ui.Pad.Set("leftStick", Vector2.Zero);
            else ui.Keys.Release(key);
            ui.Step();
        }
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    [InlineData(2560, 1080)]
    [InlineData(1024, 768)]
    public void Nothing_sticks_out_of_the_window(int width, int height)
    {
        using var ui = new TestUi(registry, width, height);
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
        using var ui = new TestUi(registry);
        Open(ui);
        var painter = new CountingPainter();
        long shown = Measure();
        Assert.True(painter.Quads > 0);
        ui.Canvas.Visible = false;
        Assert.Equal(Measure(), shown);      // what the rest of the world takes is not the screen's

        long Measure()
        {
            for (int i = 0; i < 300; i++) Frame();
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 300; i++) Frame();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        void Frame()
        {
            ui.Step();
            ui.Canvas.Draw(painter);
        }
    }

    sealed class CountingPainter : Painter
    {
        public int Quads { get; private set; }

        public override void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color) => Quads++;
        public override void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha) { }
        public override bool PushClip(in Matrix3x2 m, Vector2 size) => true;
        public override void PopClip() { }
    }
}
