using System.Runtime.InteropServices;
using System.Text.Json;
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>What the game says about itself when it connects to the presence server.</summary>
public sealed class DeviceData
{
    public string? apiKey;
    public string? deviceId;
    public string? deviceModel;
    public string? osVersion;
    public int ram;
    public float battery;
    public string? platform;
    public string? appVersion;
}

public sealed class OnlineCountMessage
{
    public int onlineCount;
}

/// <summary>Stays connected to the presence server (socket.io over Engine.IO 4) and publishes how many players are online.</summary>
public sealed class OnlineUserTracker : MonoSingleton<OnlineUserTracker>
{
    const string SocketPath = "/socket.io/?EIO=4&transport=websocket";
    static readonly TimeSpan closePatience = TimeSpan.FromSeconds(1);

    WebSocketClient? _websocket;
    bool _isQuitting, _socketIoConnected;

    public static event Action<int>? OnOnlineCountUpdated;

    public static int CurrentOnlineCount { get; private set; }

    /// <summary>Seconds between a close and the next attempt.</summary>
    public float reconnectInterval { get; init; } = 5;

    /// <summary>The socket's address. The default path is added if the setting has no query.</summary>
    public string serverUrl => ServiceSettings.Current.PresenceUrl is var url && url.Contains('?') ? url : url.TrimEnd('/') + SocketPath;
    public string baseUrl => serverUrl;

    string secretApiKey => ServiceSettings.Current.PresenceKey;

    protected override void OnRegister() => CurrentOnlineCount = 0;

    protected override void OnStart()
    {
        if (ServiceSettings.Current.HasPresence) ConnectWebSocket();
    }

    protected override void OnFrame() => _websocket?.Dispatch();
    protected override void OnApplicationQuit() => Disconnect();
    protected override void OnUnregister() => Disconnect();

    public void ConnectWebSocket()
    {
        _socketIoConnected = false;
        _websocket?.Close(TimeSpan.Zero);
        _websocket = new(serverUrl);
        _websocket.OnMessage += HandleFrame;
        _websocket.OnError += static error => Log.Error($"[OnlineUserTracker] Error: {error}");
        _websocket.OnClose += ScheduleReconnect;
        _websocket.Connect();
    }

    public void Reconnect()
    {
        if (!_isQuitting && _websocket is not { IsOpen: true }) ConnectWebSocket();
    }

    public string BuildDeviceJson() => OnlineJson.Write(new DeviceData
    {
        apiKey = secretApiKey,
        deviceId = DeviceId.Get(),
        deviceModel = RuntimeInformation.OSArchitecture.ToString(),
        osVersion = RuntimeInformation.OSDescription,
        ram = World.Machine.MemoryMegabytes,
        battery = World.Machine.BatteryPercent < 0 ? -1 : World.Machine.BatteryPercent / 100f,
        platform = World.Machine.PlatformName,
        appVersion = GameData.ProgramVersion,
    });

    /// <summary>Reads the count from an event such as <c>["onlineCount",{"onlineCount":17}]</c>, whatever its name.</summary>
    public void ProcessEvent(string json)
    {
        int comma = json.IndexOf(',');
        if (comma < 0) return;
        try
        {
            if (OnlineJson.Read<OnlineCountMessage>(json[(comma + 1)..].TrimEnd(']')) is not { } message) return;
            CurrentOnlineCount = message.onlineCount;
            OnOnlineCountUpdated?.Invoke(CurrentOnlineCount);
        }
        catch (JsonException e)
        {
            Log.Warning($"[OnlineUserTracker] Failed to parse event: {APIController.Shorten(json)}. {e.Message}");
        }
    }

    /// <summary>"0" opens, "40" connects and acknowledges, "2" is a ping, "3" its answer, "42" an event.</summary>
    void HandleFrame(string frame)
    {
        if (frame.StartsWith('0')) _websocket!.Send("40" + BuildDeviceJson());
        else if (frame.StartsWith("40", StringComparison.Ordinal) && !_socketIoConnected) _socketIoConnected = true;
        else if (frame == "2") _websocket!.Send("3");
        else if (frame.StartsWith("42", StringComparison.Ordinal)) ProcessEvent(frame[2..]);
    }

    void ScheduleReconnect()
    {
        _socketIoConnected = false;
        if (_isQuitting) return;
        CancelAfter(Reconnect);
        After(reconnectInterval, Reconnect);
    }

    void Disconnect()
    {
        _isQuitting = true;
        CancelAfter(Reconnect);
        _websocket?.Close(closePatience);
        _websocket = null;
    }
}
