using Kelvara.Engine.Drawing;

namespace Kelvara.Presentation;

/// <summary>The spirits that the staff lobs at enemies, as they are seen. They hurt nobody.</summary>
public sealed class W011A6SkillVFX : Component
{
    const int Most = 10;
    static readonly Vector3 muzzle = new(0, 3.2f, 0), arc = new(0, 6, 0);

    readonly List<SceneObject> bullet = [];

    /// <summary>Carries a <see cref="ParabolicMovement"/>.</summary>
    public required ObjectTemplate bulletObj { get; init; }

    /// <summary>An effect, by its name.</summary>
    public required string explosion { get; init; }

    protected override void OnCreate()
    {
        for (int i = 0; i < Most; i++)
        {
            var copy = bulletObj.Create();
            copy.Active = false;
            Object.Add(copy);
            bullet.Add(copy);
        }
    }

    /// <summary>With ten of them in the air, nothing happens.</summary>
    public void ActiveBullet(SceneObject start, SceneObject target, float time)
    {
        if (Tools.GetPooledObjectSelf(bullet) is not { } spirit) return;
        spirit.Active = true;
        var flight = spirit.Require<ParabolicMovement>();
        flight.Init(start, target, arc, muzzle, time);
        flight.SetupTransform();
        flight.StartMovement();
        After(time, () => Burst(spirit));
    }

    void Burst(SceneObject spirit)
    {
        World.Single<Drawables>().Burst(explosion, spirit.Position);
        spirit.Active = false;
    }
}
