namespace Kelvara.Server;

/// <summary>The body of a POST.</summary>
interface IRequest
{
    /// <summary>The name of the first field that is missing or out of bounds, or null.</summary>
    string? FindBadField();
}

/// <summary>A ranked run, a casual run or a bug session as the game reports it; also a row of the leaderboard.</summary>
sealed record RunReport : IRequest
{
    public string? Id { get; init; }
    public string? Version { get; init; }
    public string? MatchId { get; init; }
    public string? MonthId { get; init; }
    public int Rank { get; init; }
    public string? PlayerUid { get; init; }
    public string? PlayerName { get; init; }
    public string? NationalFlag { get; init; }
    public string? Platform { get; init; }
    public string? Difficulty { get; init; }
    public string? Status { get; init; }
    public int Floor { get; init; }
    public string? Character { get; init; }
    public string? Weapon { get; init; }
    public string?[]? Augments { get; init; }
    public string? GodTrail { get; init; }
    public string?[]? FateFlavors { get; init; }
    public Item?[]? Items { get; init; }
    public float TotalGold { get; init; }
    public float TotalGoldUse { get; init; }
    public int EnemiesKill { get; init; }
    public float DamageResult { get; init; }
    public float DamageReceived { get; init; }
    public string?[]? ProphetChoice { get; init; }
    public Chamber?[]? Chambers { get; init; }
    public int Revival { get; init; }
    /// <summary>Seconds; -1 in a bug session.</summary>
    public int Time { get; init; }
    public float EndlessTime { get; init; }
    public string? CreatedAt { get; init; }

    public string? FindBadField() => Fields.FirstBad(
        ("version", Fields.IsVersion(Version)),
        ("matchId", Fields.IsId(MatchId)),
        ("playerUid", Fields.IsPlayerUid(PlayerUid)),
        ("playerName", PlayerName is { Length: <= 100 }),
        ("nationalFlag", Fields.IsFlagOrEmpty(NationalFlag)),
        ("platform", Fields.IsId(Platform)),
        ("difficulty", Fields.IsId(Difficulty)),
        ("status", Status is "Alive" or "Dead"),
        ("floor", Floor >= 0),
        ("character", Fields.IsId(Character)),
        ("weapon", Fields.IsId(Weapon)),
        ("augments", Fields.AreIds(Augments)),
        ("godTrail", Fields.IsId(GodTrail)),
        ("fateFlavors", Fields.AreIds(FateFlavors)),
        ("items", Fields.AreIds(Items?.Select(item => item?.Id))),
        ("totalGold", Fields.IsScore(TotalGold)),
        ("totalGoldUse", Fields.IsScore(TotalGoldUse)),
        ("enemiesKill", EnemiesKill >= 0),
        ("damageResult", Fields.IsScore(DamageResult)),
        ("damageReceived", Fields.IsScore(DamageReceived)),
        ("prophetChoice", Fields.AreIds(ProphetChoice)),
        ("chambers", Fields.AreIds(Chambers?.Select(chamber => chamber?.ChamberType))),
        ("revival", Revival >= 0),
        ("time", Time >= -1),
        ("endlessTime", Fields.IsScore(EndlessTime)));

    public sealed record Item(string? Id, int Amount);

    public sealed record Chamber(int Floor, string? ChamberType);
}

sealed record RenameRequest(string? Version, string? PlayerUid, string? NewName, string? NationalFlag) : IRequest
{
    public string? FindBadField() => Fields.FirstBad(
        ("version", Fields.IsVersion(Version)),
        ("playerUid", Fields.IsPlayerUid(PlayerUid)),
        ("newName", Fields.IsName(NewName)),
        ("nationalFlag", Fields.IsFlagOrEmpty(NationalFlag)));
}

sealed record RedeemRequest(string? PlayerUid, string? Code, string? Attempt) : IRequest
{
    public string? FindBadField() => Fields.FirstBad(
        ("playerUid", Fields.IsPlayerUid(PlayerUid)),
        ("code", Code is { Length: >= 1 and <= 100 }),
        ("attempt", Attempt == null || Fields.IsId(Attempt)));
}
