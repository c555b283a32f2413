using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Damages each field of a real save in turn, starts the game with it and continues the run.</summary>
static class DamagedSaveReport
{
    public const string Continued = "continued", Missing = "missing";
    const int EntriesPerList = 2;    // the others are like the first ones
    const float LongestChamber = 200;

    static readonly string[] notices = ["general.msg_saveSetAside", "general.msg_saveRunDropped", "general.msg_runBroken"];

    /// <summary>True when the run always either went on or was refused with a message.</summary>
    public static bool Run()
    {
        GameDataCenter.Load();
        var outcomes = new List<string>();
        foreach (bool isOnMap in (bool[])[true, false])
        {
            string save = MakeSave(isOnMap);
            foreach (var (path, value) in Fields(JsonNode.Parse(save), ""))
            {
                foreach (string damage in DamagesFor(value))
                {
                    string outcome = Play(Damage(save, path, damage));
                    bool isSound = outcome == Continued || notices.Contains(outcome);
                    if (!isSound) Terminal.Print($"{path} = {damage}: {outcome}");
                    outcomes.Add(isSound ? outcome : "faults");
                }
            }
        }

        foreach (var (outcome, count) in outcomes.CountBy(outcome => outcome)) Terminal.Print($"{count} {outcome}");
        return !outcomes.Contains("faults");
    }

    /// <summary>The save of a run on its third floor, with locked cards, as plain JSON.</summary>
    public static string MakeSave(bool isOnMap)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-save-").FullName;
        using var run = ScriptedRun.New(folder, seed: 5, new(Blessing: 5000));
        run.Player.LocksCards = true;
        run.PlayUntil(
            () => CoreGameManager.hasInstance && GameCore.RunProgressionData is { CurrentFloor: 3 } record && record.IsCompletedChamber == isOnMap,
            seconds: 600);

        var data = GameCore.SaveLoadSystem.GetCurrentGameData();
        data.GeneralData.IsDefaultLanguageSelected = true;
        data.GeneralData.IsConsentFormSubmitted = true;
        data.UpgradedPermaStatData.StatList.Add(new("PMS001", currentLevel: 1));
        data.AllTimeProgressionData.UpdateDataOnEndRun(new("DFC000", GameCore.PlayerData.ResultGameData.SelectCharacterData, isWin: true, 0, 0, 0));
        Directory.Delete(folder, recursive: true);
        return new Persistence.JsonSerializer().Serialize(data);
    }

    /// <summary>Replaces the field at a path such as "/CurrencyData/fertilizer" by a JSON value, or removes it.</summary>
    public static string Damage(string save, string path, string damage)
    {
        var document = JsonNode.Parse(save)!;
        string[] names = path.Split('/', StringSplitOptions.RemoveEmptyEntries);
        var parent = names[..^1].Aggregate(document, (node, name) => node is JsonArray ? node[int.Parse(name)]! : node[name]!);
        if (parent is JsonArray list)
        {
            if (damage == Missing) list.RemoveAt(int.Parse(names[^1]));
            else list[int.Parse(names[^1])] = JsonNode.Parse(damage);
        }
        else if (damage == Missing)
        {
            parent.AsObject().Remove(names[^1]);
        }
        else
        {
            parent[names[^1]] = JsonNode.Parse(damage);
        }

        return document.ToJsonString();
    }

    /// <summary>Returns <see cref="Continued"/> when a whole further chamber was played, the id of the message that the player saw, or the fault.</summary>
    public static string Play(string save)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-save-").FullName;
        SafeFile.Write(Path.Combine(folder, "saves", "PlayerSave.json"), save);

        using var run = ScriptedRun.Start(folder, seed: 1);
        run.Player.FightSeconds = 1;
        bool hasEndedChamber = false;
        ActionManager.OnEndChamberWithData += _ => hasEndedChamber = true;
        run.AfterFrame = () =>
        {
            if (ScriptedRun.IsInMainMenu && GameCore.RunProgressionData is { IsCompleted: false }) run.Player.Press("enter");
        };
        run.PlayUntil(() => ShownNotice() != null || (hasEndedChamber && (ScriptedRun.IsOver || SceneLoader.Instance.IsLoading)), LongestChamber);

        Directory.Delete(folder, recursive: true);
        if (run.Errors.FirstOrDefault(error => error.Contains("   at ", StringComparison.Ordinal)) is { } exception) return exception;
        return ShownNotice() ?? (hasEndedChamber ? Continued : $"stuck in {run.World.Scenes.Active.Name}");
    }

    static string? ShownNotice()
    {
        if (!UICanvasManager.hasInstance) return null;

        var shown = UICanvasManager.Instance.UIPopupMessage.Object.GetInChildren<Text>(includeInactive: false);
        return notices.FirstOrDefault(id => shown.Any(text => text.Value == LocalizeManager.Get(id)));
    }

    static IEnumerable<(string Path, JsonNode? Value)> Fields(JsonNode? node, string path)
    {
        var children = node switch
        {
            JsonObject table when path.EndsWith("Stats", StringComparison.Ordinal) => table.Select(field => (field.Key, field.Value)).Take(EntriesPerList),
            JsonObject record => record.Select(field => (field.Key, field.Value)),
            JsonArray list => list.Select((entry, index) => (Key: $"{index}", Value: entry)).TakeLast(EntriesPerList),
            _ => [],
        };
        return children.SelectMany(child => Fields(child.Value, $"{path}/{child.Key}").Prepend(($"{path}/{child.Key}", child.Value)));
    }

    static string[] DamagesFor(JsonNode? value) => value?.GetValueKind() switch
    {
        JsonValueKind.Number when value.ToJsonString().Contains('.') => [Missing, "null", "-1e30", "1e30", "\"NaN\""],
        JsonValueKind.Number => [Missing, "null", "-1", "7", "2147483647"],
        JsonValueKind.String => [Missing, "null", "\"../?\""],
        _ => [Missing, "null", "7"],
    };
}
