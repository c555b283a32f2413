/*
 * Strikes on a timer for the player in the fight room. OnFrame looks for enemies within Reach,
 * picks the nearest and damages those within Area of it.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Drawing;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.DebugTools;

/// <summary>Strikes by itself at the nearest enemy and all who stand close to it.</summary>
sealed class FightRoomHammer(PlayerCharacter player) : Component
{
    const float Interval = 0.55f, Reach = 5.5f, Area = 2.4f, Damage = 16;

    float wait;

    /// <summary>
    /// Counts blows, not enemies hit.
    /// </summary>
    public int Blows { get; private set; }

    protected override void OnFrame()
    {
        wait -= Time.Delta;
        if (wait > 0 || player.IsDead()) return;
        List<EnemyCharacter> near = [];
        GetNearestEnemyByObject.FindNearbyEnemies(player.Object.Position, Reach, near);
        if (near.Count == 0) return;

        wait += Interval;
        // A small overrun shortens the next wait, so -0.01 becomes 0.54 and the rhythm holds.
        // After a long idle time the sum is still negative, and a full interval starts instead.
        if (wait < 0) wait = Interval;
        Blows++;
        var at = near.MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, player.Object.Position))!.Object.Position;
        World.Single<Drawables>().Burst("slam", at);
        GetNearestEnemyByObject.FindNearbyEnemies(at, Area, near);
        foreach (var enemy in near)
        {
            enemy.TakeDamage(new DamageInfo(player, Damage, knockback: 2, critChance: 15, critDamage: 100, damagePosition: player.Object.Position, isWeapon: true));
        }
    }
}
