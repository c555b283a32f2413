namespace Kelvara.Weapons;

/// <summary>Creates the models of the player's weapons and projectiles. Their blue outline, which the player can switch off, sets them apart from
/// enemy projectiles, which are outlined in red.</summary>
static class WeaponModel
{
    static readonly Color outline = Color.Hex(0x2a8cf0);

    public static ModelView Create(string model, string animator = "humanoid") =>
        new(model, animator) { IsWeapon = true, OutlineColor = outline, Outline = 0.75f };
}
