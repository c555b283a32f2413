namespace Kelvara.Enemies;

/// <summary>A hooded pepper that winds up for a moment before it bites.</summary>
public sealed class EnigmaCharacter : MeleeEnemyCharacter
{
    const float WindUp = 0.16f;

    public override float ExtraRange => 0.5f;

    public override void StopAttack()
    {
        base.StopAttack();
        vfxFangAttack.Active = false;
    }

    protected override IEnumerator<Wait> Strike()
    {
        vfxFangAttack.Active = true;
        BiteTimer.Warn(1);    // The sign stays until the bite.
        yield return Wait.Seconds(WindUp);
        BiteTimer.HideWarning();
        damageDealerAttack.SetDamageDealerActive(true);
        yield return Wait.Frame;
        vfxFangAttack.Active = false;
        damageDealerAttack.SetDamageDealerActive(false);
        isAttackCompleted = true;
    }
}

public sealed record EnigmaConfigSO : EnemyCharacterConfigSO;

public sealed class EnigmaState : StateController<EnigmaIdleState, EnigmaMovingState, EnigmaAttackState, EnigmaDieState>;
public sealed class EnigmaIdleState : MeleeIdleState;
public sealed class EnigmaMovingState : MeleeMovingState;
public sealed class EnigmaAttackState : MeleeAttackState;
public sealed class EnigmaDieState : DieState;
