using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Draws flames and embers that rise endlessly from the bottom of a screen.</summary>
public sealed class UIEmbers(int count = 90) : Element
{
    static readonly Sprite glow = "glow";
    static readonly Color hot = Style.Flame.Fade(0.9f), cold = Style.Ember.Fade(0);

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        double now = Time.RealNow;    // A float would let them tremble after some hours.
        for (int i = 0; i < count; i++)
        {
            // Each particle's speed, position and size are derived from its index.
            float a = Share(i, 0.618034f), b = Share(i, 0.754877f), c = Share(i, 0.569840f);
            float life = (float)((now * (0.12f + 0.2f * b) + a) % 1);
            bool isFlame = i % 3 == 0;
            float size = isFlame ? 150 * (1 - life) * (0.6f + c) : 5 + 9 * c;
            float x = Size.X * (b + 0.02f * (float)Math.Sin(now * (1 + c) + i)), y = Size.Y * life * (isFlame ? 0.28f : 1) * (0.5f + 0.5f * c);
            Color color = Vector4.Lerp(hot, cold, life);
            p.Image(glow, Matrix3x2.CreateTranslation(x - size / 2, y - size / 2) * m, new(size, size), color.Pack(alpha * (isFlame ? 0.35f : 1)));
        }
    }

    static float Share(int i, float step) => i * step % 1;
}
