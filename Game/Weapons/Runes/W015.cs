using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The ward runes weapon. It needs no target: each attack damages all enemies within range of the player. Most of its augments react to hits
/// on the player, and their logic and numbers are in this class.</summary>
public sealed class W015 : BaseWeapon, IAttackWithoutTarget
{
    const string A08AugLightning = "A0A8ug";
    const float ShieldSeconds = 5, StandingShield = 10, AmplifiedDamage = 50, ReflectedDamage = 100, ReflectRadius = 7;

    static readonly ObjectTemplate tokenCountingUIPrefab = TokenCounting.Template("Part_W015AA", most: 6);

    PlayerCharacter player = null!;    // This field and the next are set by StartAbility.
    W15SkillVFX vfx = null!;
    W015FlameAura? wAura;
    TokenCounting? currentTokenCountingUI;
    float standTimer, a06CurrentCooldown;
    int ampAttackCount, augmentEightAttackCount, doomTokenCount;
    bool standing, augmentTwoInCooldown, augmentNineOnCooldown;

    /// <summary>The template of the damage aura, which needs a <see cref="W015FlameAura"/> component.</summary>
    public required ObjectTemplate flameAura { get; init; }

    /// <summary>The template of the visual effects, which needs a <see cref="W15SkillVFX"/> component.</summary>
    public required ObjectTemplate vfxObj { get; init; }

    // Augment 2 slows enemies that hit the player.
    public BaseStatusEffectSO? augmentTwoEffect { get; init; }
    public float augmentTwoCooldown { get; init; } = 5;

    // Augment 3 gives a chance to block hits.
    /// <summary>The block chance in percent.</summary>
    public float blockChance { get; init; }

    // Augment 4 strengthens one attack in every ampAttackProc.
    public int ampAttackProc { get; init; }
    public StatModifier armorMod { get; init; }
    public StatModifier thornMod { get; init; }

    // Augment 5 heals the player periodically.
    public float intervalBetweenProc { get; init; }

    // Augment 6 explodes at low HP. Its modifiers are the percentages of physical damage, spell damage and thorn that it adds.
    /// <summary>The explosion triggers below this percentage of max HP.</summary>
    public float lowHpThreshold { get; init; }
    public float bombBaseDamage { get; init; }
    public StatModifier physicalStat { get; init; }
    public StatModifier spellStat { get; init; }
    public StatModifier thornStat { get; init; }
    public float a06Cooldown { get; init; } = 20;

    // Augment 7 reflects hits.
    /// <summary>The chance to reflect a hit, from 0 to 1.</summary>
    public float reflectChance { get; init; }
    public StatModifier reflectArmorMod { get; init; }
    public StatModifier reflectThornMod { get; init; }

    // Augment 8 casts lightning.
    public int augmentEightAttackProc { get; init; } = 5;
    public int augmentEightTargetCount { get; init; } = 5;
    public float augmentEightBaseDamage { get; init; } = 50;
    public float augmentEightSpellMultiplier { get; init; } = 3;
    public ObjectTemplate? augmentEightVFX { get; init; }

    // Augment 9 grants the wrath buffs.
    public float augmentNineBuffDuration { get; init; } = 5;
    public float augmentNineCooldown { get; init; } = 10;

    // Augment 10 collects doom tokens.
    public int doomTokenMaxStack { get; init; } = 6;
    public float doomTokenBaseDamage { get; init; } = 500;
    public float doomTokenArmorMultiplier { get; init; } = 20;
    public float doomTokenRadius { get; init; } = 7;
    public ObjectTemplate? doomTokenVFX { get; init; }

    // The augments set these properties.
    public bool isEnableAugmentOne { get; set; }
    public bool isEnableAugmentThree { get; set; }
    public bool isEnableAugmentFour { get; set; }
    public bool isEnableAugmentFive { get; set; }
    public bool isEnableAugmentSeven { get; set; }
    public bool isEnableAugmentEight { get; set; }
    public bool isEnableAugmentNine { get; set; }
    public bool isEnableAugmentTen { get; set; }

    public bool augmentFourProc { get; private set; }

    // ---- set-up and end ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        BaseInit();
        player = character;
        vfx = World.Add(vfxObj.Create()).Require<W15SkillVFX>();
        vfx.Object.Require<SnapTarget>().SetUp(player.Object, Vector3.Zero);
        SpawnWeapon();
    }

    void SpawnWeapon()
    {
        if (EffectTemplates.RunPool is not { } pool) return;
        wAura = Tools.UseObjectPooling(pool, flameAura)!.Require<W015FlameAura>();
        wAura.Init(player.Object);
    }

    protected override void OnDisable()
    {
        DeactivateEffect();
        ActionManager.IgnoreDamage -= IsBlock;
        ActionManager.OnPlayerBeforeTakeDamage -= ReflectIncomingDamage;
        ActionManager.OnPlayerAfterTakeDamage -= SlowAttacker;
        ActionManager.OnPlayerAfterTakeDamage -= BombOnLowHp;
        ActionManager.OnPlayerAfterTakeDamage -= ApplyWrath;
        ActionManager.OnPlayerAfterTakeDamage -= AddDoomToken;
        currentTokenCountingUI.Alive()?.EndCount();
        if (wAura.IsAlive()) wAura.Object.Active = false;
    }

    protected override void OnDestroy() => vfx.Alive()?.Object.Destroy();

    // ---- the aura ----

    public void Attack(DamageInfo atkInfo)
    {
        ActionManager.OnAttack?.Invoke(this);
        atkInfo.damage += CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        if (isEnableAugmentFour) atkInfo.damage += CalculateAmplifiedDamage();
        if (wAura.IsAlive())
        {
            wAura.SetStat(atkInfo, ability.Range);
            wAura.DamageTick();
        }

        vfx.Object.Active = true;
        vfx.SetSize(ability.Range);
        if (augmentFourProc) vfx.PlayW015A4();
        else vfx.PlayW015A0();
        if (wAura.IsAlive()) ActionManager.OnAttackAugment?.Invoke(wAura);    // DamageTick raised this too; listeners rely on both calls.
        if (!isEnableAugmentEight || ++augmentEightAttackCount < augmentEightAttackProc) return;
        augmentEightAttackCount = 0;
        CastLightningRune();
    }

    /// <summary>Returns the bonus damage of augment 4 for this attack, and switches the aura's burn, poison and bleed on or off.</summary>
    float CalculateAmplifiedDamage()
    {
        ampAttackCount++;
        if (!wAura.IsAlive()) return 0;
        augmentFourProc = ampAttackCount >= ampAttackProc;
        wAura.SetDebuffs(augmentFourProc);
        if (!augmentFourProc) return 0;
        ampAttackCount = 0;
        return AmplifiedDamage + DamageModifier.ShareOf(thornMod) + DamageModifier.ShareOf(armorMod);
    }

    void CastLightningRune()
    {
        if (GameCore.CurrentEnemySpawner is not { } spawner) return;
        DamageInfo hit = new(player, augmentEightBaseDamage + Stat(CharacterStatType.SPELL_DAMAGE) * augmentEightSpellMultiplier, isWeapon: true);
        foreach (var enemy in RandomSelector.GetRandomValues(spawner.GetEnemyCharacterObjectsActive(), augmentEightTargetCount))
        {
            if (!enemy.IsAlive() || enemy.isDie) continue;
            if (RunEffects.Show(augmentEightVFX, enemy.Object.Position) is { } bolt)
                ActionManager.OnAttackAugmentString?.Invoke(A08AugLightning, bolt);
            enemy.TakeDamage(hit);
        }
    }

    float Stat(CharacterStatType type) => player.GetFinalStatValue(type);

    // ---- standing still and healing ----

    public void ActivateEffect()
    {
        ActionManager.OnPlayerStandStill += WhenPlayerStandStill;
        ActionManager.OnPlayerStartMoving += WhenPlayerStartMove;
        standing = player.PlayerController.IsPlayerStandingStill();    // No event is raised if the player is already standing still.
    }

    public void DeactivateEffect()
    {
        ActionManager.OnPlayerStandStill -= WhenPlayerStandStill;
        ActionManager.OnPlayerStartMoving -= WhenPlayerStartMove;
    }

    public void WhenPlayerStandStill(PlayerController controller) => standing = true;
    public void WhenPlayerStartMove(PlayerController controller)
    {
        standing = false;
        standTimer = 0;
    }

    protected override void OnFrame()
    {
        if (!ability.IsAlive() || !ability.IsAttacking) return;
        if (a06CurrentCooldown > 0) a06CurrentCooldown -= Time.Delta;
        if (!isEnableAugmentOne || !standing) return;
        standTimer += Time.Delta;
        if (standTimer <= ShieldSeconds) return;
        standTimer -= ShieldSeconds;
        player.IncreaseShield(StandingShield);
    }

    public void Heal()
    {
        player.HealCurrentHp(player.GetFinalStatClampedValue(CharacterStatType.MAX_HP) * 0.33f);
        vfx.PlayW015A5();
    }

    // ---- reactions to hits on the player ----

    public bool IsBlock() => isEnableAugmentThree && World.Random.Range(0f, 100f) < blockChance;

    public void SlowAttacker(DamageInfo hit, PlayerCharacter player)
    {
        if (augmentTwoInCooldown || augmentTwoEffect == null || !hit.character.IsAlive()) return;
        hit.character.ApplyStatusEffect(augmentTwoEffect);
        Run(SetCooldown(isOn => augmentTwoInCooldown = isOn, static left => { }, augmentTwoCooldown));
    }

    /// <summary>Damages all enemies in the chamber if the player's HP is low, unless it is on cooldown.</summary>
    public void BombOnLowHp(DamageInfo hit, PlayerCharacter player)
    {
        if (a06CurrentCooldown > 0 || player.CurrentHp >= Stat(CharacterStatType.MAX_HP) * lowHpThreshold / 100) return;
        a06CurrentCooldown = a06Cooldown;
        float damage = bombBaseDamage + (physicalStat.value * Stat(CharacterStatType.PHYSICAL_DAMAGE) + spellStat.value * Stat(CharacterStatType.SPELL_DAMAGE)
            + thornStat.value * Stat(CharacterStatType.THORN)) / 100;
        foreach (var enemy in GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? []) enemy.TakeDamage(new(damage: damage, isWeapon: true));
        vfx.PlayW015A6();
    }

    /// <summary>Rolls the chance to reflect a hit at nearby enemies with bonus damage. The player still takes the hit.</summary>
    public void ReflectIncomingDamage(DamageInfo hit, PlayerCharacter player)
    {
        if (!isEnableAugmentSeven || World.Random.Value >= reflectChance) return;
        vfx.PlayW015A7();
        hit.damage += ReflectedDamage + (Stat(CharacterStatType.ARMOR) * reflectArmorMod.value + Stat(CharacterStatType.THORN) * reflectThornMod.value) / 100;
        GetNearestEnemyByObject.StrikeNearbyEnemies(player.Object.Position, ReflectRadius, hit);
    }

    public void ApplyWrath(DamageInfo hit, PlayerCharacter player)
    {
        if (!isEnableAugmentNine || augmentNineOnCooldown) return;
        augmentNineOnCooldown = true;
        After(augmentNineCooldown, () => augmentNineOnCooldown = false);
        player.ActiveBuff(BuffType.BerserkerII, augmentNineBuffDuration);
        player.ActiveBuff(BuffType.LifeDrainII, augmentNineBuffDuration);
    }

    public void AddDoomToken(DamageInfo hit, PlayerCharacter player)
    {
        if (!isEnableAugmentTen) return;
        doomTokenCount++;
        if (!currentTokenCountingUI.IsAlive()) currentTokenCountingUI = RunEffects.Take(tokenCountingUIPrefab)?.Get<TokenCounting>();
        currentTokenCountingUI.Alive()?.Counting(player, doomTokenCount);
        if (doomTokenCount < doomTokenMaxStack) return;
        doomTokenCount = 0;    // ORDER: reset first, because a dying enemy may damage the player again.
        currentTokenCountingUI.Alive()?.EndCount();
        currentTokenCountingUI = null;
        DetonateDoom();
    }

    void DetonateDoom()
    {
        RunEffects.Show(doomTokenVFX, player.Object.Position);
        float damage = doomTokenBaseDamage + Stat(CharacterStatType.ARMOR) * doomTokenArmorMultiplier;
        GetNearestEnemyByObject.StrikeNearbyEnemies(player.Object.Position, doomTokenRadius, new(player, damage, isWeapon: true));
    }
}
