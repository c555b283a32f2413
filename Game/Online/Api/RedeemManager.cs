using System.Text.Json;
using Kelvara.Core;

namespace Kelvara.Online;

public sealed class RedeemRequest
{
    public string? playerUid;
    public string? code;
    /// <summary>Stays the same until the code is paid, so that the server can tell a repeated request from a second use of the code.</summary>
    public string? attempt;
}

public sealed class RedeemResponse
{
    public string? status;
    public string? message;
    public string? timestamp;
    public RedeemData? data;
}

public sealed class RedeemData
{
    public string? rewardType;
    public int amount;
}

/// <summary>Sends a gift code to the server and credits what it grants.</summary>
public sealed class RedeemManager : MonoSingleton<RedeemManager>
{
    public const string ENDPOINT = "redeemCodeFunction";

    const string AttemptKey = "GIFT_CODE_ATTEMPT_";    // Followed by the code and the player's id.

    static string PlayerUid => GameCore.SaveLoadSystem.GetCurrentGameData().PlayerUid;

    /// <summary>Redeems a code and calls exactly one of the two callbacks.</summary>
    public void Redeem(string? code, Action<RedeemData>? onSuccess, Action<string>? onFailure)
    {
        if (string.IsNullOrWhiteSpace(code))
        {
            onFailure?.Invoke("Please enter a code.");
            return;
        }

        code = code.Trim();
        string playerUid = PlayerUid;
        string sharedKey = AttemptKey + code.ToUpperInvariant(), attemptKey = $"{sharedKey}_{playerUid}";
        string attempt = World.Preferences.GetString(attemptKey, otherwise: World.Preferences.GetString(sharedKey, otherwise: Guid.NewGuid().ToString()));
        World.Preferences.Set(attemptKey, attempt);
        World.Preferences.Delete(sharedKey);    // Older versions stored it without the player's id.
        World.Preferences.Flush();

        var request = new RedeemRequest { playerUid = playerUid, code = code, attempt = attempt };
        APIController.Instance.SendRequest(ENDPOINT, "POST", request, reply => HandleReply(reply, Pay, onFailure));

        void Pay(RedeemData reward)
        {
            if (PlayerUid != playerUid)
            {
                onFailure?.Invoke("The account has changed.");    // The first one is paid when it enters the code again.
                return;
            }

            // The server accepts every request of an attempt. Only the first answer pays.
            if (World.Preferences.GetString(attemptKey) == attempt)
            {
                World.Preferences.Delete(attemptKey);
                ApplyReward(reward);
                World.Preferences.Flush();
            }

            onSuccess?.Invoke(reward);
        }
    }

    static void HandleReply(string? reply, Action<RedeemData> onSuccess, Action<string>? onFailure)
    {
        if (string.IsNullOrEmpty(reply))
        {
            onFailure?.Invoke("Connection error. Please try again.");
            return;
        }

        RedeemResponse? response;
        try
        {
            response = OnlineJson.Read<RedeemResponse>(reply);
        }
        catch (JsonException e)
        {
            Log.Error($"[Redeem] parse error: {e.Message}");
            onFailure?.Invoke("Unexpected error.");
            return;
        }

        if (response is not { status: "success", data: { } reward })
        {
            onFailure?.Invoke(response?.message ?? "Redeem failed.");
            return;
        }

        onSuccess(reward);
    }

    public void ApplyReward(RedeemData reward)
    {
        if (reward.rewardType != "Fertilizer")
        {
            Log.Warning($"[Redeem] Unknown rewardType: {APIController.Shorten(reward.rewardType ?? "")}");
            return;
        }

        if (reward.amount < 1)
        {
            Log.Warning($"[Redeem] An amount of {reward.amount} is not credited.");
            return;
        }

        GameCore.CurrencyData.AddFertilizer(new(reward.amount));
        GameCore.AllTimeProgressionData.TotalFertilizerReceived += new Items.Fertilizer(reward.amount);
        GameCore.SaveLoadSystem.SaveGame(false);
    }
}
