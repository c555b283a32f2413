namespace Kelvara.Weapons;

/// <summary>The way of a weapon that is thrown at somebody and strikes there.</summary>
static class Thrown
{
    /// <summary>The share of the way after which the blow begins.</summary>
    const float SwingAt = 0.8f;

    /// <summary>A full second for the longest way.</summary>
    public static float GetSeconds(Vector3 from, Vector3 to, float maxDistance) => Math.Clamp(Vector3.Distance(from, to) / maxDistance, 0, 1);

    /// <summary>Follows the target for as long as there is one, else flies to where it was last.</summary>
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
