namespace Kelvara.Items;

/// <summary>The one way in which characters, weapons, gods and difficulties are unlocked.</summary>
public static class Unlocks
{
    /// <summary>Pays the price and records the id in one save. What is unlocked stays so, also when the price is no longer at hand.</summary>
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
