using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http;

namespace Kelvara.Server;

/// <summary>Counts the connected games and tells each of them the count. It speaks socket.io over Engine.IO 4, by web socket only.</summary>
sealed class PresenceSocket(string apiKey, CancellationToken stopping)
{
    const int PingIntervalMs = 25_000, PingTimeoutMs = 20_000, HandshakeTimeoutMs = 10_000, MaxPayloadBytes = 4096;

    // The frames, by their first characters: one digit for Engine.IO, a second one for socket.io.
    const string Open = "0", Close = "1", Ping = "2", Pong = "3", Connect = "40", Disconnect = "41", Event = "42", ConnectError = "44";

    /// <summary>The queue of outgoing frames of each game that was let in.</summary>
    readonly HashSet<ChannelWriter<string>> online = [];

    public async Task Serve(HttpContext context)
    {
        if (RefuseHandshake(context) is { } refusal)
        {
            await Results.Json(refusal, statusCode: StatusCodes.Status400BadRequest).ExecuteAsync(context);
            return;
        }

        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(stopping);
        // A game that reads slowly misses old counts instead of filling the server's memory.
        var outgoing = Channel.CreateBounded<string>(new BoundedChannelOptions(64) { FullMode = BoundedChannelFullMode.DropOldest });
        await IgnoreDisconnect(Task.WhenAll(Converse(socket, outgoing.Writer, timeout), SendAll(socket, outgoing.Reader, timeout.Token)));
    }

    static object? RefuseHandshake(HttpContext context)
    {
        var query = context.Request.Query;
        if (query["transport"] != "websocket") return new { code = 0, message = "Transport unknown" };
        if (query["EIO"] != "4") return new { code = 5, message = "Unsupported protocol version" };
        return context.WebSockets.IsWebSocketRequest ? null : new { code = 3, message = "Bad request" };
    }

    async Task Converse(WebSocket socket, ChannelWriter<string> outgoing, CancellationTokenSource timeout)
    {
        try
        {
            var session = new
            {
                sid = NewId(),
                upgrades = Array.Empty<string>(),
                pingInterval = PingIntervalMs,
                pingTimeout = PingTimeoutMs,
                maxPayload = MaxPayloadBytes,
            };
            outgoing.TryWrite(Open + JsonSerializer.Serialize(session));
            timeout.CancelAfter(HandshakeTimeoutMs);
            if (await Receive(socket, timeout.Token) is not { } first || !first.StartsWith(Connect, StringComparison.Ordinal)) return;
            if (RefuseConnect(first[Connect.Length..]) is { } refusal)
            {
                outgoing.TryWrite(refusal);
                return;
            }

            outgoing.TryWrite(Connect + JsonSerializer.Serialize(new { sid = NewId() }));
            SetOnline(outgoing, isOnline: true);
            await using var pings = new Timer(_ => outgoing.TryWrite(Ping), state: null, PingIntervalMs, PingIntervalMs);
            timeout.CancelAfter(PingIntervalMs + PingTimeoutMs);
            while (await Receive(socket, timeout.Token) is { } frame and not (Close or Disconnect))
            {
                if (frame == Pong) timeout.CancelAfter(PingIntervalMs + PingTimeoutMs);
            }
        }
        finally
        {
            SetOnline(outgoing, isOnline: false);
            outgoing.TryComplete();
        }
    }

    /// <summary>The error frame for a connect packet that is not let in, or null.</summary>
    string? RefuseConnect(string payload)
    {
        if (payload.StartsWith('/')) return $$"""{{ConnectError}}{{payload.Split(',')[0]}},{"message":"Invalid namespace"}""";
        bool isRightKey = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(ReadApiKey(payload)), Encoding.UTF8.GetBytes(apiKey));
        return isRightKey ? null : ConnectError + """{"message":"Invalid apiKey"}""";
    }

    static string ReadApiKey(string payload)
    {
        try
        {
            return JsonSerializer.Deserialize<Credentials>(payload, JsonSerializerOptions.Web)?.ApiKey ?? "";
        }
        catch (JsonException)
        {
            return "";
        }
    }

    void SetOnline(ChannelWriter<string> game, bool isOnline)
    {
        lock (online)
        {
            bool hasChanged = isOnline ? online.Add(game) : online.Remove(game);
            if (!hasChanged) return;
            string frame = $$"""{{Event}}["onlineCount",{"onlineCount":{{online.Count}}}]""";
            foreach (var other in online) other.TryWrite(frame);
        }
    }

    /// <summary>The next message; null when the other side closes or sends too much.</summary>
    static async Task<string?> Receive(WebSocket socket, CancellationToken cancel)
    {
        var buffer = new byte[MaxPayloadBytes];
        for (int length = 0; length < buffer.Length;)
        {
            var part = await socket.ReceiveAsync(buffer.AsMemory(length), cancel);
            if (part.MessageType == WebSocketMessageType.Close) return null;
            length += part.Count;
            if (part.EndOfMessage) return Encoding.UTF8.GetString(buffer, 0, length);
        }
        return null;
    }

    static async Task SendAll(WebSocket socket, ChannelReader<string> outgoing, CancellationToken cancel)
    {
        await foreach (string frame in outgoing.ReadAllAsync(cancel))
        {
            await socket.SendAsync(Encoding.UTF8.GetBytes(frame), WebSocketMessageType.Text, endOfMessage: true, cancel);
        }
        await socket.CloseAsync(WebSocketCloseStatus.NormalClosure, statusDescription: null, cancel);
    }

    static async Task IgnoreDisconnect(Task connection)
    {
        try
        {
            await connection;
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or IOException)
        {
            // Games that crash or lose their network end this way, and they are no longer counted.
        }
    }

    static string NewId() => RandomNumberGenerator.GetHexString(20, lowercase: true);

    sealed record Credentials(string? ApiKey);
}
