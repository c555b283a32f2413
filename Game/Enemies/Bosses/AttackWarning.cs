namespace Kelvara.Enemies;

/// <summary>A ground indicator that shows where an enemy's next attack lands and fills
/// until then. It pauses while the enemy is stunned, frozen or knocked back.</summary>
public sealed class AttackWarning : Component
{
    readonly GroundIndicator sign = new(SignShape.Circle) { Enabled = false };
    StateController? carrier;
    float passed, duration;

    public static AttackWarning AddTo(SceneObject enemy)
    {
        var o = new SceneObject("Warning");
        enemy.Add(o);
        return o.Add(new AttackWarning());
    }

    public void Circle(float radius, float seconds)
    {
        sign.Shape = SignShape.Circle;
        sign.Radius = radius;
        Begin(seconds);
    }

    public void Dash(float width, float length, float seconds)
    {
        sign.Shape = SignShape.Dash;
        sign.Width = width;
        sign.Length = length;
        Begin(seconds);
    }

    public void Hide() => sign.Enabled = false;

    protected override void OnCreate()
    {
        carrier = Object.GetInParents<StateController>();
        Object.Add(sign);
    }

    protected override void OnDisable() => Hide();

    protected override void OnFrame()
    {
        if (!sign.Enabled || carrier is { IsStopState: true }) return;
        if (passed >= duration) Hide();    // one frame after it is full, when the attack lands
        passed += Time.Delta;
        sign.Fill = passed / duration;
    }

    void Begin(float seconds)
    {
        passed = 0;
        duration = MathF.Max(0.01f, seconds);
        sign.Fill = 0;
        sign.Enabled = true;
    }
}
