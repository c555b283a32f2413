using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// The skills of the gods, at god levels 1 to 3. Frigg's has a file of its own.
// The instances live as long as the gods' definitions, so their state must be reset by OnFloorStart or on use.

/// <summary>Forseti's skill grants a shield and thorn, then spends most of the shield to damage all enemies.</summary>
public sealed class GodForseti : GodBaseAbility
{
    const float ThornSeconds = 6, BurstDelay = 3, SharePaid = 0.9f;

    public float buffTime { get; init; } = 6;

    public override void Initialize(BaseGodManager manager)
    {
        base.Initialize(manager);
        InitPooling(GodTemplates.Of(GodType.Forseti).SkillDamageVFX, 50);
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        var (shield, thorns) = manager.level switch { 1 => (1f, 200), 2 => (1.5f, 500), _ => (2f, 1000) };
        float gained = PlayerStat(manager, MAX_HP) * shield;
        manager.playerCharacter?.IncreaseShield(gained);
        GodDebug($"Increase Shield : {gained}");
        ActiveStat(manager, THORN, thorns, ThornSeconds);
        ShowBuff(manager, buffTime);
    }

    public override void EndActiveAbility(BaseGodManager manager)
    {
        float share = manager.level == 3 ? 5 : 2;
        manager.DelayActionOff(Burst, BurstDelay);

        void Burst()
        {
            if (manager.playerCharacter is not { } player) return;
            DamageAllEnemy(manager, player.GetShield() * share, damageDelay: 0.1f);
            player.IncreaseShield(-SharePaid * player.GetShield());
        }
    }
}

/// <summary>Mimir's skill raises spell damage, then damages and burns all enemies.</summary>
public sealed class GodMimir : GodBaseAbility
{
    const float BurnSeconds = 7, DamagePerStatus = 100, DamageDelay = 0.3f;

    public float buffTime { get; init; } = 5;

    public override void Initialize(BaseGodManager manager)
    {
        base.Initialize(manager);
        InitPooling(GodTemplates.Of(GodType.Mimir).SkillDamageVFX, 50);
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        // ORDER: the spell damage gain applies to the hit, and the new burn must not count for the damage per status effect.
        var (gain, share) = manager.level switch { 1 => (20, 0.5f), 2 => (30, 1f), _ => (50, 2f) };
        ActiveStat(manager, SPELL_DAMAGE, gain, buffTime);
        DamageAllEnemy(manager, share * (ClampedStat(manager, SPELL_DAMAGE) + 100 + ClampedStat(manager, TRAIL_PRAY)), DamageDelay);
        if (manager.level == 3) DeBuffDamageAllEnemy(manager, DamagePerStatus);
        BuffAllEnemy(FateEffectType.Burn, BurnSeconds);
        ShowBuff(manager, buffTime);
    }
}

/// <summary>Eir's skill heals the player. From level 2 it also plants a tree that heals and deals damage.</summary>
public sealed class GodEir : GodBaseAbility
{
    const int PlaceTries = 99;
    const float PlaceRadius = 10, SeedSeconds = 0.5f, TickSeconds = 1;

    public float buffTime { get; init; } = 7;

    /// <summary>The fraction of max HP that each pulse of the tree heals.</summary>
    public float healFactor { get; init; } = 0.1f;
    public float treeBuffRadius { get; init; } = 5;

    public override void Initialize(BaseGodManager manager)
    {
        base.Initialize(manager);
        InitPooling(GodTemplates.Of(GodType.Eir).SkillDamageVFX, 3);
        InitPooling(GodTemplates.Of(GodType.Eir).SkillParabolicVFX, 3);
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        if (manager.playerCharacter is { } player)
        {
            player.HealCurrentHp(PlayerStat(manager, MAX_HP) * (manager.level == 1 ? 0.25f : 0.5f));
            if (manager.level == 2) Plant(manager, player, 50 + 4.5f * player.CurrentHp);
            if (manager.level == 3) Plant(manager, player, 100 + 6 * player.CurrentHp);
        }

        manager.skillTime = buffTime;
        ShowBuff(manager, buffTime);
    }

    void Plant(BaseGodManager manager, Player.PlayerCharacter player, float damage)
    {
        var effects = GodTemplates.Of(GodType.Eir);
        if (BaseGodManager.Take(effects.SkillDamageVFX) is not { } o) return;
        o.Position = FindPlace(player.Object.Position);
        var tree = o.Require<YggdrazilTree>();
        tree.Init(player, healFactor, damage, treeBuffRadius, TickSeconds, buffTime);
        BaseGodManager.Fly(effects.SkillParabolicVFX, player.Object, o, new(Effects.Random.Range(-3, 3), 10, 0), new(0, 3.2f, 0), SeedSeconds);
        manager.DelayAction(tree.StartEffect, SeedSeconds);
    }

    /// <summary>Returns a random point on the ground near the centre, or the centre itself if none is found.</summary>
    static Vector3 FindPlace(Vector3 centre)
    {
        for (int i = 0; i < PlaceTries; i++)
        {
            var aside = World.Current.Random.InUnitCircle() * PlaceRadius;
            var above = centre + new Vector3(aside.X, 10, aside.Y);
            if (World.Current.Physics.Raycast(above, -Vector3.UnitY, 20, out var hit, Layers.Mask(Layers.Ground))) return hit.Point;
        }

        return centre;
    }
}

/// <summary>Hodr's skill raises movement speed and critical chance. From level 2 it also grants brief immunity and a damaging ring.</summary>
public sealed class GodHodr : GodBaseAbility
{
    bool isActive;

    public float buffTime { get; init; } = 5;
    public float moveSpeed { get; init; } = 50;
    public float critChance { get; init; } = 30;
    public float critDamage { get; init; } = 30;
    public float baseDamage { get; init; } = 50;
    public float multiplyMoveSpeed { get; init; } = 5;
    public float multiplyCritChance { get; init; } = 5;

    public override void ActiveAbility(BaseGodManager manager)
    {
        ActiveStat(manager, MOVEMENT_SPEED, moveSpeed, buffTime);
        ActiveStat(manager, CRIT_CHANCE, critChance, buffTime);
        if (manager.level == 3) ActiveStat(manager, CRIT_DAMAGE, critDamage, buffTime);
        ShowBuff(manager, buffTime);
        if (manager.level > 1) StartRing(manager, seconds: manager.level);
    }

    public override void UpdateOnSkill(BaseGodManager manager)
    {
        if (!isActive || manager.skillTime > 0) return;
        isActive = false;
        if (manager.playerCharacter is { } player) player.IsOnImmuneMode = false;
    }

    void StartRing(BaseGodManager manager, float seconds)
    {
        if (manager.playerCharacter is not { } player) return;
        if (BaseGodManager.Take(GodTemplates.Of(GodType.Hodr).SkillDamageVFX) is { } ring)
        {
            float damage = baseDamage + PlayerStat(manager, MOVEMENT_SPEED) * multiplyMoveSpeed + PlayerStat(manager, CRIT_CHANCE) * multiplyCritChance;
            ring.Require<SnapTarget>().SetUp(player.Object, default);
            ring.Require<AutoStopParticleAndHide>().SetUpLifeTime(seconds + 0.7f, seconds - 0.3f);
            ring.Require<EffectDamageQueueClear>().StartDamage(player, damage, startDelay: 0.2f, seconds, size: 1);
        }

        player.IsOnImmuneMode = true;
        isActive = true;
        manager.skillTime = seconds + 0.2f;
    }
}

/// <summary>Vidar's skill trades armour for attack speed. While it lasts, kills
/// heal (level 2) and grant physical damage for the run (level 3).</summary>
public sealed class GodVidar : GodBaseAbility
{
    int killCount;
    double healStamp;

    public float buffTime { get; init; } = 5;
    public int targetKill { get; init; } = 10;

    public override void OnFloorStart()
    {
        killCount = 0;
        healStamp = 0;
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        ActiveStat(manager, ATTACK_SPEED, 50 * manager.level, buffTime);
        ActiveStat(manager, ARMOR, -30, buffTime);
        if (manager.level == 3) killCount = 0;
        manager.skillTime = buffTime;
        ShowBuff(manager, buffTime);
    }

    public override void Killed(BaseGodManager manager)
    {
        if (manager.skillTime <= 0 || manager.level < 2) return;
        double now = World.Current.Time.Now;
        if (now > healStamp)
        {
            healStamp = now + 0.1;
            manager.playerCharacter?.HealCurrentHp(1);
        }

        if (manager.level < 3 || ++killCount < targetKill) return;
        killCount = 0;
        manager.IncreaseStat(PHYSICAL_DAMAGE, 1);
    }
}

/// <summary>Njord's skill summons golden dolphins that circle the player. Their damage scales with the coins held.</summary>
public sealed class GodNjord : GodBaseAbility
{
    const float DolphinSeconds = 9;

    public float baseDamage { get; init; } = 200;
    public float multiplyCoin { get; init; } = 2;

    public override void Initialize(BaseGodManager manager)
    {
        base.Initialize(manager);
        InitPooling(GodTemplates.Of(GodType.Njord).SkillDamageVFX, 6);
    }

    public override void ActiveAbility(BaseGodManager manager)
    {
        float coins = GameCore.PlayerData.CurrentNorseCoin;
        if (manager.level == 1) Summon(manager, 2, 0.8f, baseDamage + coins * multiplyCoin);
        else if (manager.level == 2) Summon(manager, 2, 1, 300 + coins * 3);
        else Summon(manager, 3, 1.2f, 400 + coins * 3.5f);
        StatActiveVFX(manager);
    }

    static void Summon(BaseGodManager manager, int count, float size, float damage)
    {
        if (manager.playerCharacter is not { } player) return;
        for (int i = 0; i < count; i++)
        {
            if (BaseGodManager.Take(GodTemplates.Of(GodType.Njord).SkillDamageVFX)?.Require<G07_GoldenDolphins>() is not { } dolphin) return;
            dolphin.Setup(player.Object, 360f / count * i, DolphinSeconds);
            dolphin.SetDamage(damage, startDelay: 0, DolphinSeconds, size);
        }
    }
}

/// <summary>Aegir's skill raises life steal and evasion. From level 2 it also summons spirits that attack enemies.</summary>
public sealed class GodAegir : GodBaseAbility
{
    const float SpiritRadius = 4, SpiritHeight = 4, BossHeight = 5;

    public float buffTime { get; init; } = 5;

    public override void ActiveAbility(BaseGodManager manager)
    {
        var (lifeSteal, evasion) = manager.level switch { 1 => (40, 30), 2 => (50, 40), _ => (70, 50) };
        ActiveStat(manager, LIFE_STEAL, lifeSteal, buffTime);
        ActiveStat(manager, EVASION, evasion, buffTime);
        ShowBuff(manager, buffTime);
        if (manager.level == 1 || manager.playerCharacter is not { } player) return;

        float stolen = player.GetStatValue(LIFE_STEAL);
        if (manager.level == 2)
        {
            Summon(player, count: 2, lifeTime: 5, attackDelay: 0.3f, damage: 20 + 3 * stolen);
            return;
        }

        Summon(player, count: 3, lifeTime: 7, attackDelay: 0.2f, damage: 50 + 5 * stolen);
        if (BaseGodManager.Take(GodTemplates.Of(GodType.Aegir).BuffVFX) is not { } boss) return;
        boss.Position = player.Object.Position + Vector3.UnitY * BossHeight;
        boss.Require<G08_BossSpirit>().InitAndStart(startDelay: 0.4f, lifeTime: 7, damage: 100 * stolen + 1000);
    }

    static void Summon(Player.PlayerCharacter player, int count, float lifeTime, float attackDelay, float damage)
    {
        for (int k = 0; k < count; k++)
        {
            if (BaseGodManager.Take(GodTemplates.Of(GodType.Aegir).SkillDamageVFX) is not { } spirit) return;
            var (sin, cos) = MathF.SinCos(MathF.Tau * k / count);
            spirit.Position = player.Object.Position + new Vector3(SpiritRadius * cos, SpiritHeight, SpiritRadius * sin);
            spirit.Require<G08_SpiritOfTheDept>().InitAndStart((k + 1) * 0.1f, lifeTime, attackDelay, new DamageInfo(player, damage));
        }
    }
}
