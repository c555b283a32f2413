namespace Kelvara.Online;

/// <summary>The ids of this product at the store's online services. The local profile needs none of them.</summary>
public sealed record PcStoreServiceConfigSO : GameServiceConfigSO
{
    const string SecretVariable = "KELVARA_STORE_CLIENT_SECRET";

    public string ProductId { get; init; } = "";
    public string SandboxId { get; init; } = "";
    public string DeploymentId { get; init; } = "";
    public string ClientId { get; init; } = "";

    /// <summary>Comes from the environment, so that it is never part of the game's files. It is static to stay out of the record's printed form.</summary>
    public static string ClientSecret => Environment.GetEnvironmentVariable(SecretVariable) ?? "";
}
