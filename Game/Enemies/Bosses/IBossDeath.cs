namespace Kelvara.Enemies;

/// <summary>A boss whose death is shown in a scene at the end of the chamber.</summary>
public interface IBossDeath
{
    bool IsFinalBoss { get; }

    /// <summary>The text id of its name, for the banner.</summary>
    string NameId { get; }

    /// <summary>Plays a death effect. The final boss plays indices 0 to 2 in turn; the other bosses play only index 2.</summary>
    void PlayDieVFX(int index);

    void HideBody();
}
