namespace Kelvara.Items;

/// <summary>Unlocks characters, weapons, gods and difficulties.</summary>
public static class Unlocks
{
    /// <summary>If the condition is met, pays the price, records the id and saves.
    /// Returns true if the content is unlocked now or was before.</summary>
    public static bool TryToUnlock(string id, BaseUnlockCondition? condition, HashSet<string> unlockedIds)
    {
        if (unlockedIds.Contains(id)) return true;
        if (condition?.IsCanUnlock() == false) return false;
        condition?.Unlock();
        unlockedIds.Add(id);
        GameCore.SaveLoadSystem.SaveGame(false);
        return true;
    }
}
