using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Kelvara.Server;

/// <summary>Puts the server together. Every address that it answers is listed here.</summary>
public static class GameServer
{
    /// <summary>Takes <c>--data FOLDER</c> and ASP.NET's own options, such as <c>--urls</c>. Returns once it is listening.</summary>
    public static async Task<WebApplication> Start(params string[] args)
    {
        var builder = WebApplication.CreateSlimBuilder(args);
        var folder = new DataFolder(builder.Configuration["data"] ?? throw new ArgumentException("The option --data is missing."));
        var keys = folder.ReadKeys() ?? ServerKeys.CreateRandom();

        // Request lines hold player ids, which are as good as passwords.
        builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Limits.MaxRequestBodySize = SignedRequests.MaxBodyBytes);
        builder.Services.AddSingleton(_ => new Database(folder.DatabasePath));
        var app = builder.Build();

        var database = app.Services.GetRequiredService<Database>();
        var api = new WebApi(database, new Leaderboards(database), folder, app.Logger);
        var signed = new SignedRequests(keys.RequestSigningKey);
        var presence = new PresenceSocket(keys.PresenceKey, app.Lifetime.ApplicationStopping);

        app.UseWebSockets();
        app.MapGet("/getLeaderboardFunction", api.GetLeaderboard);
        app.MapPost("/addRankingFunction", signed.Accept<RunReport>(api.AddRanking));
        app.MapPost("/addSummaryFunction", signed.Accept<RunReport>(api.AddSummary));
        app.MapPost("/addBugFunction", signed.Accept<RunReport>(api.AddBug));
        app.MapPost("/updatePlayerNameFunction", signed.Accept<RenameRequest>(api.UpdatePlayerName));
        app.MapPost("/redeemCodeFunction", signed.Accept<RedeemRequest>(api.RedeemCode));
        app.MapGet("/config", api.GetConfig);
        app.Map("/socket.io", presence.Serve);

        // ORDER: the port is known only once the server listens.
        await app.StartAsync();
        folder.CreateMissingFiles(new Uri(app.Urls.First()), keys);
        return app;
    }
}
