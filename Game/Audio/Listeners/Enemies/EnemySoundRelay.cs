using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Audio;

/// <summary>Hands each event of a fight to the sound listener of the enemy that it concerns.
/// PERF: if a hundred enemies subscribed themselves, each hit would call them all and each death would copy four long lists.</summary>
sealed class EnemySoundRelay
{
    readonly Dictionary<EnemyCharacter, BaseEnemyCharacterStateListener> listeners = [];

    public void Add(EnemyCharacter enemy, BaseEnemyCharacterStateListener listener)
    {
        if (listeners.Count == 0)
        {
            ActionManager.OnPlayerAfterTakeDamage += RelayAttack;
            ActionManager.OnEnemyAfterTakeDamage += RelayHit;
            ActionManager.OnEnemySpawned += RelaySpawn;
            ActionManager.OnKillEnemy += RelayKill;
        }

        listeners[enemy] = listener;
    }

    public void Remove(EnemyCharacter enemy)
    {
        if (!listeners.Remove(enemy) || listeners.Count > 0) return;
        ActionManager.OnPlayerAfterTakeDamage -= RelayAttack;
        ActionManager.OnEnemyAfterTakeDamage -= RelayHit;
        ActionManager.OnEnemySpawned -= RelaySpawn;
        ActionManager.OnKillEnemy -= RelayKill;
    }

    void RelayAttack(DamageInfo hit, PlayerCharacter player)
    {
        if (hit.character is EnemyCharacter enemy) listeners.GetValueOrDefault(enemy)?.OnPlayerDamage(player);
    }

    void RelayHit(DamageInfo hit, EnemyCharacter enemy) => listeners.GetValueOrDefault(enemy)?.OnEnemyDamage(hit);
    void RelaySpawn(EnemyCharacter enemy) => listeners.GetValueOrDefault(enemy)?.OnEnemySpawned();
    void RelayKill(DamageInfo hit, EnemyCharacter enemy) => listeners.GetValueOrDefault(enemy)?.OnKillEnemy();
}
