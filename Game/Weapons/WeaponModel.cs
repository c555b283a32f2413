namespace Kelvara.Weapons;

/// <summary>The models of weapons and of what they shoot. Their blue outline, which the player can switch off, tells them from
/// the red-lined shots of enemies.</summary>
static class WeaponModel
{
    static readonly Color outline = Color.Hex(0x2a8cf0);

    public static ModelView Create(string model, string animator = "humanoid") =>
        new(model, animator) { IsWeapon = true, OutlineColor = outline, Outline = 0.75f };
}
