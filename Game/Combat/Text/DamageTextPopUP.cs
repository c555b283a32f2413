using System.Globalization;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>A damage number or word that rises and disappears.</summary>
public sealed class DamageTextPopUP : Component
{
    /// <summary>The text height in interface units for a font size of 1.</summary>
    const float Size = 50;

    static readonly Vector3 outOfSight = new(1000, 1000, 1000);

    /// <summary>In interface units. The camera looks down steeply, so a text at the height of the head would lie on the player.</summary>
    const float AboveThePlayer = 56;
    /// <summary>In interface units. Texts that are shown together rise at different times, so a line is higher than its letters.</summary>
    const float LineHeight = 58;

    /// <summary>The text style for each kind of hit: critical and ignoring armour, critical, ignoring armour, normal.</summary>
    static readonly (string Prefix, Color Color, float FontSize, float Rise)[] kinds =
    [
        ("<sprite name=ignore_crit>", Tools.HexToColor("#AC6440"), 1.2f, 1.8f),
        ("<sprite name=crit>", Tools.HexToColor("#FF6E27"), 0.9f, 1.3f),
        ("<sprite name=ignore>", Tools.HexToColor("#595A59"), 0.9f, 0.8f),
        ("", Color.White, 0.6f, 0.5f),
    ];

    string baseText = "";
    float sumDamage, currentMoveDistance;
    bool followsPlayer;
    EnemyCharacter? enemyOwn;
    Routine? hideRoutine;
    Tween? moveTween, sizeTween;

    public required WorldText damageText { get; init; }
    public float moveDistance { get; init; } = 1;
    /// <summary>The seconds for which the text rises and grows before it is hidden.</summary>
    public float duration { get; init; } = 0.8f;
    public bool isRunning { get; private set; }
    public EnemyCharacter? owner => enemyOwn;

    public static SceneObject Build()
    {
        var o = new SceneObject("DamageText");
        var text = o.Add(new WorldText());
        o.Add(new DamageTextPopUP { damageText = text });
        return o;
    }

    public static int KindOf(in DamageInfo hit) => (hit.isCriticalHit ? 0 : 2) + (hit.isIgnoreArmor ? 0 : 1);

    /// <summary>Sets the icon, colour, size and rise distance for this kind of hit.</summary>
    public void SetupText(DamageInfo damageInfo)
    {
        var (prefix, color, size, rise) = kinds[KindOf(damageInfo)];
        baseText = prefix;
        currentMoveDistance = moveDistance * rise;
        Paint(color, size);
    }

    /// <summary>Prepares a text that is not a damage number: no icon and the default rise distance. Line 0 is the lowest.</summary>
    public void SetupText(int line = 0)
    {
        baseText = "";
        currentMoveDistance = moveDistance;
        damageText.Offset = new(0, AboveThePlayer + line * LineHeight);
        followsPlayer = true;
    }

    /// <summary>Shows a damage number. If this text is still visible, the damage is added to its total.</summary>
    public void PlayDamageText(EnemyCharacter enemy, int effectiveDamage, Vector3 target)
    {
        enemyOwn = enemy;
        sumDamage += effectiveDamage;
        Object.Position = target;
        Play(baseText + sumDamage.ToString(CultureInfo.InvariantCulture));
    }

    public void PlayDamageText(string text, Color textColor, float fontSize)
    {
        Paint(textColor, fontSize);
        Play(text);
    }

    /// <summary>A player's text moves with the player, who would otherwise run into it.</summary>
    protected override void OnLateFrame()
    {
        if (!followsPlayer || !isRunning || World.Single<Drawables>().Subject.Alive() is not { } player) return;
        Object.Position = player.Position with { Y = Object.Position.Y };
    }

    internal void Park()
    {
        moveTween?.Stop();
        Object.Position = outOfSight;
    }

    void Paint(Color color, float fontSize) => damageText.Style = damageText.Style with { Size = fontSize * Size, Color = color };

    void Play(string text)
    {
        hideRoutine?.Stop();
        moveTween?.Stop();
        sizeTween?.Stop();
        damageText.Text = text;
        isRunning = true;
        Object.LocalScale = Vector3.Zero;
        moveTween = Object.MoveHeightTo(Object.Position.Y + currentMoveDistance, duration).Ease(Ease.OutCubic);
        sizeTween = Object.ScaleTo(1, duration).Ease(Ease.OutElastic);
        hideRoutine = Run(Hide());
    }

    IEnumerator<Wait> Hide()
    {
        yield return Wait.Seconds(duration);
        sumDamage = 0;
        isRunning = false;
        Park();
    }
}

/// <summary>One icon that rises over the player and fades.</summary>
public sealed class DamageUIPopUP : Component
{
    public required WorldPicture choiceImage { get; init; }
    public float moveDistance { get; init; } = 2;
    public float duration { get; init; } = 0.5f;
    public bool isRunning { get; private set; }

    /// <summary>Creates an inactive popup with the given picture.</summary>
    public static SceneObject Build(string picture)
    {
        var o = new SceneObject("Popup_" + picture) { Active = false };
        var image = o.Add(new WorldPicture(picture) { Size = new(72, 72) });
        o.Add(new DamageUIPopUP { choiceImage = image });
        return o;
    }

    public void PlayPopUpImage()
    {
        isRunning = true;
        Object.Active = true;
        Object.MoveHeightTo(Object.Position.Y + moveDistance, duration).Ease(Ease.OutCubic);
        Tween(duration, share => choiceImage.Alpha = 1 - share);
        After(duration + 0.1f, () =>
        {
            isRunning = false;
            Object.Active = false;
        });
    }

    protected override void OnEnable() => choiceImage.Alpha = 1;
}
