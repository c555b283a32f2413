using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Combat;

/// <summary>The player's buffs. By default a buff's icon has the same name.</summary>
public enum BuffType
{
    None = 0,
    RegenerationI = 1, RegenerationII = 2, RegenerationIII = 3,
    BerserkerI = 4, BerserkerII = 5, BerserkerIII = 6, BerserkerIV = 7, BerserkerV = 8, BerserkerVI = 9,
    DeadlyStrikeI = 10, DeadlyStrikeII = 11,
    ShadowStep = 12,
    BlessingOfRisingSun = 13, BlessingOfGoldenWind = 14, BlessingOfMother = 15, BlessingOfHolyRain = 16, BlessingOfValhalla = 17,
    IronSpikeI = 18, IronSpikeII = 19,
    QuickStepI = 20, QuickStepII = 21,
    LifeDrainI = 22, LifeDrainII = 23,
    Disarm = 101,
}

/// <summary>The definition of one buff in the content.</summary>
public sealed record BuffData
{
    public string Name { get; init; } = "";
    public BuffType Type { get; init; }
    /// <summary>The name of the icon. If empty, the name of the buff type is used.</summary>
    public string Sprite { get; init; } = "";
    /// <summary>The name of the particle effect that plays while the buff lasts, or empty for none.</summary>
    public string VFX { get; init; } = "";
    /// <summary>The stat changes of the buff. Use flat modifiers only, because removing a percentage does not restore the old value.</summary>
    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];
    public string Details { get; init; } = "";
}

/// <summary>The table of the player's buff definitions.</summary>
public sealed record BuffEffectSO : Asset
{
    static readonly BuffData none = new();

    public IReadOnlyList<BuffData> BuffData { get; init; } = [];

    public BuffData GetBuffData(BuffType buffType) => BuffData.FirstOrDefault(b => b.Type == buffType) ?? none;
}

/// <summary>Runs the player's timed buffs. Giving an active buff again restarts its duration and does not stack.</summary>
public sealed class BuffManager(BuffEffectSO buffEffectSO) : BaseStatusVFX
{
    /// <summary>An active buff with its timer and the modifiers as they were really applied. Outside a fight they add nothing.</summary>
    readonly record struct Running(Routine Timer, List<StatModifier> Added);

    readonly Dictionary<BuffType, ParticleEffect?> poolingObj = [];
    readonly Dictionary<BuffType, Running> running = [];
    PlayerCharacter? player;
    UIBehaviourCanvasGroup? runMap;

    public bool isReady { get; private set; }

    public void PlayerInit(PlayerCharacter player) => this.player = player;

    public void ActiveBuff(BuffType buffType, float time)
    {
        if (!isReady || !player.IsAlive()) return;
        var data = buffEffectSO.GetBuffData(buffType);
        if (data.Type == BuffType.None)
        {
            Log.Error("No BuffData found.");
            return;
        }

        PlayEffect(ParticleOf(data), time);
        List<StatModifier> added;
        if (running.Remove(buffType, out var before))
        {
            before.Timer.Stop();
            added = before.Added;
        }
        else
        {
            added = Begin(player, data);
        }

        running[buffType] = new(Run(EndAfter(player, buffType, added, time)), added);
        PlayerHud.ShowBuff(buffType.ToString(), Sprite.Get(data.Sprite == "" ? buffType.ToString() : data.Sprite), time);
    }

    /// <summary>Stops the timers of all active buffs. Their stat changes stay until the player's stats are rebuilt.</summary>
    public void ClearBuffs()
    {
        foreach (var buff in running.Values) buff.Timer.Stop();
        running.Clear();
    }

    protected override void OnCreate()
    {
        ActionManager.OnPlayerDie += ClearBuffs;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.EnsureUI<UIBehaviourCanvasGroup>(UIKey.ChamberSelection, ListenTo);
    }

    protected override void OnEnable() => isReady = true;

    protected override void OnDisable()
    {
        base.OnDisable();
        ClearBuffs();
        isReady = false;
    }

    protected override void OnDestroy()
    {
        ActionManager.OnPlayerDie -= ClearBuffs;
        if (runMap.IsAlive()) runMap.OnShow -= ClearBuffs;
    }

    void ClearBuffs(DamageCauseType cause) => ClearBuffs();

    void ListenTo(UIBehaviourCanvasGroup? screen)
    {
        if (screen == null || IsDestroyed) return;
        runMap = screen;
        screen.OnShow += ClearBuffs;
    }

    ParticleEffect? ParticleOf(BuffData data)
    {
        if (!poolingObj.TryGetValue(data.Type, out var particle) && data.VFX != "") particle = GetEffectInstance(EffectTemplates.Lasting(data.VFX));
        return poolingObj[data.Type] = particle;
    }

    static List<StatModifier> Begin(PlayerCharacter player, BuffData data)
    {
        if (data.Type == BuffType.Disarm && player.WieldingWeapons is { } weapon) weapon.isAttacking = false;
        return [.. data.StatModifiers.Select(modifier => player.AddStatValue(modifier))];
    }

    IEnumerator<Wait> EndAfter(PlayerCharacter player, BuffType type, List<StatModifier> added, float time)
    {
        yield return Wait.Seconds(time);
        running.Remove(type);
        foreach (var modifier in added) player.RemoveStatValue(modifier);
        if (type == BuffType.Disarm && player.WieldingWeapons is { } weapon) weapon.isAttacking = true;
    }
}
