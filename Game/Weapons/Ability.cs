namespace Kelvara.Weapons;

/// <summary>Times the attacks of the wielded weapon.</summary>
public class Ability : Component
{
    /// <summary>False: the weapon rests.</summary>
    public bool isAttacking { get; set; }
    public WeaponSocket? weaponSocket { get; set; }
}

/// <summary>Holds the model of the weapon at the player's side.</summary>
public class WeaponSocket : Component
{
    public FollowAnimation? FollowAnimation { get; set; }
}

/// <summary>Moves the weapon's model with the player.</summary>
public class FollowAnimation : Component
{
    public void FadeWeaponOut(SceneObject? obj, float duration = 1, bool autoShow = true) { }
}
