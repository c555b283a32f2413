namespace Kelvara.Enemies;

/// <summary>The numbers of the spider's four attacks. Effects are named as in Content/effects.</summary>
public sealed record SpicySpiderConfigSO : EnemyCharacterConfigSO
{
    // The dash that grabs.
    public float Move2ChargeDuration { get; init; } = 1.75f;
    public float Move2AttackDuration { get; init; } = 1.25f;
    public float Move2AttackFailedDuration { get; init; } = 1.5f;
    public float Move2AttackSuccessDuration { get; init; } = 2;

    // The webs.
    [Between(1, 20)] public int WebCount { get; init; } = 3;
    [Between(1, 20)] public int WebCountPerShoot { get; init; } = 3;
    public string WebIndicatorPrefab { get; init; } = "web_mark";
    public float WebSize { get; init; } = 2;
    public float Move3SlowDownDuration { get; init; } = 2;
    public float Move3AttackDuration { get; init; } = 2.5f;

    // The stomping run.
    public float Move4ChargeDuration { get; init; } = 2;
    /// <summary>The bonus movement speed during the run, as a fraction: 0.5 means 50 % faster.</summary>
    public float Move4TempSpeedFactor { get; init; } = 0.5f;
    public float Move4AttackDuration { get; init; } = 6;
    /// <summary>Seconds between two stomps.</summary>
    [Between(0.05f, 10)] public float Move4TempAttackSpeed { get; init; } = 0.5f;
    public float Move4OverloadDuration { get; init; } = 1.467f;

    public string NormalAttackVFX { get; init; } = "spider_bite";
    public string GroundSmashVFX { get; init; } = "spider_smash";
}
