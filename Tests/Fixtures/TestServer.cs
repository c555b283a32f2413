using System.Diagnostics;
using Kelvara.Online;
using Kelvara.Server;

namespace Kelvara.Tests;

/// <summary>The real server in a process of its own, on a free loopback port, with an empty data folder.</summary>
public sealed class TestServer : IDisposable
{
    Process process = null!;    // set by Start

    public TestServer()
    {
        Start("http://127.0.0.1:0");
        Settings = ServiceSettings.Load(Folder);
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("kelvara-server-").FullName;

    /// <summary>The client settings that the server generated.</summary>
    public ServiceSettings Settings { get; }
    public string SettingsFile => Path.Combine(Folder, ServiceSettings.FileName);

    /// <summary>Kills the server without warning, as a crash would.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void StartAgain() => Start(Settings.ApiUrl);

    public void Dispose()
    {
        Kill();
        Directory.Delete(Folder, recursive: true);
    }

    void Start(string url)
    {
        string[] arguments = [typeof(GameServer).Assembly.Location, "--urls", url, "--data", Folder];
        bool isListening = false;
        process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        process.OutputDataReceived += (_, line) => isListening |= line.Data?.Contains("Now listening") == true;
        process.BeginOutputReadLine();
        if (SpinWait.SpinUntil(() => process.HasExited || (isListening && File.Exists(SettingsFile)), TimeSpan.FromSeconds(60)) && !process.HasExited) return;
        Kill();
        throw new InvalidOperationException("The server did not start.");
    }
}
