using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.DevTools;

/// <summary>Who plays one measured run, and with what.</summary>
sealed record RunPlan(int Seed, Loadout Loadout, bool IsNovice, bool SeeksSmiths, bool GoesOnEndlessly);

/// <summary>One fight of a measured run. HP are shares of the player's maximum; the boss's time counts from its arrival.</summary>
sealed record FightResult(int Floor, MapType Kind)
{
    public float HpLost { get; set; }
    public int Augments { get; set; }
    public int Level { get; set; }
    public string Boss { get; set; } = "";
    public float BossSeconds { get; set; }
    public bool IsBossKilled { get; set; }
}

/// <summary>How a measured run ended. A run with a fault did not end, or logged an error.</summary>
sealed record RunResult(RunPlan Plan, bool IsWon, int Floor, float Seconds, float Fertilizer, List<FightResult> Fights, string? Fault)
{
    /// <summary>How long the player survived in the endless chamber after the victory, or 0 without one.</summary>
    public float EndlessSeconds { get; init; }
}

/// <summary>Lets the honest player play one run without a window, and writes down what happens.</summary>
sealed class MeasuredRun
{
    const float Frame = 1 / 30f, LongestRun = 3000;

    readonly List<FightResult> fights = [];
    BossCharacter? boss;
    float lastHp;

    public static RunResult Play(RunPlan plan)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-balance-").FullName;
        try
        {
            using var game = ScriptedRun.New(folder, plan.Seed, plan.Loadout);
            return new MeasuredRun().Play(plan, game);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    RunResult Play(RunPlan plan, ScriptedRun game)
    {
        var player = new HonestPlayer(game.Keys, plan.IsNovice ? PlayerSkill.Novice : PlayerSkill.Good, plan.SeeksSmiths, seed: -plan.Seed);
        float seconds = 0;
        bool isOver = false;
        for (; seconds < LongestRun && !isOver; seconds += Frame)
        {
            game.World.Step(Frame);
            if (!CoreGameManager.hasInstance || GameCore.GameplaySceneManager == null) continue;
            Watch();
            player.Act();
            isOver = ScriptedRun.IsOver && ScriptedRun.Record.BankedFertilizer > 0;    // the result has been paid
        }

        var result = GameCore.PlayerData.ResultGameData;
        bool isWon = isOver && !result.PlayerDead;
        int floor = GameCore.CurrentFloor;
        float fertilizer = result.ReceivedFertilizer.Value;
        if (isWon && plan.GoesOnEndlessly) isOver = PlayEndless(player, game);
        string? fault = isOver ? game.Errors.FirstOrDefault() : $"The run is stuck on floor {GameCore.CurrentFloor}.";
        return new(plan, isWon, floor, seconds, fertilizer, fights, fault) { EndlessSeconds = result.EndlessTime };
    }

    /// <summary>Goes on after the victory until the player dies or has played for very long. Returns false if the run got stuck.</summary>
    static bool PlayEndless(HonestPlayer player, ScriptedRun game)
    {
        for (float seconds = 0; seconds < LongestRun; seconds += Frame)
        {
            game.World.Step(Frame);
            if (GameCore.GameplaySceneManager == null) continue;
            if (!ScriptedRun.IsOver) player.Act();
            else if (ScriptedRun.Record.IsEndless) return true;
            else game.Player.Press("enter");    // through the pages to the result, which offers the endless mode first
        }
        return HonestPlayer.IsFighting;    // A few never die.
    }

    void Watch()
    {
        if (boss is { isDie: true }) fights[^1].IsBossKilled = true;
        if (!HonestPlayer.IsFighting || GameCore.Player is not { } player)
        {
            boss = null;
            return;
        }

        if (fights.Count == 0 || fights[^1].Floor != GameCore.CurrentFloor)
        {
            fights.Add(new(GameCore.CurrentFloor, GameCore.CurrentGameController!.MapType)
            {
                Augments = GameCore.AbilityManager.ActiveAugment.Count,
                Level = GameCore.PlayerData.CurrentLevel,
            });
            lastHp = player.CurrentHp;
        }

        var fight = fights[^1];
        fight.HpLost += MathF.Max(0, lastHp - player.CurrentHp) / player.GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        lastHp = player.CurrentHp;
        if (fight.Kind is not (MapType.MiniBoss or MapType.Boss) || fight.IsBossKilled) return;

        boss ??= GameCore.CurrentEnemySpawner!.GetEnemyCharacterObjectsActive().OfType<BossCharacter>().FirstOrDefault();
        if (boss == null) return;
        fight.Boss = boss.CharacterName;
        fight.BossSeconds += World.Current.Time.Delta;
    }
}
