using System.Diagnostics;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>What 600 elements on a canvas cost: a still frame, and one with a changed text.</summary>
static class ScreenBenchmark
{
    const float Frame = 1f / 60;
    const int Frames = 3000;

    public static void Run()
    {
        var world = new World();
        var canvas = new UiCanvas(1920, 1080);
        var names = Make(200, () => Value(Style.Body, "Physical Damage"));
        canvas.Add(Grid(10, 180, 40, 4, [.. names.Select(name => Row(8, Icon("g_heart", 26), name))]));
        world.Add(canvas.Object);
        Measure("600 elements, still", _ => { });
        Measure("600 elements, one text changes", i => names[i % names.Length].Value = i % 2 == 0 ? "Armor" : "Physical Damage");

        void Measure(string what, Action<int> change)
        {
            for (int i = 0; i < Frames; i++) Step(i);
            long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            for (int i = 0; i < Frames; i++) Step(i);
            double ms = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
            Terminal.Print($"{what}: {ms:0.000} ms a frame, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames} bytes");

            void Step(int i)
            {
                change(i);
                world.Step(Frame);
                canvas.Draw(NoPainter.Only);
            }
        }
    }

    sealed class NoPainter : Painter
    {
        public static readonly NoPainter Only = new();

        public override void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color) { }
        public override void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha) { }
        public override bool PushClip(in Matrix3x2 m, Vector2 size) => true;
        public override void PopClip() { }
    }
}
