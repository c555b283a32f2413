using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;

namespace Kelvara.Server;

/// <summary>What each endpoint does. The POSTs have passed <see cref="SignedRequests"/> when they get here.</summary>
sealed class WebApi(Database database, Leaderboards leaderboards, DataFolder folder, ILogger log)
{
    public IResult GetLeaderboard(string? version, string? playerUid)
    {
        if (!Fields.IsVersion(version)) return Reply.BadField("version");
        return Reply.Success(leaderboards.Read(Utc.MonthOf(Utc.Now), version!, playerUid));
    }

    public IResult AddRanking(RunReport run)
    {
        // A run that began before midnight on the last day still counts for its own month.
        string thisMonth = Utc.MonthOf(Utc.Now);
        string month = string.IsNullOrEmpty(run.MonthId) ? thisMonth : run.MonthId;
        string? badField = Fields.FirstBad(
            ("monthId", month == thisMonth || month == Utc.MonthOf(Utc.Now.AddDays(-1))),
            ("playerName", Fields.IsName(run.PlayerName)),
            ("difficulty", run.Difficulty == "Ranking"));
        if (badField != null) return Reply.BadField(badField);

        database.AddRun(run, month, Serialize(run));
        return Reply.Success();
    }

    public IResult AddSummary(RunReport run) => AddSession("summary", run);

    public IResult AddBug(RunReport run) => AddSession("bug", run);

    public IResult UpdatePlayerName(RenameRequest request)
    {
        database.Rename(request.PlayerUid!, request.NewName!, request.NationalFlag);
        return Reply.Success();
    }

    /// <summary>A refusal is an answer and not a fault of the request, so it has the status 200 and the game gets its message.</summary>
    public IResult RedeemCode(RedeemRequest request) => WithFile(() =>
    {
        string code = request.Code!.ToUpperInvariant();
        int amount = folder.ReadCodes().FirstOrDefault(entry => entry.Key.ToUpperInvariant() == code).Value;
        if (amount < 1) return Reply.Error(StatusCodes.Status200OK, "This code does not exist.");
        if (!database.TryRedeem(code, request.PlayerUid!, request.Attempt)) return Reply.Error(StatusCodes.Status200OK, "This code was already redeemed.");
        return Reply.Success(new { rewardType = "Fertilizer", amount });
    });

    public IResult GetConfig() => WithFile(() => Results.Json(folder.ReadConfig()));

    IResult AddSession(string kind, RunReport run)
    {
        database.AddSession(kind, Serialize(run));
        return Reply.Success();
    }

    /// <summary>A file that the operator broke costs one log line for each request that needs it.</summary>
    IResult WithFile(Func<IResult> answer)
    {
        try
        {
            return answer();
        }
        catch (InvalidDataException e)
        {
            log.LogError("{Problem}", e.Message);
            return Reply.Error(StatusCodes.Status500InternalServerError, "The server cannot read one of its files.");
        }
    }

    /// <summary>Only known fields are stored, and none of those that the server fills in itself.</summary>
    static string Serialize(RunReport run) => JsonSerializer.Serialize(run with { Id = null, Rank = 0, CreatedAt = null }, JsonSerializerOptions.Web);
}
