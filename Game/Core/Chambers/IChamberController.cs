using Kelvara.Combat;

namespace Kelvara.Core;

/// <summary>What the run scene drives: one chamber from its set-up to its end report.</summary>
public interface IChamberController
{
    delegate void EndChamberAction(ChamberEndData data);

    /// <summary>The end report of a chamber.</summary>
    record struct ChamberEndData
    {
        public bool CanGoNextSequence { get; set; }            // the run map comes next
        public bool IsFailed { get; set; }                     // no revival left, or given up
        public bool IsDeathByTrap { get; set; }
        public bool EndWhenBossDefeated { get; set; }          // on the final floor
        public bool ShowBlackFadeBeforeResult { get; set; }
        public BaseCharacter? BossCharacter { get; set; }      // whose death ended the chamber
    }

    bool IsInGameplay { get; }
    MapType MapType { get; }
    SceneObject PlayerSpawnPoint { get; }
    event EndChamberAction OnEndChamber;

    /// <summary>Progress comes as a share from 0 to 1 with a short text.</summary>
    IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading);
    void StartPreState();
    void StartMainState();
    void StartPostState();
}
