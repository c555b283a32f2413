using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Standing still in a fight gives 10 shield every 5 seconds.</summary>
public sealed class W015_StandStillAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentOne = on;
        if (on) runes.ActivateEffect();
        else runes.DeactivateEffect();
    }
}

/// <summary>Slows an enemy that hits the player.</summary>
public sealed class W015_SlowAttackerAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on) => Listen(ref ActionManager.OnPlayerAfterTakeDamage, runes.SlowAttacker, on);
}

/// <summary>Gives the player a chance to block a hit.</summary>
public sealed class W015_BlockAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentThree = on;
        Listen(ref ActionManager.IgnoreDamage, runes.IsBlock, on);
    }
}

/// <summary>Every 5th attack deals bonus damage and applies burn, poison and bleed.</summary>
public sealed class W015_AmpAttackAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on) => runes.isEnableAugmentFour = on;
}

/// <summary>Periodically heals a third of max HP.</summary>
public sealed class W015_HealAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentFive = on;
        if (on) runes.Run(ProcHealingBuff(runes));
    }

    IEnumerator<Wait> ProcHealingBuff(W015 runes)
    {
        while (true)
        {
            yield return Wait.Seconds(runes.intervalBetweenProc);
            if (!runes.isEnableAugmentFive) yield break;
            if (Ability.IsAttacking) runes.Heal();
        }
    }
}

/// <summary>Damages all enemies in the chamber when a hit leaves the player at low HP.</summary>
public sealed class W015_BombOnLowHpAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on) => Listen(ref ActionManager.OnPlayerAfterTakeDamage, runes.BombOnLowHp, on);
}

/// <summary>Hits on the player have a chance to be reflected at nearby enemies with bonus damage.</summary>
public sealed class W015_ReflectDamageAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentSeven = on;
        Listen(ref ActionManager.OnPlayerBeforeTakeDamage, runes.ReflectIncomingDamage, on);
    }
}

/// <summary>Every 5th attack strikes five random enemies with lightning.</summary>
public sealed class W015_LightningRuneAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on) => runes.isEnableAugmentEight = on;
}

/// <summary>Grants berserker and life drain buffs when the player takes damage.</summary>
public sealed class W015_WrathAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentNine = on;
        Listen(ref ActionManager.OnPlayerAfterTakeDamage, runes.ApplyWrath, on);
    }
}

/// <summary>Every 6th hit on the player triggers an explosion that damages nearby enemies.</summary>
public sealed class W015_DoomBringerAugment : BaseAugmentComponent<W015>
{
    protected override void Switch(W015 runes, bool on)
    {
        runes.isEnableAugmentTen = on;
        Listen(ref ActionManager.OnPlayerAfterTakeDamage, runes.AddDoomToken, on);
    }
}

/// <summary>Periodically summons two rune stones that fight beside the player. Works with any weapon.</summary>
public sealed class W015_PromiseFragmentAugment : BaseAugmentComponent
{
    const string A11AugPromiseFragment = "A11Aug";
    const float SpawnRadius = 2;

    readonly List<SceneObject> activeFragments = [];
    Routine? summonCoroutine;

    /// <summary>The template of a rune stone, which needs a <see cref="W015_RunarFragment"/> component.</summary>
    public ObjectTemplate? fragmentPrefab { get; init; }
    public int numberOfFragments { get; init; } = 2;
    public float fragmentLifetime { get; init; } = 10;
    public float cooldown { get; init; } = 15;

    public override void Activate()
    {
        summonCoroutine?.Stop();
        summonCoroutine = Run(SummonFragmentRoutine());
    }

    public override void Deactivate()
    {
        summonCoroutine?.Stop();
        DespawnAllFragments();
    }

    IEnumerator<Wait> SummonFragmentRoutine()
    {
        while (true)
        {
            SpawnFragments();
            yield return Wait.Seconds(fragmentLifetime);
            DespawnAllFragments();
            yield return Wait.Seconds(cooldown);
        }
    }

    public void SpawnFragments()
    {
        if (EffectTemplates.RunPool is not { } pool) return;
        for (int i = 0; i < numberOfFragments; i++)
        {
            var place = World.Random.InUnitSphere() * SpawnRadius;
            if (Tools.ShowPooled(pool, fragmentPrefab, Player.Object.Position + Maths.Flat(place)) is not { } fragment) return;
            ActionManager.OnAttackAugmentString?.Invoke(A11AugPromiseFragment, fragment);
            fragment.Require<W015_RunarFragment>().Initialize(Player, i, Ability);
            activeFragments.Add(fragment);
        }
    }

    public void DespawnAllFragments()
    {
        foreach (var fragment in activeFragments)
        {
            if (fragment.IsAlive()) fragment.Active = false;
        }
        activeFragments.Clear();
    }
}
