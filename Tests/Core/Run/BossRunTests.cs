using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>The last chamber of a run, from its loading to the victory.</summary>
public sealed class BossRunTests : IDisposable
{
    readonly string folder = Path.Combine(Path.GetTempPath(), $"kelvara-test-{Guid.NewGuid():N}");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("spider", "Spicy Spider")]
    [InlineData("spirit", "Chili Spirit")]
    [InlineData("surtr", "Surtr")]
    public void Who_beats_the_last_boss_wins_the_run(string room, string name)
    {
        Action<Scene> build = room switch { "spider" => BossRoomScene.BuildSpider, "spirit" => BossRoomScene.BuildSpirit, _ => BossRoomScene.BuildSurtr };
        using var run = new ScriptedRun(seed: 3, folder, "BossRoom", build);
        var told = new List<string>();
        bool isWon = false;
        BossCharacter? boss = null;
        Action<IChamberController.ChamberEndData> end = data => isWon = data is { IsFailed: false, EndWhenBossDefeated: true };
        Action play = () => told.Add("comic"), stop = () => told.Add("end of the comic"), start = () => told.Add("fight");
        ActionManager.OnEndChamberWithData += end;
        ActionManager.OnComicPlay += play;
        ActionManager.OnComicStop += stop;
        ActionManager.OnStartChamber += start;

        Assert.True(run.PlayUntil(() => (boss = run.World.Find<BossCharacter>()) is { Object.ActiveInHierarchy: true }, seconds: 60));
        Assert.Equal(room == "surtr" ? ["comic", "end of the comic", "fight"] : ["fight"], told);
        Assert.Equal(name, boss!.CharacterName);
        run.AfterFrame = () =>
        {
            if (boss is { isDie: false }) boss.TakeDamage(new DamageInfo(ScriptedRun.Core.Player, boss.GetFinalStatValue(CharacterStatType.MAX_HP) / 1500, isIgnoreArmor: true));
        };
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, seconds: 150));
        Assert.True(isWon);
        Assert.True(ScriptedRun.Core.Player!.PlayerDieVolume!.volume is { Saturation: >= 1, Exposure: >= 1 }, "a victory keeps its colour and light");
        Assert.True(run.PlayUntil(() => UICanvasManager.Instance.GetUI<UIGameProgress>(UIKey.GameProgress) is { IsShowing: true } || UICanvasManager.Instance.GetUI<UIGameResult>(UIKey.GameResult) is { IsShowing: true }, seconds: 10));
        ActionManager.OnEndChamberWithData -= end;
        Assert.Empty(run.Errors);
    }
}
