using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Kelvara.Engine;

/// <summary>
/// One web-socket connection for text frames. It runs on other threads and queues what happens; <see cref="Dispatch"/> raises the events.
/// Every connection ends with <see cref="OnClose"/>, also one that never opened.
/// </summary>
public sealed class WebSocketClient(string url)
{
    const int MaxMessageBytes = 64 * 1024;
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(30);

    readonly ClientWebSocket socket = new();
    readonly CancellationTokenSource abort = new();
    readonly ConcurrentQueue<Action> events = new();
    readonly Channel<string> outgoing = Channel.CreateUnbounded<string>();
    Task connection = Task.CompletedTask;

    public event Action? OnOpen;
    public event Action<string>? OnMessage;
    public event Action<string>? OnError;
    public event Action? OnClose;

    public bool IsOpen => socket.State == WebSocketState.Open;

    public void Connect() => connection = Task.Run(Run);

    public void Send(string text) => outgoing.Writer.TryWrite(text);

    /// <summary>Raises the events that were queued since the last call. Call it once a frame.</summary>
    public void Dispatch()
    {
        for (int left = events.Count; left > 0 && events.TryDequeue(out var raise); left--) raise();
    }

    /// <summary>Closes with the normal code 1000, and cuts the connection when the other side does not answer in time.</summary>
    public void Close(TimeSpan patience)
    {
        outgoing.Writer.TryComplete();
        if (IsOpen) connection.Wait(patience);
        abort.Cancel();
    }

    async Task Run()
    {
        try
        {
            await Open();
            events.Enqueue(() => OnOpen?.Invoke());
            var sending = SendAll();
            await ReceiveAll();
            outgoing.Writer.TryComplete();
            await sending;
        }
        catch (Exception e)
        {
            if (!abort.IsCancellationRequested) events.Enqueue(() => OnError?.Invoke(e.Message));
        }
        finally
        {
            outgoing.Writer.TryComplete();
            socket.Dispose();
            events.Enqueue(() => OnClose?.Invoke());
        }
    }

    async Task Open()
    {
        var address = new Uri(url);
        if (address.IsLoopback) socket.Options.Proxy = null;
        // Without these a connection that died silently would count as open for ever.
        socket.Options.KeepAliveInterval = timeout;
        socket.Options.KeepAliveTimeout = timeout;
        using var connecting = CancellationTokenSource.CreateLinkedTokenSource(abort.Token);
        connecting.CancelAfter(timeout);
        await socket.ConnectAsync(address, connecting.Token);
    }

    /// <summary>Sends the queued texts in order, and the close frame once the queue has ended.</summary>
    async Task SendAll()
    {
        try
        {
            await foreach (string text in outgoing.Reader.ReadAllAsync(abort.Token))
            {
                await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, endOfMessage: true, abort.Token);
            }
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, statusDescription: null, abort.Token);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            socket.Abort();    // the receiving side reports it
        }
    }

    async Task ReceiveAll()
    {
        var buffer = new byte[MaxMessageBytes];
        int length = 0;
        while (true)
        {
            var frame = await socket.ReceiveAsync(buffer.AsMemory(length), abort.Token);
            if (frame.MessageType == WebSocketMessageType.Close) return;
            length += frame.Count;
            if (frame.EndOfMessage)
            {
                string text = Encoding.UTF8.GetString(buffer, 0, length);
                if (frame.MessageType == WebSocketMessageType.Text) events.Enqueue(() => OnMessage?.Invoke(text));
                length = 0;
            }
            else if (length == buffer.Length)
            {
                throw new InvalidDataException("The server sent a message that is too long.");
            }
        }
    }
}
