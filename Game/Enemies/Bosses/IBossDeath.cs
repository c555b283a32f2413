namespace Kelvara.Enemies;

/// <summary>A boss whose end is shown: the chamber closes on it before the run does.</summary>
public interface IBossDeath
{
    bool IsFinalBoss { get; }

    /// <summary>The text id of its name, for the banner.</summary>
    string NameId { get; }

    /// <summary>The final boss dies in three effects, 0 to 2; the others play 2 alone.</summary>
    void PlayDieVFX(int index);

    void HideBody();
}
