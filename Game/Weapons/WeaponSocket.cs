using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Holds the model of the weapon at the player's side.</summary>
public class WeaponSocket : Component
{
    public FollowAnimation? FollowAnimation { get; set; }

    public void Init(ObjectTemplate? template) { }
    public void DestroyCurrentWeapon() { }
    public void PlayWeaponDeadAnim() { }
}

/// <summary>Moves the weapon's model with the player.</summary>
public class FollowAnimation : Component
{
    public void FadeWeaponOut(SceneObject? obj, float duration = 1, bool autoShow = true) { }
}
