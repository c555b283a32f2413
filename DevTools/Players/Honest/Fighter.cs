using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.DevTools;

/// <summary>The honest player in a fight: keeps enemies in the weapon's range but at a distance, leaves danger signs, dashes, collects and calls its god.
/// At each decision it rates the eight directions of the keys and standing still, and holds the keys of the best.</summary>
sealed class Fighter(InputDevice keys, PlayerSkill skill, Rng random)
{
    const float SightRange = 22, NearStep = 0.2f, FarStep = 0.45f, DashRange = 6;
    const float DangerCost = 12, CrowdCost = 6, GoalGain = 2.5f, WallCost = 4, KeepDirectionGain = 0.5f;

    static readonly Vector2[] choices = [new(0, 0), new(0, 1), new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0), new(-1, 1)];

    readonly Dangers dangers = new(skill, random);
    readonly List<Vector3> corners = [];
    List<EnemyCharacter> enemies = [];
    Vector2 held;
    double nextDecision, dashTime = double.MaxValue;

    static World World => World.Current;
    static float WeaponRange => GameCore.AbilityManager.CurrentAbility?.Range is float range and > 0 ? range : 10;

    public void Fight(PlayerCharacter player)
    {
        double now = World.Time.Now;
        var position = Maths.Flat(player.Object.Position);
        dangers.Look(position);
        if (now >= dashTime)
        {
            dashTime = double.MaxValue;
            keys.Tap("space");
        }

        if (now < nextDecision) return;
        nextDecision = now + skill.ReactionSeconds * random.Range(0.4f, 1f);
        enemies = GameCore.CurrentEnemySpawner!.GetEnemyAroundPlayer(SightRange).FindAll(enemy => !enemy.isDie);

        float speed = player.PlayerController.CalculateMovementSpeed();
        var toGoal = DirectionToGoal(player, position);
        var best = choices.MinBy(choice => Cost(choice, position, speed, toGoal));
        if (WantsToDash(player, position, position + ToWorld(best) * speed * NearStep))
        {
            best = choices.Skip(1).MinBy(choice => Cost(choice, position, DashRange / FarStep, toGoal));
            dashTime = now + 0.05;    // the character has to turn first
        }

        Hold(best);
        if (WantsToCallGod(player, position)) keys.Tap("e");
    }

    public void Rest() => Hold(Vector2.Zero);

    /// <summary>Uses the skill as soon as it can. A good player saves Eir's healing
    /// until it is hurt, and avoids Vidar's armour loss in a crowd.</summary>
    bool WantsToCallGod(PlayerCharacter player, Vector3 position)
    {
        if (enemies.Count == 0 || !GodTrailsManager.IsUnlocked() || player.CurrentMana < GodTrailsManager.instance!.manaUseSkill) return false;
        return !skill.Plans || GodTrailsManager.GodActiveType switch
        {
            GodType.Eir => HpShare(player) < 0.75f,
            GodType.Vidar => HpShare(player) > 0.6f && Crowding(position) == 0,
            _ => true,
        };
    }

    static float HpShare(PlayerCharacter player) => player.CurrentHp / player.GetFinalStatClampedValue(CharacterStatType.MAX_HP);

    bool WantsToDash(PlayerCharacter player, Vector3 position, Vector3 soon)
    {
        if (player.PlayerController.DashCharge < 1) return false;
        bool isCornered = enemies.Count(enemy => Vector3.Distance(enemy.Object.Position, position) < 3.5f) >= 3;
        return (isCornered || dangers.IsAboutToHit(soon)) && random.Percent(skill.DashPercent);
    }

    float Cost(Vector2 choice, Vector3 position, float speed, Vector3 toGoal)
    {
        var direction = ToWorld(choice);
        float wanted = speed * FarStep;
        float free = World.Navigation.Reaches(position, position + direction * wanted, out var stop) ? wanted : Maths.Flat(stop - position).Length();
        var near = position + direction * MathF.Min(free, speed * NearStep);
        var far = position + direction * free;

        float cost = DangerCost * (0.5f * dangers.At(near, NearStep) + dangers.At(far, FarStep));
        cost += CrowdCost * (Crowding(near) + Crowding(far));
        cost += WallCost * (1 - free / wanted);
        cost -= GoalGain * Vector3.Dot(direction, toGoal) * free / wanted;
        return choice == held ? cost - KeepDirectionGain : cost;
    }

    /// <summary>Rates how crowded a point is. Each enemy that is closer than the preferred distance adds to it.</summary>
    float Crowding(Vector3 point)
    {
        float crowding = 0, keep = MathF.Min(6.5f, WeaponRange * 0.7f);
        foreach (var enemy in enemies)
        {
            float closeness = 1 - Maths.Flat(enemy.Object.Position - point).Length() / keep;
            if (closeness > 0) crowding += closeness * (enemy is BossCharacter ? 3 : 1);
        }

        return crowding;
    }

    /// <summary>Returns the direction to a boss that is out of range, else to the
    /// best pickup, else to the enemies, else to the chamber's centre.</summary>
    Vector3 DirectionToGoal(PlayerCharacter player, Vector3 position)
    {
        bool IsOutOfRange(EnemyCharacter enemy) => Maths.Flat(enemy.Object.Position - position).Length() > WeaponRange * 0.8f;

        var all = GameCore.CurrentEnemySpawner!.GetEnemyCharacterObjectsActive();
        bool isHurt = HpShare(player) < 0.6f;
        var pickup = BestPickup(position, isHurt);
        if (isHurt && pickup is HealingHerbInteraction) return DirectionTo(pickup.Object.Position, position);
        if (Array.Find(all, enemy => enemy is BossCharacter { isDie: false }) is { } boss)
        {
            return IsOutOfRange(boss) ? DirectionTo(boss.Object.Position, position) : Vector3.Zero;
        }

        if (pickup != null) return DirectionTo(pickup.Object.Position, position);
        var nearest = all.MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, position));
        if (nearest != null && IsOutOfRange(nearest)) return DirectionTo(nearest.Object.Position, position);
        return position.Length() > 15 ? DirectionTo(Vector3.Zero, position) * 0.5f : Vector3.Zero;
    }

    static BaseItemInteraction? BestPickup(Vector3 position, bool isHurt)
    {
        BaseItemInteraction? best = null;
        float bestAppeal = 0;
        foreach (var dropped in GameCore.CurrentItemSpawner?.Object.Children ?? [])
        {
            if (!dropped.Active || dropped.Get<BaseItemInteraction>() is not { IsCollected: false } pickup) continue;
            float distance = Vector3.Distance(dropped.Position, position);
            float worth = pickup switch
            {
                HealingHerbInteraction => isHurt ? 10 : 0,
                BoxItemInteraction => 4,
                _ => 1,
            };
            float appeal = distance < SightRange ? worth / (distance + 2) : 0;
            if (appeal <= bestAppeal) continue;
            best = pickup;
            bestAppeal = appeal;
        }

        return best;
    }

    Vector3 DirectionTo(Vector3 goal, Vector3 position)
    {
        goal = Maths.Flat(goal);
        if (!World.Navigation.Reaches(position, goal, out _) && World.Navigation.FindPath(position, goal, corners))
        {
            goal = corners.FirstOrDefault(corner => Maths.Flat(corner - position).Length() > 1, goal);
        }

        return Maths.Normalize(Maths.Flat(goal - position));
    }

    static Vector3 ToWorld(Vector2 choice)
    {
        var view = Maths.Turn(Maths.Yaw(World.Single<Drawables>().Camera?.Object.Forward ?? Vector3.UnitZ));
        return Maths.Normalize(Vector3.Transform(new Vector3(choice.X, 0, choice.Y), view));
    }

    void Hold(Vector2 choice)
    {
        if (choice == held) return;
        held = choice;
        keys.Set("d", choice.X > 0 ? 1 : 0);
        keys.Set("a", choice.X < 0 ? 1 : 0);
        keys.Set("w", choice.Y > 0 ? 1 : 0);
        keys.Set("s", choice.Y < 0 ? 1 : 0);
    }
}
