using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Combat;

/// <summary>Shows and pools the damage numbers, words and icons that rise over characters.</summary>
public sealed class TextPopUpManager : Component
{
    const int Preloaded = 20;

    static TextPopUpManager? instance;

    readonly List<DamageTextPopUP>[] globalPool = [[], [], [], []];
    readonly Dictionary<EnemyCharacter, DamageTextPopUP>[] textEnemyPooling = [[], [], [], []];
    readonly List<DamageTextPopUP> playerTexts = [];
    readonly Dictionary<string, List<DamageUIPopUP>> iconPooling = [];
    float currentTime, playerImageTimeStamp;
    bool preloadComplete;

    /// <summary>Whether the player has switched damage numbers on in the options.</summary>
    public bool DamageToggle { get; private set; } = true;

    /// <summary>Damage numbers are shown only inside a cone around the camera's direction. This is the cosine of its half angle.</summary>
    public float cosThreshold { get; init; } = 0.9848f;

    /// <summary>The minimum time in seconds between two icons over the player.</summary>
    public float playerImageDelay { get; init; } = 0.15f;

    /// <summary>Creates a manager whose cone is wide enough to show numbers all over the screen.</summary>
    public static SceneObject Build()
    {
        var o = new SceneObject("TextPopUpManager");
        o.Add(new TextPopUpManager { cosThreshold = 0.75f });
        return o;
    }

    /// <summary>Shows a damage number over an enemy. Hits of the same kind on one enemy within 0.8 seconds add up to one number.</summary>
    public static void EnterEnemyDamage(Vector3 target, int effectiveDamage, DamageInfo damageInfo, EnemyCharacter enemy)
    {
        if (instance.Alive() is not { DamageToggle: true } manager || !manager.IsSeen(target)) return;
        manager.TextFor(enemy, damageInfo).PlayDamageText(enemy, effectiveDamage, target);
    }

    /// <summary>Shows a text over the player. Each text has a line of its own, and one that is still visible is not repeated.</summary>
    public static void EnterPlayerText(Vector3 target, string msg, Color color, float fontSize)
    {
        if (instance.Alive() is not { } manager)
        {
            Log.Error("Cannot Enter Player Text");
            return;
        }

        var texts = manager.playerTexts;
        if (texts.Exists(t => t.isRunning && t.damageText.Text == msg)) return;
        int line = texts.FindIndex(t => !t.isRunning);
        if (line < 0)
        {
            line = texts.Count;
            texts.Add(manager.NewText());
        }

        var text = texts[line];
        text.SetupText(line);
        text.Object.Position = target;
        text.PlayDamageText(msg, color, fontSize);
    }

    /// <summary>Shows the icon "evade", "immune", "nulltifier" or "block". It is skipped if it comes too soon after the last icon.</summary>
    public static void StartPopUpUIAnimation(Vector3 position, string poolType)
    {
        if (instance.Alive() is not { } manager || manager.currentTime < manager.playerImageTimeStamp) return;
        manager.playerImageTimeStamp = manager.currentTime + manager.playerImageDelay;
        var icon = manager.IconOf(poolType);
        icon.Object.Position = position;
        icon.PlayPopUpImage();
    }

    /// <summary>Hides all damage numbers and the texts over the player.</summary>
    public static void DisableAllText()
    {
        if (instance.Alive() is not { } manager) return;
        foreach (var text in manager.textEnemyPooling.SelectMany(static texts => texts.Values).Concat(manager.playerTexts))
        {
            if (text.isRunning) text.Park();
        }
    }

    public static void SwitchDamageToggle(bool value)
    {
        if (instance.Alive() is not { } manager) return;
        manager.DamageToggle = value;
        if (value) manager.Preload();
    }

    protected override void OnCreate()
    {
        if (instance.IsAlive())
        {
            Object.Destroy();
            return;
        }

        instance = this;
        DamageToggle = World.Preferences.GetInt(PreferenceKeys.DamageNumbers) == 1;
        if (DamageToggle) Preload();
    }

    protected override void OnFrame() => currentTime += Time.Delta;

    bool IsSeen(Vector3 target)
    {
        if (World.Single<Drawables>().Camera is not { } camera) return false;
        return Vector3.Dot(camera.Object.Forward, Maths.Normalize(target - camera.Object.Position)) > cosThreshold;
    }

    DamageTextPopUP TextFor(EnemyCharacter enemy, in DamageInfo hit)
    {
        int kind = DamageTextPopUP.KindOf(hit);
        if (textEnemyPooling[kind].TryGetValue(enemy, out var own) && own.owner == enemy && own.isRunning) return own;
        var text = globalPool[kind].Find(t => !t.isRunning) ?? NewText(hit);
        return textEnemyPooling[kind][enemy] = text;
    }

    void Preload()
    {
        if (preloadComplete) return;
        preloadComplete = true;
        for (int i = 0; i < Preloaded; i++)
        {
            for (int kind = 0; kind < globalPool.Length; kind++) NewText(new DamageInfo { isCriticalHit = kind < 2, isIgnoreArmor = kind % 2 == 0 });
        }
    }

    DamageTextPopUP NewText(in DamageInfo hit)
    {
        var text = NewText();
        text.SetupText(hit);
        globalPool[DamageTextPopUP.KindOf(hit)].Add(text);
        return text;
    }

    DamageTextPopUP NewText()
    {
        var o = DamageTextPopUP.Build();
        Object.Add(o);
        var text = o.Require<DamageTextPopUP>();
        text.Park();
        return text;
    }

    DamageUIPopUP IconOf(string kind)
    {
        if (!iconPooling.TryGetValue(kind, out var icons)) iconPooling[kind] = icons = [];
        if (icons.Find(i => !i.Object.Active) is { } idle) return idle;
        var o = DamageUIPopUP.Build(kind.ToLowerInvariant());
        Object.Add(o);
        icons.Add(o.Require<DamageUIPopUP>());
        return icons[^1];
    }
}
