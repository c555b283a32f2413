namespace Kelvara.Enemies;

/// <summary>An area attack whose indicator fills first and which deals damage on <see cref="ActiveDamage"/>. Not placed in any scene.</summary>
public sealed class AOEFiremelonAttack : AOEAttackHandler
{
    Tween? activeTween;
    Routine? strike;

    public Action? OnFillIndicatorDone { get; set; }

    public override void Active(float duration)
    {
        strike?.Stop();
        activeTween?.Stop();
        activeTween = Tween(duration, share => FillIndicator(0.1f + 0.9f * share), Ease.OutCubic).Then(() => OnFillIndicatorDone?.Invoke());
    }

    public void ActiveDamage()
    {
        strike?.Stop();
        strike = Run(Strike());
        FillIndicator(0);
    }

    IEnumerator<Wait> Strike()
    {
        damageDealerAttack.SetDamageDealerActive(true);
        yield return Wait.Frame;
        damageDealerAttack.SetDamageDealerActive(false);
        yield return Wait.EndOfFrame;
        Object.Active = false;
    }
}
