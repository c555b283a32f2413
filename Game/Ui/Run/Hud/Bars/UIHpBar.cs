/*
 * Turns the player's HP and shield into three fills and one line of text. Events from
 * ActionManager set whole-number targets through UpdateValue, which writes the text at once and
 * sets isAnimating. OnFrame then eases the displayed values towards those targets and draws them,
 * until Settle snaps the remainder and stops the work. The trail follows the displayed HP rather
 * than the real HP, after a short hold. A newly followed player is shown without animation.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>The player's HP bar, with the shield and a delayed trail of lost HP. It subscribes to the player's events itself.</summary>
public sealed class UIHpBar(Picture? hpBar, Picture? shieldBar, Picture? hpDelayBar, Text? textValue) : Component
{
    const float Settled = 0.01f;

    PlayerCharacter? player;
    float displayedHP, delayedHP, displayedShield;
    float maxHP = 1, currentHP, currentShield;
    float delayHoldTimer;
    bool isAnimating;
    (float, float, float) written = (-1, -1, -1);

    /// <summary>How quickly the displayed HP and shield approach the real values, per second.</summary>
    public float smoothness { get; init; } = 15;
    public float delaySmoothness { get; init; } = 2.5f;
    /// <summary>Seconds for which the trail stands still after a hit.</summary>
    public float delayHoldTime { get; init; } = 0.2f;
    /// <summary>Less shield than this counts as none.</summary>
    public float shieldDisplayThreshold { get; init; } = 0.2f;

    protected override void OnCreate()
    {
        if (hpBar == null || shieldBar == null || hpDelayBar == null || textValue == null)
        {
            Log.Error($"Missing component references on {Object.Name}");
            Enabled = false;
            return;
        }

        ActionManager.OnHpChange += FollowHp;
        ActionManager.OnPlayerFinishInitialize += Follow;
        ActionManager.OnPlayerCharacterStatChange += FollowStat;
        if (CoreGameManager.hasInstance) Follow(GameCore.Player);    // the player may exist before the bar is first shown
    }

    protected override void OnFrame()
    {
        // Events can set targets and text before a player is known, but the fills wait until
        // Follow has stored one.
        if (!isAnimating || player == null) return;
        // At 60 frames per second the step is 15 / 60 = 0.25 of the remaining gap. The clamp makes
        // a frame longer than 1/15 s land on the target instead of beyond it.
        float step = Math.Clamp(Time.Delta * smoothness, 0, 1);
        displayedHP += (currentHP - displayedHP) * step;
        displayedShield += (currentShield - displayedShield) * step;
        MoveTrail();
        if (MathF.Abs(displayedHP - currentHP) < Settled && MathF.Abs(displayedShield - currentShield) < Settled
            && MathF.Abs(delayedHP - displayedHP) < Settled)
        {
            Settle();
        }
        Draw();
    }

    protected override void OnDestroy()
    {
        ActionManager.OnHpChange -= FollowHp;
        ActionManager.OnPlayerFinishInitialize -= Follow;
        ActionManager.OnPlayerCharacterStatChange -= FollowStat;
    }

    // ---- targets ----
    void Follow(PlayerCharacter? character)
    {
        if (character == null) return;
        player = character;
        UpdateValue(character.GetFinalStatValue(CharacterStatType.MAX_HP), character.CurrentHp, character.GetShield());
        // UpdateValue has just started an animation, so this must come after it to jump to the new
        // player's values.
        Settle();
        Draw();
    }

    void FollowHp(float hp, float max) => UpdateValue(max, hp, currentShield);

    void FollowStat(CharacterStatType type)
    {
        if (player == null) return;
        if (type == CharacterStatType.SHIELD) UpdateValue(maxHP, currentHP, player.GetShield());
        else if (type == CharacterStatType.MAX_HP) UpdateValue(player.GetFinalStatValue(CharacterStatType.MAX_HP), currentHP, currentShield);
    }

    void UpdateValue(float maxHealth, float health, float shield)
    {
        // The lower limit of 1 keeps Draw from dividing by zero.
        maxHP = MathF.Ceiling(MathF.Max(1, maxHealth));
        health = MathF.Ceiling(health);
        // Compares rounded values before currentHP is overwritten: a drop from 50.8 to 50.3 stays
        // at 51 and starts no new hold, while a drop to 49.9 does.
        if (health < currentHP) delayHoldTimer = 0;
        currentHP = health;
        currentShield = shield < shieldDisplayThreshold ? 0 : MathF.Ceiling(shield);
        isAnimating = true;
        Write();
    }

    void Write()
    {
        var now = (currentHP, maxHP, currentShield);
        if (now == written) return;
        written = now;
        textValue!.Value = currentShield > 0 ? $"{currentHP:F0}/{maxHP:F0} ({currentShield:F0})" : $"{currentHP:F0}/{maxHP:F0}";
    }

    // ---- drawing ----
    void MoveTrail()
    {
        // After the hold the timer stays full, so the trail keeps falling until the next hit
        // resets it. After healing, the trail lies below the displayed HP and rises without a
        // hold.
        if (delayedHP > displayedHP)
        {
            if (delayHoldTimer < delayHoldTime)
            {
                delayHoldTimer += Time.Delta;
                return;
            }
        }
        else
        {
            delayHoldTimer = 0;
        }

        delayedHP += (displayedHP - delayedHP) * Math.Clamp(Time.Delta * delaySmoothness, 0, 1);
    }

    void Settle()
    {
        displayedHP = currentHP;
        displayedShield = currentShield;
        delayedHP = currentHP;
        isAnimating = false;
    }

    void Draw()
    {
        // A shield widens the bar's scale instead of overflowing it.
        float top = MathF.Max(displayedHP, delayedHP), total = MathF.Max(maxHP, displayedShield + top);
        // With 80 of 100 HP, the trail at 90 and a shield of 30, total is 120: the shield fills 1,
        // the trail 0.75 and the HP 0.67. The shield's fill reaches past the trail by the shield's
        // size.
        shieldBar!.Fill = Math.Clamp((currentShield > 0 ? displayedShield + top : displayedHP) / total, 0, 1);
        hpDelayBar!.Fill = Math.Clamp(top / total, 0, 1);
        hpBar!.Fill = Math.Clamp(displayedHP / total, 0, 1);
    }
}
