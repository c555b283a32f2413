using Microsoft.AspNetCore.Builder;
using Microsoft.Extensions.Hosting;

namespace Kelvara.Server;

/// <summary>The leaderboard and presence server. Guides/server.md says how to run it.</summary>
static class Program
{
    static async Task<int> Main(string[] args)
    {
        WebApplication app;
        try
        {
            app = await GameServer.Start(args);
        }
        catch (Exception e) when (e is ArgumentException or InvalidDataException or IOException or UnauthorizedAccessException)
        {
#pragma warning disable RS0030 // There is no log before the server has started.
            Console.Error.WriteLine($"{e.Message}\nUsage: dotnet run --project Server -- --urls http://127.0.0.1:5080 --data FOLDER");
#pragma warning restore RS0030
            return 1;
        }

        await using (app) await app.WaitForShutdownAsync();
        return 0;
    }
}
