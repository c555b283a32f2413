using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Presentation;

/// <summary>Keeps a boss in the picture: the camera leans towards it, and steps back while it is far from the player.</summary>
public sealed class BossFraming(IsometricCameraController camera) : Component
{
    const float LeanShare = 0.45f, MostStepBack = 1.5f, Seconds = 0.35f;

    /// <summary>A boss farther away than this is left out of the picture: the player's own fight would become too small.</summary>
    const float LongestDistance = 60;

    // How far to the side, above and below the player the default view shows a boss without the HUD covering it.
    const float RoomAside = 15, RoomAhead = 6.5f, RoomBehind = 7;

    readonly List<EnemyCharacter> bosses = [];
    Vector3 velocity;

    protected override void OnEnable() => ActionManager.OnEnemySpawned += NoteBoss;
    protected override void OnDisable() => ActionManager.OnEnemySpawned -= NoteBoss;

    protected override void OnFrame()
    {
        bosses.RemoveAll(static boss => !boss.IsAlive() || !boss.Object.ActiveInHierarchy || boss.isDie);
        bool follows = camera is { CanMoving: true, canFollowPlayer: true };
        var goal = follows && camera.Target is { } player && WayToNearestBoss(player.Position) is { } way ? ShiftFor(way) : Vector3.Zero;
        camera.Shift = Maths.SmoothDamp(camera.Shift, goal, ref velocity, Seconds, Time.Delta);
    }

    void NoteBoss(EnemyCharacter enemy)
    {
        if (enemy is BossCharacter && !bosses.Contains(enemy)) bosses.Add(enemy);
    }

    Vector3? WayToNearestBoss(Vector3 player)
    {
        Vector3? nearest = null;
        foreach (var boss in bosses)
        {
            var way = Maths.Flat(boss.Object.Position - player);

            // Seen from above, a tall boss reaches far up the picture. Its head must clear the bar, unless it stands below the player.
            way.Z += boss.characterHeight * Math.Clamp(1 + way.Z / 10, 0, 1.2f);
            if (way.Length() < (nearest?.Length() ?? LongestDistance)) nearest = way;
        }

        return nearest;
    }

    Vector3 ShiftFor(Vector3 way)
    {
        var rest = way * (1 - LeanShare);
        float needed = MathF.Max(MathF.Abs(rest.X) / RoomAside, rest.Z > 0 ? rest.Z / RoomAhead : -rest.Z / RoomBehind);
        float stepBack = Math.Clamp(needed, 1, MostStepBack);

        // Whatever the boss does, the player stays clear of the HUD.
        var room = new Vector3(RoomAside * 0.75f, 0, RoomBehind * 0.8f) * stepBack;
        return Vector3.Clamp(way * LeanShare, -room, room) + camera.offset * (stepBack - 1);
    }
}
