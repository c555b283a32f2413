using System.Diagnostics;
using System.Text;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Server;

namespace Kelvara.DevTools;

/// <summary>Times leaderboard fetches over HTTP from a server with a million runs in the month, while new runs keep arriving.</summary>
static class ServerBenchmark
{
    const int Runs = 1_000_000, Players = 50_000, Fetches = 1000, FetchesPerNewRun = 10;

    public static async Task Run()
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-server-").FullName;
        try
        {
            Fill(Path.Combine(folder, "kelvara.db"));
            await using var server = await GameServer.Start("--urls", "http://127.0.0.1:0", "--data", folder);
            await Measure(ServiceSettings.Load(folder));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static async Task Measure(ServiceSettings settings)
    {
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        var milliseconds = new List<double>();
        string reply = "";
        for (int i = 0; i < Fetches; i++)
        {
            string uid = $"{i * 37 % Players:D36}";
            if (i % FetchesPerNewRun == 0) await Post(client, settings, Report(uid));
            long start = Stopwatch.GetTimestamp();
            reply = await client.GetStringAsync($"{settings.ApiUrl}/getLeaderboardFunction?version={GameData.ProgramVersion}&playerUid={uid}");
            milliseconds.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        double first = milliseconds[0];
        milliseconds.Sort();
        Terminal.Print($"{LeaderboardResponse.Parse(reply).data!.totalRecords} runs, {Fetches} fetches of {reply.Length / 1024} KB");
        Terminal.Print($"median {milliseconds[Fetches / 2]:F1} ms, 99 of 100 within {milliseconds[Fetches * 99 / 100 - 1]:F1} ms");
        Terminal.Print($"the first fetch, which builds the ladders: {first:F0} ms");
    }

    static async Task Post(HttpClient client, ServiceSettings settings, string body)
    {
        var (timestamp, signature) = SecureDataUtility.SignApiRequest(body, settings.RequestSigningKey);
        using var content = new StringContent(body, Encoding.UTF8, "application/json");
        content.Headers.Add("X-Timestamp", timestamp);
        content.Headers.Add("X-Signature", signature);
        using var response = await client.PostAsync($"{settings.ApiUrl}/addRankingFunction", content);
        response.EnsureSuccessStatusCode();
    }

    static string Report(string uid) => $$"""
        {"version":"{{GameData.ProgramVersion}}","matchId":"{{Guid.NewGuid()}}","playerUid":"{{uid}}","playerName":"Viking",
        "platform":"LinuxPlayer","difficulty":"Ranking","status":"Dead","character":"PC001","weapon":"W001","godTrail":"G01","enemiesKill":900}
        """;

    /// <summary>Writes straight into the tables: a million requests, each flushed to the disk, would take an hour.</summary>
    static void Fill(string path)
    {
        using var database = new Database(path);
        using var connection = database.Open();
        connection.Execute("""
            PRAGMA cache_size = -400000;
            INSERT INTO boards VALUES (1, $1, $2, $3);
            WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i + 1 < $4)
            INSERT INTO players SELECT printf('%036d', i), 'Viking ' || i, 'no' FROM n;
            WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < $3)
            INSERT INTO runs SELECT i, printf('%036d', i), 1, printf('%036d', i % $4),
                abs(random() % 200000) / 100.0, abs(random() % 9000), abs(random() % 50000), abs(random() % 30000), $5, $6 FROM n;
            """, Utc.MonthOf(Utc.Now), LeaderboardFetcher.GetTrimLeaderboardVersion(), Runs, Players, Utc.NowText, Report(uid: ""));
    }
}
