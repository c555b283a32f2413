namespace Kelvara.Weapons;

/// <summary>Lets an animation dissolve a weapon by one number. Not placed in any scene.</summary>
public sealed class WeaponShader : Component
{
    ModelView? material;
    float valCurrent;

    public float value { get; set; }

    protected override void OnStart() => material = Object.Get<ModelView>();

    protected override void OnFrame()
    {
        if (value == valCurrent) return;
        valCurrent = value;
        material?.SetFloat("_AlphaCutout", value);
    }
}
