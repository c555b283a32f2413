using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

public sealed class UpdatePlayerNameData
{
    public string? version;
    public string? playerUid;
    public string? newName;
    public string? nationalFlag;
}

/// <summary>Tells the server a new name and flag, and keeps the name for the next start until the server has confirmed it.</summary>
public sealed class PlayerNameUpdater : MonoSingleton<PlayerNameUpdater>
{
    public const string ENDPOINT = "updatePlayerNameFunction";
    public const string PendingNameKey = "RANKED_FAIL_CHANGENAME_KEY";

    static GameData Save => GameCore.SaveLoadSystem.GetCurrentGameData();

    /// <summary>Call it once the save is loaded. The name of another account waits until that account plays again.</summary>
    public void ReSendingName()
    {
        string name = World.Preferences.GetString(PendingNameKey);
        if (name == Save.PlayerName) SendPlayerName(name, Save.NationalFlag ?? "");
    }

    public void SendPlayerName(string newName, string? nationalFlag)
    {
        var preferences = World.Preferences;
        preferences.Set(PendingNameKey, newName);
        preferences.Flush();
        UpdatePlayerName(Save.PlayerUid, newName, nationalFlag, isConfirmed =>
        {
            // A newer name may be waiting by now.
            if (!isConfirmed || preferences.GetString(PendingNameKey) != newName) return;
            preferences.Delete(PendingNameKey);
            preferences.Flush();
        });
    }

    public void UpdatePlayerName(string? playerUid, string? newName, string? nationalFlag, Action<bool>? onComplete)
    {
        if (!APIController.CanWrite)
        {
            onComplete?.Invoke(false);
            return;
        }

        if (string.IsNullOrEmpty(playerUid) || string.IsNullOrEmpty(newName))
        {
            Log.Error("[PlayerNameUpdater] playerUid or newName is empty. Cannot update name.");
            onComplete?.Invoke(false);
            return;
        }

        var request = new UpdatePlayerNameData
        {
            version = GameData.ProgramVersion,
            playerUid = playerUid,
            newName = newName,
            nationalFlag = nationalFlag,
        };
        Log.Info($"[PlayerNameUpdater] Requesting name update to '{newName}' for UID: {APIController.ShortenPlayerUid(playerUid)}");
        try
        {
            APIController.Instance.SendRequest(ENDPOINT, "POST", request, reply => HandleReply(reply, onComplete));
        }
        catch (Exception e)
        {
            Log.Error($"[PlayerNameUpdater] Exception while updating player name: {e.Message}");
            onComplete?.Invoke(false);
        }
    }

    static void HandleReply(string? reply, Action<bool>? onComplete)
    {
        if (string.IsNullOrEmpty(reply)) Log.Error("[PlayerNameUpdater] Failed to update player name on the server.");
        else Log.Info($"[PlayerNameUpdater] Successfully updated player name: {APIController.Shorten(reply)}");
        onComplete?.Invoke(!string.IsNullOrEmpty(reply));
    }
}
