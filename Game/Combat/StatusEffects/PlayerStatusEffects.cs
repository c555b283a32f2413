using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Heals the player a little with each tick.</summary>
public sealed record LifeStealEffectSO : BaseStatusEffectSO
{
    public int LifeStealValue { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        StatusTools.Player?.HealCurrentHp(LifeStealValue);
        base.OnTick(root);
    }
}

/// <summary>Gives the player a little mana with each tick.</summary>
public sealed record ManaStealEffectSO : BaseStatusEffectSO
{
    public float ManaStealValue { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        root.Get<PlayerCharacter>()?.IncreaseCurrentMana(ManaStealValue);
        base.OnTick(root);
    }
}

/// <summary>Multiplies a stat of the player while HP are low.</summary>
public sealed record MultiplyStatWhenLowHpEffectSO : BaseStatusEffectSO
{
    float cacheIncreasedValue;
    bool isEnable;

    public float HpLowPercent { get; init; }
    public CharacterStatType TargetStat { get; init; }
    public float StatMultiplier { get; init; }

    protected override (string Name, float Value)[] TextValues() => [("threshold", HpLowPercent), ("bonus", (StatMultiplier - 1) * 100)];

    public override void OnTick(SceneObject root)
    {
        base.OnTick(root);
        if (root.Get<PlayerCharacter>() is not { } player) return;
        bool isLow = player.CurrentHp < player.GetFinalStatClampedValue(CharacterStatType.MAX_HP) * HpLowPercent / 100;
        if (isLow && !isEnable)
        {
            float stat = player.GetFinalStatClampedValue(TargetStat);
            cacheIncreasedValue = player.AddFlatStatValue(TargetStat, stat * StatMultiplier - stat);
            isEnable = true;
        }
        else if (!isLow && isEnable)
        {
            player.RemoveFlatStatValue(TargetStat, cacheIncreasedValue);
            cacheIncreasedValue = 0;
            isEnable = false;
        }
    }

    public override void ResetStatus(SceneObject? root = null)
    {
        base.ResetStatus(root);
        cacheIncreasedValue = 0;
        isEnable = false;
    }
}

/// <summary>Prevents the first fatal hit in a chamber. For a few seconds after it, the player cannot die and gains bonus stats.</summary>
public sealed record PreventDeadAndAddStatEffectSO : BaseStatusEffectSO
{
    PlayerCharacter? player;
    List<StatModifier> addedStat = [];
    float timer;
    bool isInit, isActive;

    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];
    public float EffectDuration { get; init; } = 5;

    public override void OnTick(SceneObject root)
    {
        base.OnTick(root);
        player = StatusTools.Player;
        if (player == null || hasPopped) return;
        if (player.IsPreventDead) UpdateProtection(player);
        else End(player);
    }

    public override void OnPop(SceneObject root) => StopListening();
    public override void OnDropped() => StopListening();

    void UpdateProtection(PlayerCharacter player)
    {
        if (!isInit)
        {
            isInit = true;
            isActive = false;
            addedStat = [];
            ActionManager.OnPlayerTakeDamageToDead += OnFatalHit;
        }

        if (!isActive) return;
        timer -= player.Time.Delta;
        if (timer > 0) return;
        timer = 0;
        player.IsPreventDead = false;
    }

    void End(PlayerCharacter player)
    {
        StopListening();
        if (isActive)
        {
            foreach (var stat in addedStat) player.RemoveStatValue(stat);
        }
        isActive = false;
    }

    void OnFatalHit(PlayerCharacter player)
    {
        if (isActive) return;
        isActive = true;
        timer = EffectDuration;
        foreach (var stat in StatModifiers) addedStat.Add(player.AddStatValue(stat));
    }

    void StopListening()
    {
        if (isInit) ActionManager.OnPlayerTakeDamageToDead -= OnFatalHit;
        isInit = false;
    }
}

/// <summary>Fires damaging scales in all directions from the player at a fixed interval.</summary>
public sealed record ScaleBurstAttackEffectSO : BaseStatusEffectSO
{
    static readonly ObjectTemplate scaleBurstAttackPrefab = new("ScaleBurst", static () =>
    {
        var scale = new SceneObject("ScaleBurst");
        scale.Add(new ParticleEffect("scale_burst"));
        var col = scale.Add(new Collider(Shape.Sphere(0.6f)) { IsTrigger = true, IsSwept = true });
        scale.Add(new EffectDamage { col = col });
        scale.Add(new BulletMovement { DisableWhenFinish = true });
        return scale;
    });

    float timer;

    public int NumberOfScales { get; init; }
    /// <summary>The flight time of the scales in seconds.</summary>
    public float ScaleBurstSpeed { get; init; } = 0.6f;
    public float BurstRadius { get; init; } = 8;
    public float ElapseTime { get; init; } = 5;
    public float BaseDamage { get; init; }
    public StatModifier DamageFromStat { get; init; }

    protected override (string Name, float Value)[] TextValues() => [("seconds", ElapseTime), ("damage", BaseDamage), ("share", DamageFromStat.value)];

    public override void OnTick(SceneObject root)
    {
        if (StatusTools.IsPulse(ref timer, ElapseTime, root) && root.Get<PlayerCharacter>() is { } player) Burst(player);
        base.OnTick(root);
    }

    void Burst(PlayerCharacter player)
    {
        if (EffectTemplates.RunPool is not { } pool) return;
        float damage = BaseDamage + (DamageFromStat.statModifierType == StatModifierType.FLAT
            ? DamageFromStat.value
            : player.GetFinalStatClampedValue(DamageFromStat.statType) * DamageFromStat.value / 100);
        var start = player.Object.Position + Vector3.UnitY;
        for (int i = 0; i < NumberOfScales; i++)
        {
            var turn = Maths.Turn(360f / NumberOfScales * i);
            var scale = Tools.ShowPooled(pool, scaleBurstAttackPrefab, start, turn)!;
            scale.Require<EffectDamage>().StartDamage(player, damage, startDelay: 0, duration: ScaleBurstSpeed, size: 1);
            var flight = scale.Require<BulletMovement>();
            flight.Init(start, start + Vector3.Transform(Vector3.UnitZ, turn) * BurstRadius, ScaleBurstSpeed);
            flight.StartMovement();
        }
    }
}

/// <summary>Increases all damage that the player takes by a percentage.</summary>
public sealed record DeathCurseEffectSO : BaseStatusEffectSO
{
    PlayerCharacter? player;

    public float DamagePercentValue { get; init; }

    public override void OnTick(SceneObject root)
    {
        if (player == null && root.Get<PlayerCharacter>() is { } found)
        {
            player = found;
            found.BonusPercentEffectiveDamage += DamagePercentValue;
            found.Play(PlayerStatusType.Death_Curse, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (player.Alive() is not { } cursed) return;
        player = null;
        cursed.BonusPercentEffectiveDamage -= DamagePercentValue;
        cursed.Stop(PlayerStatusType.Death_Curse);
    }
}

/// <summary>Changes a stat of the player for a while.</summary>
public sealed record PlayerBuffEffectSO : BaseStatusEffectSO
{
    PlayerCharacter? _playerCharacter;
    float _modifiedStatValue;

    public bool Increase { get; init; } = true;
    public CharacterStatType CharacterStatType { get; init; }
    public StatModifierType ModifierType { get; init; } = StatModifierType.PERCENT;
    public float ModifierStatValue { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        if (_playerCharacter == null && root.Get<PlayerCharacter>() is { } player)
        {
            _playerCharacter = player;
            var (value, isUp) = StatChange.Of(player, CharacterStatType, ModifierType, ModifierStatValue, Increase);
            float change = isUp ? value : -value;
            if (CharacterStatType == CharacterStatType.MAX_HP) player.CurrentHp += _modifiedStatValue = change;
            else _modifiedStatValue = player.AddFlatStatValue(CharacterStatType, change);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (_playerCharacter.Alive() is not { } player) return;
        _playerCharacter = null;
        if (CharacterStatType == CharacterStatType.MAX_HP) player.CurrentHp -= _modifiedStatValue;
        else player.RemoveFlatStatValue(CharacterStatType, _modifiedStatValue);
    }
}

/// <summary>Slows the player down; several of them multiply.</summary>
public sealed record UnStableEffectSO : BaseStatusEffectSO
{
    PlayerController? controller;
    Func<float, float>? slow;

    public float SlowPercentValue { get; init; } = 1;
    public bool EnableClampSlow { get; init; }
    /// <summary>The percentage of movement speed that stacked slows must leave, if <see cref="EnableClampSlow"/> is set.</summary>
    public float ClampMinSpeedPercentValue { get; init; }

    public override void OnTick(SceneObject root)
    {
        if (slow == null && root.Get<PlayerCharacter>() is { } player)
        {
            float total = SlowPercentValue * player.GetStatusEffectCount(this);
            if (!EnableClampSlow || total <= 100 - ClampMinSpeedPercentValue) Begin(player);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (slow == null) return;
        controller.Alive()?.ModifierMovementSpeed.Remove(slow);
        slow = null;
        root.Get<PlayerCharacter>()?.Stop(PlayerStatusType.Unstable);
    }

    void Begin(PlayerCharacter player)
    {
        slow = speed => speed - speed * SlowPercentValue / 100;
        controller = player.PlayerController;
        controller.ModifierMovementSpeed.Add(slow);
        player.Play(PlayerStatusType.Unstable, Duration);
    }
}
