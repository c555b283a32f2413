using Kelvara.Combat;

namespace Kelvara.Core;

/// <summary>Controls one chamber from setup to its end report. The run scene calls it for each phase.</summary>
public interface IChamberController
{
    delegate void EndChamberAction(ChamberEndData data);

    /// <summary>The end report of a chamber.</summary>
    record struct ChamberEndData
    {
        public bool CanGoNextSequence { get; set; }    // Whether the run map is shown next.
        public bool IsFailed { get; set; }    // The player died without a revival or gave up.
        public bool IsDeathByTrap { get; set; }
        public bool EndWhenBossDefeated { get; set; }    // Set when the boss of the final floor was killed.
        public bool ShowBlackFadeBeforeResult { get; set; }
        public BaseCharacter? BossCharacter { get; set; }    // The boss whose death ended the chamber.
    }

    bool IsInGameplay { get; }
    MapType MapType { get; }
    SceneObject PlayerSpawnPoint { get; }
    event EndChamberAction OnEndChamber;

    /// <summary>Sets up the chamber. The loading callback receives the progress from 0 to 1 and a short description.</summary>
    IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading);
    void StartPreState();
    void StartMainState();
    void StartPostState();
}
