using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>Distance checks and movement helpers that enemy states and boss moves share.</summary>
public static class EnemyMovement
{
    public enum RetreatType { WALK_AROUND_PLAYER = 0, WALK_TO_PLAYER = 1, RUN_TO_PLAYER = 2 }
    public enum DistanceType { IN_RANGE = 0, TOO_CLOSE = 1, TOO_FAR = 2 }

    /// <summary>The movement state of one enemy: its running tween and where it is retreating to.</summary>
    internal sealed class Way
    {
        public Tween? Tween;
        public float Countdown;
        public Vector3 RunAwayPosition;
    }

    const float UpdateRunAwayPositionTime = 0.5f, RetreatStep = 0.02f, ApproachStep = 0.2f;

    // ---- distance ----

    public static bool PlayerDistance(this EnemyCharacter enemy, float checkDistance, bool isLessThan)
    {
        float squared = Vector3.DistanceSquared(enemy.Object.Position, TargetOf(enemy));
        return isLessThan ? squared < checkDistance * checkDistance : squared > checkDistance * checkDistance;
    }

    public static bool IsInAttackRange(this EnemyCharacter enemy) =>
        enemy.PlayerDistance(enemy.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE), isLessThan: true);

    public static DistanceType GetDistanceType(this EnemyCharacter enemy)
    {
        float squared = enemy.stateController?.GetSqrMagnitude() ?? float.NaN;
        float keep = enemy.GetKeepDistance(), tooFar = enemy.GetTooFarDistance();
        if (squared < keep * keep) return DistanceType.TOO_CLOSE;
        return squared > tooFar * tooFar ? DistanceType.TOO_FAR : DistanceType.IN_RANGE;
    }

    /// <summary>Returns whether the character is within this many degrees to either side of the enemy's facing direction.</summary>
    public static bool IsCharacterInFrontWithAngle(SceneObject enemy, SceneObject character, float angle) =>
        MathF.Cos(angle * MathF.PI / 180) < Vector3.Dot(enemy.Forward, Maths.Normalize(character.Position - enemy.Position));

    // ---- keeping away ----

    /// <summary>Moves the enemy away from its target. Call it every frame while the target is too close.</summary>
    public static void KeepDistanceFromTarget(this EnemyCharacter enemy)
    {
        if (enemy.way.Countdown > 0)
        {
            enemy.way.Countdown -= enemy.Time.Delta;
            return;
        }

        enemy.way.Countdown = UpdateRunAwayPositionTime;
        enemy.UpdateKeepAwayPositionFromTarget();
        enemy.stateController?.MoveToTarget(enemy.way.RunAwayPosition, 0.01f);
    }

    public static void UpdateKeepAwayPositionFromTarget(this EnemyCharacter enemy)
    {
        var from = enemy.player.Alive()?.Object.Position ?? TargetOf(enemy);
        var point = NavMeshUtility.GetOppositeNavPositionWithLength(from, enemy.Object.Position, enemy.GetKeepDistance() + 2);
        enemy.way.RunAwayPosition = point == Vector3.Zero ? enemy.GetRandomPoint() : point;
    }

    public static Vector3 GetKeepAwayPosition(this EnemyCharacter enemy) => enemy.way.RunAwayPosition;

    // ---- positions ----

    /// <summary>Returns the nearest walkable point, however far away it is.</summary>
    public static Vector3 GetNavPosition(this EnemyCharacter enemy, Vector3 position) =>
        enemy.World.Navigation.Nearest(position, 2000, out var found) ? found : enemy.GetRandomPoint();

    /// <summary>Returns the last walkable point before the wall in a direction. A zero direction means the enemy's facing direction.</summary>
    public static Vector3 GetEndMapPosition(this EnemyCharacter enemy, float bulletHeight, Vector3 direction) =>
        enemy.GetEndMapPosition(bulletHeight, direction, enemy.Object.Position);

    /// <summary>Returns the last walkable point before the wall, seen from a start point.</summary>
    public static Vector3 GetEndMapPosition(this EnemyCharacter enemy, float bulletHeight, Vector3 direction, Vector3 start)
    {
        var way = Maths.Normalize(direction);
        if (way == Vector3.Zero) way = enemy.Object.Forward;
        bool isBlocked = enemy.World.Physics.Raycast(start with { Y = bulletHeight }, way, 1000, out var hit, LayerMasks.Obstruction);
        return enemy.GetNavPosition(isBlocked ? hit.Point : start + way * 100);
    }

    /// <summary>Returns the next point on a circle around the player, for an enemy that walks around them.</summary>
    public static Vector3 GetPlayerForwardPosition(this EnemyCharacter enemy, float addDist, bool isRight)
    {
        var center = enemy.player.Alive()?.Object.Position ?? TargetOf(enemy);
        var away = Maths.Normalize(enemy.Object.Position - center);
        float free = Vector3.Distance(enemy.Object.Position, enemy.GetEndMapPosition(0.5f, away));
        float distance = Math.Clamp(addDist, 0, free);
        if (distance < 0.01f) return center;    // The enemy has its back to a wall.
        return center + Vector3.Transform(away, Maths.Turn((isRight ? 360 : -360) / distance)) * distance;
    }

    // ---- walking without the agent ----

    public static float GetTravelTime(this EnemyCharacter enemy, Vector3 start, Vector3 end, out float dist, float speedScale)
    {
        dist = Vector3.Distance(start, end);
        return dist / MathF.Max(0.01f, enemy.GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) * speedScale) * 0.8f;
    }

    public static Tween TweenerRetreat(this EnemyCharacter enemy, float addDist, RetreatType type, out Vector3 targetPos)
    {
        bool isAround = type == RetreatType.WALK_AROUND_PLAYER;
        var victim = enemy.player.Alive()?.Object.Position ?? TargetOf(enemy);
        var to = targetPos = enemy.GetNavPosition(isAround ? enemy.GetPlayerForwardPosition(addDist, isRight: true) : UpTo(enemy, victim));
        var from = enemy.Object.Position;
        float seconds = enemy.GetTravelTime(from, to, out _, enemy.GetWalkSpeedScale(type));
        return enemy.World.Tweens.Start(enemy.Object, enemy.way, seconds, share =>
        {
            enemy.Object.Position = Vector3.Lerp(from, to, share);
            enemy.stateController?.LookAtTarget(isAround ? to : victim);
        }).Ease(Ease.Linear);
    }

    /// <summary>Returns the point towards the target at the enemy's minimum distance, or its own position if it is already closer.</summary>
    static Vector3 UpTo(EnemyCharacter enemy, Vector3 target)
    {
        var position = enemy.Object.Position;
        return Maths.MoveTowards(position, target, MathF.Max(0, Vector3.Distance(position, target) - enemy.GetNearestDistance()));
    }

    public static IEnumerator<Wait> CoroutineRETREATTask(this EnemyCharacter enemy, float retreatDuration, RetreatType type)
    {
        double end = enemy.Time.Now + retreatDuration;
        while (enemy.Time.Now < end)
        {
            enemy.StopTweener();
            enemy.way.Tween = enemy.TweenerRetreat(10, type, out var targetPos);
            enemy.RetreatAnimation(type, targetPos);
            yield return Wait.Seconds(MathF.Min(RetreatStep, (float)(end - enemy.Time.Now)));
        }
    }

    /// <summary>Runs until the player is in range, or gives the attack up when that takes too long.</summary>
    public static IEnumerator<Wait> CoroutineRunToAttackRange(this EnemyCharacter enemy)
    {
        double giveUpTime = enemy.Time.Now + (enemy.GetEnemyConfig()?.MaxWaitAttackTime ?? 0);
        while (!enemy.IsInAttackRange())
        {
            if (enemy.Time.Now > giveUpTime)
            {
                enemy.StopStateTransition();
                enemy.RequestNextState();
                yield break;
            }

            yield return Wait.For(enemy.CoroutineRETREATTask(ApproachStep, RetreatType.RUN_TO_PLAYER));
        }

        enemy.StopTweener();
    }

    public static void StopTweener(this EnemyCharacter enemy) => enemy.way.Tween?.Stop();

    /// <summary>Moves the enemy a fraction of the way to its target, taking a multiple of its normal walking time.</summary>
    public static Tween MoveToPlayer(this EnemyCharacter enemy, float moveDurationFactor, float lerpPosition)
    {
        var point = Vector3.Lerp(enemy.Object.Position, TargetOf(enemy), Math.Clamp(lerpPosition, 0, 1));
        float seconds = enemy.GetTravelTime(enemy.Object.Position, point, out _, speedScale: 1) * moveDurationFactor;
        return enemy.Object.MoveTo(enemy.GetNavPosition(point), seconds);
    }

    /// <summary>Waits for a duration. The time does not advance while the enemy is stunned, frozen or knocked back.</summary>
    public static IEnumerator<Wait> PausableWait(this EnemyCharacter enemy, float duration)
    {
        for (float waited = 0; waited < duration;)
        {
            yield return Wait.Frame;
            if (enemy.stateController is not { IsStopState: true }) waited += enemy.Time.Delta;
        }
    }

    static Vector3 TargetOf(EnemyCharacter enemy) => enemy.stateController?.GetTargetPosition() ?? enemy.Object.Position;

    /// <summary>Returns a random walkable point in the chamber.</summary>
    public static Vector3 GetRandomPoint(this EnemyCharacter enemy) =>
        GameCore.CurrentEnemySpawner?.GetPositionSpawnFullArea() ?? enemy.Object.Position;
}
