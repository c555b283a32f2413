namespace Kelvara.Weapons;

/// <summary>The flight of a weapon that is thrown at an enemy and swings on arrival.</summary>
static class Thrown
{
    /// <summary>The fraction of the flight after which the swing starts.</summary>
    const float SwingAt = 0.8f;

    /// <summary>Returns the flight time, which grows with the distance up to one second at <paramref name="maxDistance"/>.</summary>
    public static float GetSeconds(Vector3 from, Vector3 to, float maxDistance) => Math.Clamp(Vector3.Distance(from, to) / maxDistance, 0, 1);

    /// <summary>Moves the weapon to the target and calls <paramref name="swing"/>
    /// once. If the target is gone, it flies to its last position.</summary>
    public static IEnumerator<Wait> Fly(SceneObject weapon, SceneObject? target, Vector3 point, float seconds, Action swing)
    {
        var from = weapon.Position;
        bool isSwinging = false;
        for (float elapsed = 0; elapsed < seconds; elapsed += weapon.World.Time.Delta)
        {
            if (target.Alive() is { ActiveInHierarchy: true } followed) point = followed.Position;
            weapon.Position = Vector3.Lerp(from, point, elapsed / seconds);
            if (!isSwinging && elapsed / seconds > SwingAt)
            {
                isSwinging = true;
                swing();
            }

            yield return Wait.Frame;
        }

        if (!isSwinging) swing();
        weapon.Position = point;
    }
}
