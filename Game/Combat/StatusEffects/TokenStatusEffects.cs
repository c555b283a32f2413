using System.Globalization;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Shows over a character how many tokens it carries.</summary>
public sealed class TokenCounting : Component
{
    public ParticleEffect? particle { get; init; }
    /// <summary>Entry i shows the count i + 1.</summary>
    public IReadOnlyList<SceneObject> number { get; init; } = [];

    /// <summary>Returns the template of a counter with an icon and the numbers from 1 to <paramref name="most"/>.</summary>
    public static ObjectTemplate Template(string icon, int most) => new("TokenCounting_" + icon, () =>
    {
        var counter = new SceneObject("TokenCounting");
        counter.Add(new SnapTarget { isHideIfNullTarget = true, isHideIfTargetDisable = true });
        counter.Add(new WorldPicture(icon) { Size = new(40, 40), Offset = new(-14, 0) });
        var numbers = new List<SceneObject>();
        for (int i = 1; i <= most; i++)
        {
            var digit = new SceneObject("Number") { Active = false };
            digit.Add(new WorldText { Text = i.ToString(CultureInfo.InvariantCulture), Style = new(30, Color.White, Outline: 4), Offset = new(18, 0) });
            counter.Add(digit);
            numbers.Add(digit);
        }

        counter.Add(new TokenCounting { number = numbers });
        return counter;
    });

    public void Counting(BaseCharacter carrier, int count)
    {
        Object.Get<SnapTarget>()?.SetUp(carrier.Object, new(0, carrier.characterHeight + 2, 0));
        Object.Active = true;
        for (int i = 0; i < number.Count; i++) number[i].Active = i + 1 == count;
    }

    public void EndCount()
    {
        if (Object.ActiveInHierarchy) Run(Close());
    }

    protected override void OnEnable() => particle.Alive()?.Play();

    IEnumerator<Wait> Close()
    {
        particle.Alive()?.Stop();
        yield return Wait.Seconds(0.5f);
        Object.Active = false;
    }
}

/// <summary>The base of tokens that stack on an enemy until they explode. The code that applies a token calls <see cref="AddStack"/>.</summary>
public abstract record BurstTokenEffectSO : BaseStatusEffectSO
{
    protected EnemyCharacter? carrier;
    TokenCounting? currentUI;

    public float ExplosionRadius { get; init; }
    public float BaseDamage { get; init; }
    public int BurstTrigger { get; init; }
    /// <summary>The name of the explosion's particle effect.</summary>
    public string ExplodeEffect { get; init; } = "";

    [JsonIgnore] public int currentStacks { get; private set; }

    protected abstract ObjectTemplate countingUI { get; }

    public void AddStack(SceneObject root)
    {
        carrier = root.Get<EnemyCharacter>();
        currentLifetime = 0;
        currentStacks++;
        if (!currentUI.IsAlive()) currentUI = RunEffects.Take(countingUI)?.Get<TokenCounting>();
        if (carrier != null) currentUI.Alive()?.Counting(carrier, currentStacks);
        if (currentStacks < BurstTrigger) return;
        Explode(root);
        hasPopped = true;
        currentStacks = 0;
        currentUI.Alive()?.EndCount();
    }

    public override void OnPop(SceneObject root)
    {
        currentUI.Alive()?.EndCount();
        currentUI = null;
        currentStacks = 0;
    }

    protected abstract void Strike(EnemyCharacter enemy);

    void Explode(SceneObject root)
    {
        if (ExplodeEffect != "") RunEffects.Show(EffectTemplates.Burst(ExplodeEffect), root.Position);
        using var found = GlobalBuffers.ColliderBuffer;
        int count = root.World.Physics.OverlapSphere(root.Position, ExplosionRadius, found.Value, LayerMasks.Enemy);
        for (int i = 0; i < count; i++)
        {
            if (found.Value[i].Get<EnemyCharacter>() is { } enemy) Strike(enemy);
        }
    }
}

/// <summary>At seven stacks, deals heavy damage to the enemy and applies fear to the other enemies nearby.</summary>
public sealed record ConquerTokenStatusEffectSO : BurstTokenEffectSO
{
    static readonly ObjectTemplate counter = TokenCounting.Template("status_Conquer", most: 7);

    public ConquerTokenStatusEffectSO()
    {
        ExplosionRadius = 7;
        BaseDamage = 300;
        BurstTrigger = 7;
    }

    public float PhysicalDamageMultiplier { get; init; } = 3;
    public Ref<BaseStatusEffectSO>? FearEffect { get; init; }

    protected override ObjectTemplate countingUI => counter;

    protected override void Strike(EnemyCharacter enemy)
    {
        if (enemy == carrier)
        {
            enemy.TakeDamage(new DamageInfo(damage: BaseDamage
                + (StatusTools.Player?.GetStatValue(CharacterStatType.PHYSICAL_DAMAGE) ?? 0) * PhysicalDamageMultiplier));
        }
        else if (FearEffect != null)
        {
            var fear = FearEffect.Value.CloneFresh();
            fear.Duration = 3;
            enemy.ApplyStatusEffect(fear);
        }
    }
}

/// <summary>At three stacks, explodes and damages all enemies nearby.</summary>
public sealed record FrostTokenStatusEffectSO : BurstTokenEffectSO
{
    static readonly ObjectTemplate counter = TokenCounting.Template("status_Frost", most: 3);

    public FrostTokenStatusEffectSO()
    {
        ExplosionRadius = 5;
        BaseDamage = 150;
        BurstTrigger = 3;
    }

    public float SpellMultiplier { get; init; } = 3;

    protected override ObjectTemplate countingUI => counter;

    protected override void Strike(EnemyCharacter enemy) =>
        enemy.TakeDamage(new DamageInfo(damage: BaseDamage + (StatusTools.Player?.GetStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0) * SpellMultiplier));
}

/// <summary>Tokens that stack on an enemy and expire one by one. The blood star's spikes deal bonus damage for each.</summary>
public sealed record TormentTokenEffectSO : BaseStatusEffectSO
{
    static readonly ObjectTemplate counter = TokenCounting.Template("status_Torment", most: 10);

    List<float> tokenDurations = [];
    SceneObject? rootObject;
    TokenCounting? currentUI;
    int maxStacks;

    public void Initialize(SceneObject root, int maxStacks)
    {
        rootObject = root;
        this.maxStacks = maxStacks;
        tokenDurations = [];
        if (EffectTemplates.RunPool is not { } pool || root.Get<EnemyCharacter>() is not { } enemy) return;
        currentUI = Tools.UseObjectPooling(pool, counter)?.Get<TokenCounting>();
        currentUI?.Counting(enemy, 0);
    }

    /// <summary>Adds a token. At max stacks it does nothing and does not refresh the existing tokens.</summary>
    public void AddStack(float duration)
    {
        Log.Info($"DURATION : {duration}:{maxStacks}");
        if (tokenDurations.Count >= maxStacks) return;
        tokenDurations.Add(duration);
        ShowCount();
        Log.Info($"tokenDurations : {tokenDurations.Count}");
    }

    public int GetCurrentStacks() => tokenDurations.Count;

    public override void OnTick(SceneObject root)
    {
        int before = tokenDurations.Count;
        for (int i = tokenDurations.Count - 1; i >= 0; i--)
        {
            tokenDurations[i] -= root.World.Time.Delta;
            if (tokenDurations[i] < 0) tokenDurations.RemoveAt(i);
        }

        if (tokenDurations.Count != before) ShowCount();
        if (tokenDurations.Count == 0 && !hasPopped) Pop(root);
    }

    public override void OnPop(SceneObject root)
    {
        currentUI.Alive()?.EndCount();
        currentUI = null;
    }

    void ShowCount()
    {
        if (rootObject.Alive()?.Get<EnemyCharacter>() is { } enemy) currentUI.Alive()?.Counting(enemy, tokenDurations.Count);
    }
}
