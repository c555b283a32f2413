namespace Kelvara.Weapons;

/// <summary>Passes an animated value to the shader's alpha cutout, to dissolve a weapon. Not placed in any scene.</summary>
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
