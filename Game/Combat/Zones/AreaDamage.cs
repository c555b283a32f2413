using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>A box or sphere trigger that damages each character it touches once.</summary>
public class AreaDamage : TimedVolume
{
    readonly List<int> cache = [];
    Collider? col;
    DamageInfo damageInfo;

    /// <summary>Only stored. A hit applies the status effect of its <see cref="DamageInfo"/> instead.</summary>
    public BaseStatusEffectSO? statusEffect { get; private set; }

    /// <summary>Starts a box of damage that extends forward from the position.</summary>
    public virtual void StartAreaDamage(DamageInfo info, Vector3 position, Quaternion rotation,
        float startDelay, float duration, Vector3 size, BaseStatusEffectSO? statusEffect)
    {
        col ??= Object.Add(new Collider(Shape.Box(Vector3.One)) { IsTrigger = true, Offset = new(0, 0.5f, 0.5f), Enabled = false });
        Object.Position = position;
        Object.Rotation = rotation;
        Object.LocalScale = size;
        StartDamage(info, startDelay, duration, statusEffect);
    }

    public virtual void StartSphereDamage(DamageInfo info, Vector3 pos, float startDelay, float duration, float size, BaseStatusEffectSO? statusEffect)
    {
        col ??= Object.Add(new Collider(Shape.Sphere(0.5f)) { IsTrigger = true, Enabled = false });
        Object.Position = pos;
        Object.LocalScale = new(2 * size);
        StartDamage(info, startDelay, duration, statusEffect);
    }

    public void StartDamage(DamageInfo damageInfo, float startDelay, float duration, BaseStatusEffectSO? statusEffect)
    {
        this.damageInfo = damageInfo;
        this.statusEffect = statusEffect;
        cache.Clear();
        if (col != null) StartWindow(col, startDelay, duration);
    }

    protected virtual void CreateCache(int id) => cache.Add(id);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<BaseCharacter>() is not { } character) return;
        if (damageInfo.character.Alive() is { isDie: true } || cache.Contains(character.Object.InstanceId)) return;
        if (damageInfo.statusEffectSO is { } effect)
        {
            var copy = effect.CloneFresh();
            copy.Duration = damageInfo.statusEffectTime;
            character.ApplyStatusEffect(copy);
        }

        character.TakeDamage(damageInfo);
        CreateCache(character.Object.InstanceId);
    }
}
