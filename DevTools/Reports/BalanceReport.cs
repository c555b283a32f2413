using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>How the first floors play with each weapon, an augment more on each floor: <c>./play --balance W001,W008 3 6</c>
/// plays two weapons with three seeds up to floor six. The player cannot die, so that all see the same chambers; what they lose is counted.
/// With <c>idle</c> behind it they stand still.</summary>
sealed class BalanceReport
{
    const float SeenRange = 11, FirstWave = 5;
    const int Few = 3;

    readonly World world;
    readonly List<Floor> played = [];
    Floor? floor;
    float hp;

    BalanceReport(World world) => this.world = world;

    sealed class Floor
    {
        public int Number, Kills, KilledBefore, Level;
        public double Seconds, EnemySeconds, Quiet, QuietNow, LongestQuiet;
        public float Lost, MaxHp, Coins, CoinsBefore;
    }

    public static void Run(string[] weapons, int seeds, int floors, bool isIdle)
    {
        Terminal.Print("weapon floor  kills  enemies  their life  seconds with few (at once)  HP lost of  level coins");
        foreach (string weapon in weapons)
        {
            var played = Enumerable.Range(1, seeds).SelectMany(seed => Play(weapon, seed, floors, isIdle)).ToList();
            foreach (var same in played.GroupBy(f => f.Number).OrderBy(g => g.Key)) Print(weapon, $"{same.Key}", [.. same]);
            Print(weapon, "all", played);
        }
    }

    static void Print(string weapon, string floor, List<Floor> played) => Terminal.Print(FormattableString.Invariant(
        $"{weapon}  {floor,5} {played.Average(f => f.Kills),6:0.0} {played.Sum(f => f.EnemySeconds) / played.Sum(f => f.Seconds),8:0.0} {played.Sum(f => f.EnemySeconds) / Math.Max(1, played.Sum(f => f.Kills)),11:0.0} {played.Average(f => f.Quiet),17:0.0} ({played.Max(f => f.LongestQuiet),4:0.0}) {played.Average(f => f.Lost),13:0} {played.Average(f => f.MaxHp):0} {played.Average(f => f.Level),6:0.0} {played.Average(f => f.Coins),5:0}"));

    static List<Floor> Play(string weapon, int seed, int floors, bool isIdle)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-balance-").FullName;
        using var run = ScriptedRun.New(folder, seed, new(Weapon: weapon));
        (run.Player.Seeks, run.Player.IsIdle, run.Player.Shopping) = (MapType.Normal, isIdle, ScriptedPlayer.AddAugment);
        var report = new BalanceReport(run.World);
        run.AfterFrame = report.Watch;
        run.PlayUntil(() => ScriptedRun.IsOver || (CoreGameManager.hasInstance && ScriptedRun.Core.CurrentFloor > floors), seconds: 3000);
        foreach (string error in run.Errors) Terminal.Print(error);
        Directory.Delete(folder, recursive: true);
        return report.played;
    }

    void Watch()
    {
        if (!CoreGameManager.hasInstance || ScriptedRun.Core is not { Player: { } player } core) return;
        float lost = hp - player.CurrentHp;
        player.CurrentHp = hp = player.GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        int killed = core.PlayerData.ResultGameData.EnemyKilledData.GetTotalKilledData();
        if (core is not { GameplaySceneManager.GameplayStage: GameplayStage.START_GAME, CurrentGameController: { IsInGameplay: true, MapType: MapType.Normal } })
        {
            if (floor != null) played.Add(floor);
            floor = null;
            return;
        }

        floor ??= new() { Number = core.CurrentFloor, KilledBefore = killed, CoinsBefore = core.PlayerData.CurrentNorseCoin };
        floor.Kills = killed - floor.KilledBefore;
        floor.Lost += MathF.Max(0, lost);
        (floor.MaxHp, floor.Level, floor.Coins) = (hp, core.PlayerData.CurrentLevel, core.PlayerData.CurrentNorseCoin - floor.CoinsBefore);

        double delta = world.Time.Delta;
        floor.Seconds += delta;
        floor.EnemySeconds += core.CurrentEnemySpawner!.CountEnemyActive * delta;
        bool isQuiet = floor.Seconds > FirstWave && core.CurrentEnemySpawner.GetEnemyAroundPlayer(SeenRange).Count < Few;
        floor.QuietNow = isQuiet ? floor.QuietNow + delta : 0;
        floor.Quiet += isQuiet ? delta : 0;
        floor.LongestQuiet = Math.Max(floor.LongestQuiet, floor.QuietNow);
    }
}
