namespace Kelvara.Online;

/// <summary>The four categories of the leaderboard.</summary>
public enum RankType { EndlessTime = 0, Kill = 1, TakeDamage = 2, Coin = 3 }

/// <summary>One ranked run: as a report, as the stored pending run and as a row of the leaderboard. Field names are the JSON keys.</summary>
public sealed class RankingData
{
    /// <summary>The server has accepted this report.</summary>
    public bool isSent;
    public string? id;
    public string? version;
    public string? matchId;
    public string? monthId;
    public int rank;
    public string? playerUid;
    public string? playerName;
    public string? nationalFlag;
    public string? platform;
    public string? difficulty;
    public string? status;
    public int floor;
    public string? character;
    public string? weapon;
    public List<string>? augments;
    public string? godTrail;
    public List<string>? fateFlavors;
    public List<ItemData>? items;
    public float totalGold;
    public float totalGoldUse;
    public int enemiesKill;
    public float damageResult;
    public float damageReceived;
    public List<string>? prophetChoice;
    public List<ChamberData>? chambers;
    public int revival;
    public int time;
    public float endlessTime;
    public string? createdAt;

    public static RankingData From(GameSessionData run, string? monthId, string? nationalFlag) => new()
    {
        version = run.version,
        matchId = run.matchId,
        monthId = monthId,
        playerUid = run.playerUid,
        playerName = run.playerName,
        nationalFlag = nationalFlag,
        platform = run.platform,
        difficulty = run.difficulty,
        status = run.status,
        floor = run.floor,
        character = run.character,
        weapon = run.weapon,
        augments = run.augments,
        godTrail = run.godTrail,
        fateFlavors = run.fateFlavors,
        items = run.items,
        totalGold = run.totalGold,
        totalGoldUse = run.totalGoldUse,
        enemiesKill = run.enemiesKill,
        damageResult = run.damageResult,
        damageReceived = run.damageReceived,
        prophetChoice = run.prophetChoice,
        chambers = run.chambers,
        revival = run.revival,
        time = run.time,
        endlessTime = run.endlessTime,
    };

    public float Score(RankType category) => category switch
    {
        RankType.EndlessTime => endlessTime,
        RankType.Kill => enemiesKill,
        RankType.TakeDamage => damageReceived,
        _ => totalGold,
    };

    /// <summary>Returns a shallow copy, which shares the lists.</summary>
    public RankingData Clone() => (RankingData)MemberwiseClone();

    public override string ToString() =>
        $"ID: {id}, Rank: {rank}, Name: {playerName}, Floor: {floor}\nCharacter: {character}, Weapon: {weapon}, God:{godTrail}";
}
