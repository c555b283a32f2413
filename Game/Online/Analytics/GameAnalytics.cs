namespace Kelvara.Online;

public enum ProgressionStatus { Start, Complete, Fail }

/// <summary>The game-analytics service: design and progression events in analytics/game.jsonl.
/// It drops events until <see cref="AnalyticsInitializer"/> has started it. It does not ask for consent; <see cref="AnalyticsWrapper"/> does.</summary>
public sealed class GameAnalytics
{
    AnalyticsFile? file;

    public static GameAnalytics Current => World.Current.Single<GameAnalytics>();

    public string UserId { get; set; } = "";

    public void Start(World world) => file = new(Path.Combine(world.Machine.UserFolder, "analytics", "game.jsonl"), world.Time);

    public void SendDesignEvent(string id, IReadOnlyDictionary<string, object>? fields = null) => file?.Write(id, fields, UserId);

    public void SendProgressionEvent(ProgressionStatus status, string progression, int? score = null)
    {
        var fields = new Dictionary<string, object> { ["status"] = status.ToString().ToLowerInvariant(), ["name"] = progression };
        if (score is { } value) fields["score"] = value;
        file?.Write("progression", fields, UserId);
    }
}
