using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.DebugTools;

/// <summary>Gives a tester fertilizer: start, tap once for each 100, and finish within five seconds. It removes itself outside development builds.</summary>
public sealed class CheatFertilizer : Component
{
    const float WindowSeconds = 5;
    const int FertilizerPerTap = 100;

    bool isCanCheat;
    int timesCount;
    Routine? resetCheatRoutine;

    /// <summary>Builds the row of three buttons. They share the component's object, so they are removed with it.</summary>
    public static Element BuildControls()
    {
        var cheat = new CheatFertilizer();
        var row = Row(4,
            new DebugButton("Start cheat", cheat.StartCheat).Width(150),
            new DebugButton($"+{FertilizerPerTap}", cheat.AddWantedFertilizerCount).Width(90),
            new DebugButton("Finish", cheat.FinishCheat).Width(110));
        row.Object.Add(cheat);
        return row;
    }

    protected override void OnCreate()
    {
        if (!World.Machine.IsDevelopmentBuild) Object.Destroy();
    }

    /// <summary>Closing the page ends the routine that would close the counting window.</summary>
    protected override void OnDisable() => isCanCheat = false;

    public void StartCheat()
    {
        isCanCheat = true;
        timesCount = 0;
        resetCheatRoutine?.Stop();
        resetCheatRoutine = After(WindowSeconds, () => isCanCheat = false);
    }

    public void AddWantedFertilizerCount()
    {
        if (isCanCheat) timesCount++;
    }

    public void FinishCheat()
    {
        if (isCanCheat && CoreGameManager.hasInstance) Credit(new(timesCount * FertilizerPerTap));
        isCanCheat = false;
    }

    static void Credit(Fertilizer amount)
    {
        var core = CoreGameManager.Instance;
        core.CurrencyData.AddFertilizer(amount);
        core.AllTimeProgressionData.TotalFertilizerReceived += amount;
        core.SaveLoadSystem.SaveGame(false);
    }
}
