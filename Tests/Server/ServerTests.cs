using System.Diagnostics;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Server;
using Kelvara.Ui;

namespace Kelvara.Tests;

/// <summary>The real server over HTTP. Each test uses a game version of its own, and so a leaderboard of its own.</summary>
public sealed class ServerTests(TestServer server) : IClassFixture<TestServer>
{
    static readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false });

    readonly string me = Guid.NewGuid().ToString(), other = Guid.NewGuid().ToString();

    [Theory]
    [InlineData("wrong key", 0, null, null, 401)]
    [InlineData(null, -400, null, null, 401)]
    [InlineData(null, 400, null, null, 401)]
    [InlineData(null, 0, "matchId", "null", 400)]
    [InlineData(null, 0, "playerUid", "\"short\"", 400)]
    [InlineData(null, 0, "playerName", "\"<b>Bold</b>\"", 400)]
    [InlineData(null, 0, "nationalFlag", "\"../x\"", 400)]
    [InlineData(null, 0, "monthId", "\"1999-01\"", 400)]
    [InlineData(null, 0, "difficulty", "\"DFC000\"", 400)]
    [InlineData(null, 0, "enemiesKill", "\"many\"", 400)]
    [InlineData(null, 0, "totalGold", "-1", 400)]
    [InlineData(null, 0, "endlessTime", "1e99", 400)]
    [InlineData(null, 0, "items", "[null]", 400)]
    [InlineData(null, 0, "padding", null, 413)]
    public async Task A_bad_request_is_refused_and_stores_nothing(string? key, int clockError, string? field, string? value, int status)
    {
        var run = Run("2.0.0", me, kills: 5);
        if (field != null) run[field] = value == null ? new string('x', 140_000) : JsonNode.Parse(value);

        using var response = await Post("addRankingFunction", run, key, clockError);

        Assert.Equal(status, (int)response.StatusCode);
        Assert.Equal(0, (await Fetch("2.0.0", me)).totalRecords);
    }

    [Fact]
    public async Task A_run_counts_once_survives_a_kill_follows_a_rename_and_hides_its_players_id()
    {
        var first = Run("3.0.0", other, kills: 9);
        foreach (var run in (JsonObject[])[first, first, Run("3.0.7", me, kills: 9), Run("3.1.0", me, kills: 99)]) await Accept("addRankingFunction", run);
        await Accept("updatePlayerNameFunction", new() { ["version"] = "3.0.0", ["playerUid"] = other, ["newName"] = "Renamed", ["nationalFlag"] = "se" });
        await Accept("addRankingFunction", Run("3.0.0", other, kills: 3));    // sent late, under the old name
        server.Kill();
        server.StartAgain();

        var board = await Fetch("3.0.1", me);

        Assert.Equal(3, board.totalRecords);
        Assert.Equal(
            [(1, other[^12..], "Renamed", "se"), (2, me, "Viking", "no"), (3, other[^12..], "Renamed", "se")],
            board.topKills.Select(row => (row.rank, row.playerUid!, row.playerName!, row.nationalFlag!)));
        Assert.Equal(board.topKills[1].matchId, board.myBest!.kills!.matchId);
        Assert.Empty(board.topGold);
    }

    [Fact]
    public async Task A_run_that_goes_on_endlessly_keeps_one_row_with_its_final_scores()
    {
        var won = Run("7.0.0", me, kills: 5);
        await Accept("addRankingFunction", won);
        Assert.Equal(5, (await Fetch("7.0.0", me)).stats!.kills![0]);
        await Accept("addRankingFunction", Longer(me, endlessTime: 300));
        await Accept("addRankingFunction", won);    // sent again, too late
        await Accept("addRankingFunction", Longer(other, endlessTime: 900));

        var board = await Fetch("7.0.0", me);

        var row = Assert.Single(board.topEndlessTime);
        Assert.Equal((1, me, 300, 9), (board.totalRecords, row.playerUid, row.endlessTime, Assert.Single(board.topKills).enemiesKill));
        Assert.Equal((300, 9), (board.stats!.time![0], board.stats.kills![0]));

        JsonObject Longer(string uid, int endlessTime)
        {
            var run = won.DeepClone().AsObject();
            (run["playerUid"], run["endlessTime"], run["enemiesKill"]) = (uid, endlessTime, 9);
            return run;
        }
    }

    [Fact]
    public async Task Every_id_flag_and_name_letter_of_the_game_is_accepted()
    {
        var run = Run("6.0.0", me, kills: 1);
        var content = GameDataCenter.Assets;
        run["augments"] = ArrayOf(content.All<BaseItemConfigSO>().Select(item => item.ItemID));
        run["fateFlavors"] = ArrayOf(content.All<GodsTrailsSO>().SelectMany(god => god.FateDetails).Select(fate => fate.Id));
        await Accept("addRankingFunction", run);

        var rule = new AllowedCharactersInputValidatorAddOn();
        var letters = Enumerable.Range(0, char.MaxValue).Select(code => (char)code).Where(rule.ContainsAnyLangCharacter);
        foreach (char[] name in letters.Chunk(12)) await Rename("Ulf" + new string(name), flag: "no");
        await Rename("Viking", flag: NationFlagDatabaseSO.Default.Codes.MaxBy(code => code.Length)!);

        static JsonArray ArrayOf(IEnumerable<string> ids) => [.. ids.Select(id => JsonValue.Create(id))];

        Task Rename(string name, string flag) =>
            Accept("updatePlayerNameFunction", new() { ["version"] = "6.0.0", ["playerUid"] = me, ["newName"] = name, ["nationalFlag"] = flag });
    }

    [Fact]
    public async Task The_ladder_lets_the_game_estimate_a_rank_below_the_top_fifty()
    {
        for (int kills = 1; kills <= 200; kills++) await Accept("addRankingFunction", Run("4.0.0", kills == 78 ? me : other, kills));

        var board = await Fetch("4.0.0", me);

        Assert.Equal(Enumerable.Range(151, 50).Reverse(), board.topKills.Select(row => row.enemiesKill));
        Assert.Equal(123, RankingUtility.RankOf(board.myBest!.kills!, board, RankType.Kill));
    }

    [Fact]
    public async Task A_code_pays_each_player_once_also_for_twenty_requests_at_once()
    {
        SafeFile.Write(Path.Combine(server.Folder, "codes.json"), """{ "CHILI": 100 }""");

        int[] paid = await Task.WhenAll(Enumerable.Range(0, 20).Select(i => Redeem(me, i % 2 == 0 ? "CHILI" : "chili")));

        Assert.Equal(100, paid.Sum());
        Assert.Equal(100, await Redeem(other, "CHILI"));
        Assert.Equal(0, await Redeem(other, "PEPPER"));

        async Task<int> Redeem(string uid, string code) =>
            (int?)(await Accept("redeemCodeFunction", new() { ["playerUid"] = uid, ["code"] = code }))["data"]?["amount"] ?? 0;
    }

    [Fact]
    public async Task It_takes_reports_serves_its_config_and_keeps_its_other_files_to_itself()
    {
        var bug = Run("5.0.0", me, kills: 0);
        bug["time"] = -1;
        await Accept("addBugFunction", bug);
        await Accept("addSummaryFunction", Run("5.0.0", me, kills: 4));
        Assert.Equal(0, (await Fetch("5.0.0", me)).totalRecords);

        SafeFile.Write(Path.Combine(server.Folder, "config.json"), """{ "weekly_free_ids": "PC002" }""");
        Assert.Equal("""{"weekly_free_ids":"PC002"}""", await client.GetStringAsync(server.Settings.ConfigUrl));
        Assert.Equal(HttpStatusCode.NotFound, (await client.GetAsync($"{server.Settings.ApiUrl}/services.json")).StatusCode);
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(server.SettingsFile));
    }

    [Theory]
    [InlineData("kelvara.db")]
    [InlineData("services.json")]
    public async Task A_file_that_it_cannot_read_ends_the_server_with_one_clear_line(string name)
    {
        using var folder = new TempFolder();
        SafeFile.Write(folder[name], "This is a shopping list, and neither a database nor JSON.");
        string[] arguments = [typeof(GameServer).Assembly.Location, "--urls", "http://127.0.0.1:0", "--data", folder.Path];
        using var process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardError = true })!;
        string[] lines = (await process.StandardError.ReadToEndAsync()).Trim().Split('\n');
        await process.WaitForExitAsync();

        Assert.Equal((1, 2), (process.ExitCode, lines.Length));
        Assert.StartsWith($"{folder[name]} cannot be read", lines[0]);
        Assert.StartsWith("Usage: ", lines[1]);
    }

    [Theory]
    [InlineData(true, new[] { "0{", "40", "42" })]
    [InlineData(false, new[] { "0{", "44", "closed" })]
    public void The_socket_counts_only_those_with_the_key(bool hasKey, string[] expected)
    {
        var heard = new List<string>();
        var socket = new WebSocketClient(server.Settings.PresenceUrl);
        socket.OnOpen += () => socket.Send($$"""40{"apiKey":"{{(hasKey ? server.Settings.PresenceKey : "guess")}}"}""");
        socket.OnMessage += frame => heard.Add(frame[..2]);
        socket.OnClose += () => heard.Add("closed");

        socket.Connect();
        SpinWait.SpinUntil(() =>
        {
            socket.Dispatch();
            return heard.Count >= expected.Length;
        }, TimeSpan.FromSeconds(30));
        socket.Close(TimeSpan.FromSeconds(1));

        Assert.Equal(expected, heard);
    }

    static JsonObject Run(string version, string uid, int kills) => JsonNode.Parse($$"""
        {
          "version": "{{version}}", "matchId": "{{Guid.NewGuid()}}", "playerUid": "{{uid}}", "playerName": "Viking", "nationalFlag": "no",
          "platform": "LinuxPlayer", "difficulty": "Ranking", "status": "Dead", "character": "PC001", "weapon": "W001", "godTrail": "G01",
          "enemiesKill": {{kills}}
        }
        """)!.AsObject();

    async Task<LeaderboardData> Fetch(string version, string uid) =>
        LeaderboardResponse.Parse(await client.GetStringAsync($"{server.Settings.ApiUrl}/getLeaderboardFunction?version={version}&playerUid={uid}")).data!;

    async Task<JsonNode> Accept(string endpoint, JsonObject body)
    {
        using var response = await Post(endpoint, body);
        return JsonNode.Parse(await response.EnsureSuccessStatusCode().Content.ReadAsStringAsync())!;
    }

    Task<HttpResponseMessage> Post(string endpoint, JsonObject body, string? key = null, int clockError = 0)
    {
        string json = body.ToJsonString();
        long timestamp = TimeProvider.System.GetUtcNow().ToUnixTimeSeconds() + clockError;
        byte[] signature = HMACSHA256.HashData(Encoding.UTF8.GetBytes(key ?? server.Settings.RequestSigningKey), Encoding.UTF8.GetBytes($"{timestamp}.{json}"));
        var content = new StringContent(json, Encoding.UTF8, "application/json");
        content.Headers.Add("X-Timestamp", $"{timestamp}");
        content.Headers.Add("X-Signature", Convert.ToBase64String(signature));
        return client.PostAsync($"{server.Settings.ApiUrl}/{endpoint}", content);
    }
}
