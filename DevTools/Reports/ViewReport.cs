using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Enemies;

namespace Kelvara.DevTools;

/// <summary>Plays a whole Hard run and prints for each floor how much of the fight the camera shows. With --shot it also takes
/// a picture at fixed times of the fights.</summary>
sealed class ViewReport
{
    const float LongestRun = 3600, SecondsBetweenPictures = 30;

    /// <summary>Some skills and items kill at any distance, which no camera can show. Kills nearer than this are also counted apart.</summary>
    const float NearDistance = 20;

    // What the HUD covers, as shares of the picture: the header, and the player's bars at the lower edge.
    const float Header = 0.085f, BarsHeight = 0.125f, BarsHalfWidth = 0.25f;

    readonly DrawnRun run;
    Share kills, nearKills, enemies, bosses;
    string bossName = "";

    ViewReport(DrawnRun run) => this.run = run;

    public static void Run(RunOptions options, string weapon, string god)
    {
        Launcher.DrawWithoutDisplay();
        Launcher.BeginLoading().GetAwaiter().GetResult();
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        using var window = new GameWindow("Kelvara", options.Width, options.Height, isShown: false);
        var device = new GlDevice(window.GetProcAddress);
        var presenter = new Presenter(device) { Painter = { WaitsForChambers = true } };
        using var run = new DrawnRun(presenter, options, isHonest: true, weapon, god);
        var report = new ViewReport(run);
        ActionManager.OnKillEnemy += report.CountKill;
        float every = options.Every > 0 ? options.Every : SecondsBetweenPictures;
        float fought = 0;
        int floor = 0, pictures = 0;
        for (float time = 0; time < LongestRun && !DrawnRun.IsOver; time += DrawnRun.Frame)
        {
            run.Act();
            run.Step();
            if (DrawnRun.Fight is not { } fight) continue;
            if (DrawnRun.Floor != floor) report.Print(floor);
            floor = DrawnRun.Floor;
            report.CountLiving(fight);
            fought += DrawnRun.Frame;
            if (options.Shot is not { } file || fought < every * (pictures + 1)) continue;
            run.Draw();
            string name = $"{Path.ChangeExtension(file, null)}-{++pictures:00}.png";
            Screenshot.Save(name, device.ReadPixels(options.Width, options.Height), options.Width, options.Height);
        }

        report.Print(floor);
        ActionManager.OnKillEnemy -= report.CountKill;
    }

    void CountKill(DamageInfo hit, EnemyCharacter enemy)
    {
        bool isSeen = IsInPicture(enemy, clearOfHud: false);
        kills.Count(isSeen);
        if (run.Seen.Subject is { } player && Vector3.Distance(player.Position, enemy.Object.Position) < NearDistance) nearKills.Count(isSeen);
    }

    void CountLiving(GameController fight)
    {
        foreach (var enemy in fight.EnemySpawner?.GetEnemyCharacterObjectsActive() ?? [])
        {
            if (enemy.isDie) continue;
            enemies.Count(IsInPicture(enemy, clearOfHud: false));
            if (enemy is not BossCharacter) continue;
            bosses.Count(IsInPicture(enemy, clearOfHud: true));
            bossName = enemy.GetType().Name;
        }
    }

    /// <summary>The middle of the enemy's body counts.</summary>
    bool IsInPicture(EnemyCharacter enemy, bool clearOfHud)
    {
        var middle = enemy.Object.Position + (enemy.Object.Get<Collider>()?.Offset ?? default);
        if (run.Seen.Camera?.ToScreen(middle) is not { } pixel) return false;
        var at = pixel / run.Seen.ScreenSize;
        if (at.X is < 0 or > 1 || at.Y is < 0 or > 1) return false;
        bool isCovered = at.Y > 1 - Header || (at.Y < BarsHeight && MathF.Abs(at.X - 0.5f) < BarsHalfWidth);
        return !clearOfHud || !isCovered;
    }

    void Print(int floor)
    {
        string boss = bossName == "" ? "" : $", {bossName} clear of the HUD {bosses}";
        string killed = $"{kills} of {kills.All} kills ({nearKills} of the near ones)";
        if (floor > 0) Terminal.Print($"Floor {floor,2}, in the picture: {killed}, {enemies} of the living{boss}");
        kills = nearKills = enemies = bosses = default;
        bossName = "";
    }

    record struct Share(int Hits, int All)
    {
        public void Count(bool isHit)
        {
            All++;
            if (isHit) Hits++;
        }

        public override readonly string ToString() => $"{100f * Hits / Math.Max(1, All):0} %";
    }
}
