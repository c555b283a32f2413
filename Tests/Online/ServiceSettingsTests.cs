using Kelvara.Online;

namespace Kelvara.Tests;

public sealed class ServiceSettingsTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("kelvara-services-").FullName;

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void The_players_file_wins_key_by_key()
    {
        string publisher = Write("publisher", """{ "apiUrl": "https://a.example", "requestSigningKey": "k", "storeUrl": "https://s.example" }""");
        string player = Write("player", """{ "apiUrl": "http://127.0.0.1:5080/", "presenceUrl": "ws://localhost:5080", "storeUrl": "" }""");

        var settings = ServiceSettings.Load(publisher, player);

        Assert.Equal("http://127.0.0.1:5080", settings.ApiUrl);
        Assert.Equal("ws://localhost:5080", settings.PresenceUrl);
        Assert.Equal("k", settings.RequestSigningKey);
        Assert.Equal("", settings.StoreUrl);
    }

    [Theory]
    [InlineData("""{ "requestSigningKey": secret }""")]
    [InlineData("""["secret"]""")]
    [InlineData("""{ "requestSigningKey": "secret", "account": 7 }""")]
    [InlineData("""{ "requestSigningKey": "secret", "apiUrl": "http://b.example" }""")]
    [InlineData("""{ "requestSigningKey": "secret", "presenceUrl": "ws://b.example" }""")]
    [InlineData("""{ "requestSigningKey": "secret", "configUrl": "file:///etc/passwd" }""")]
    public void A_broken_file_is_one_log_line_without_its_keys_and_changes_nothing(string broken)
    {
        using var log = Log.Record();

        var settings = ServiceSettings.Load(Write("publisher", """{ "apiUrl": "https://a.example" }"""), Write("player", broken));

        Assert.Equal("https://a.example", settings.ApiUrl);
        Assert.Equal("", settings.RequestSigningKey);
        Assert.DoesNotContain("secret", Assert.Single(log.Entries).Message);
    }

    string Write(string folder, string content)
    {
        SafeFile.Write(Path.Combine(root, folder, ServiceSettings.FileName), content);
        return Path.Combine(root, folder);
    }
}
