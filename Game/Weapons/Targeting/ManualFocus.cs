using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Weapons;

/// <summary>The aim indicator for manual aiming: an arc around the player that follows the stick or pointer.</summary>
public sealed class ManualFocus : Component
{
    const string AutoAimKey = PreferenceKeys.AutoAim;

    public static ManualFocus? instance { get; private set; }

    /// <summary>The aim direction along the ground. It is zero until the player first aims.</summary>
    public Vector3 Direction { get; set; }

    public static bool IsAutoAim => World.Current.Preferences.GetInt(AutoAimKey, 1) != 0;

    static SceneObject? Player => GameCore.Player?.Object;

    public static SceneObject Build()
    {
        var o = new SceneObject("ManualFocus");
        o.Add(new GroundIndicator(SignShape.Arc) { Radius = 3, Angle = 120, Color = GroundIndicator.Friendly, Alpha = 0.4f });
        o.Add(new ManualFocus());
        return o;
    }

    /// <summary>Switches manual aiming and its indicator on or off.</summary>
    public void SwitchManualAttack(bool on) => Object.Active = on;

    protected override void OnCreate() => instance = this;
    protected override void OnStart() => SwitchManualAttack(!IsAutoAim);
    protected override void OnEnable() => GameCore.InputManager.OnManualFocusAction += Aim;
    protected override void OnDisable() { if (CoreGameManager.hasInstance) GameCore.InputManager.OnManualFocusAction -= Aim; }
    protected override void OnDestroy() { if (instance == this) instance = null; }

    protected override void OnLateFrame()
    {
        if (Player is not { } player) return;
        Object.Position = player.Position;
        Object.Rotation = Maths.Turn(Maths.Yaw(Direction));
    }

    /// <summary>Sets the aim from a stick direction relative to the camera, or from the pointer's position on the ground.</summary>
    void Aim(InputContext context)
    {
        if (World.Single<Drawables>().Camera is not { } camera || Player is not { } player) return;
        if (context.Device is { IsPointer: true } device)
        {
            if (device.Layout == DeviceLayout.Touchscreen && IsOnHud(context.Value)) return;
            if (camera.ToGround(context.Value) is { } place) Turn(place - player.Position);
            return;
        }

        var ahead = Maths.Normalize(Maths.Flat(camera.Object.Forward));
        Turn(ahead * context.Value.Y + Maths.Normalize(Maths.Flat(camera.Object.Right)) * context.Value.X);
    }

    /// <summary>A finger on the walking stick or a button does not aim.</summary>
    static bool IsOnHud(Vector2 place) =>
        UICanvasManager.hasInstance && UICanvasManager.Instance.Canvas is { } canvas && canvas.Hit(canvas.FromPixels(place)) != null;

    void Turn(Vector3 way)
    {
        way = Maths.Normalize(Maths.Flat(way));
        if (way != Vector3.Zero) Direction = way;
    }
}
