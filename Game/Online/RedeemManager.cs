using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Redeems gift codes. No server is configured: no code is ever accepted.</summary>
public class RedeemManager : MonoSingleton<RedeemManager>
{
    /// <summary>Calls exactly one of the two.</summary>
    public virtual void Redeem(string code, Action? onSuccess, Action<string>? onFailure) =>
        onFailure?.Invoke(string.IsNullOrWhiteSpace(code) ? "Please enter a code." : "Connection error. Please try again.");
}
