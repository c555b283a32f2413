using System.Text;

namespace Kelvara.Engine;

/// <summary>One HTTP request. A body is sent as UTF-8.</summary>
public sealed record HttpCall(string Method, string Url)
{
    public string? Body { get; init; }
    public string ContentType { get; init; } = "application/json";
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();
    /// <summary>The timeout for the whole request and response, in real time.</summary>
    public TimeSpan Timeout { get; init; } = TimeSpan.FromSeconds(30);
}

/// <summary>The result of an HTTP request. The status is 0 when no response arrived, and the error is null on success.</summary>
public sealed record HttpReply(int Status, string Text, string? Error = null)
{
    /// <summary>The exchange completed with a status below 400.</summary>
    public bool IsSuccess => Error == null;
}

/// <summary>Sends HTTP requests on other threads and hands the replies to the main thread. Tests derive from it to script a server.</summary>
public class Http(World world)
{
    /// <summary>A longer reply counts as a failure.</summary>
    public const int MaxReplyBytes = 4 * 1024 * 1024;

    static readonly Lazy<HttpClient> remoteClient = new(static () => CreateClient(useProxy: true));
    static readonly Lazy<HttpClient> loopbackClient = new(static () => CreateClient(useProxy: false));

    /// <summary>Never throws. Calls back exactly once, on the main thread, in a later frame.</summary>
    public void Send(HttpCall call, Action<HttpReply> onReply) => Begin(call, reply => world.Post(() => onReply(reply)));

    /// <summary>Starts the exchange. <paramref name="finish"/> may be called from any thread.</summary>
    protected virtual void Begin(HttpCall call, Action<HttpReply> finish) => Task.Run(async () => finish(await Exchange(call)));

    static async Task<HttpReply> Exchange(HttpCall call)
    {
        using var timeout = new CancellationTokenSource(call.Timeout);
        try
        {
            var url = new Uri(call.Url);
            using var request = new HttpRequestMessage(new HttpMethod(call.Method), url);
            foreach (var (name, value) in call.Headers) request.Headers.Add(name, value);
            if (call.Body != null)
            {
                request.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(call.Body));
                request.Content.Headers.ContentType = new(call.ContentType);
            }

            var client = url.IsLoopback ? loopbackClient.Value : remoteClient.Value;
            using var response = await client.SendAsync(request, timeout.Token);
            string text = Encoding.UTF8.GetString(await response.Content.ReadAsByteArrayAsync(timeout.Token)).TrimStart('\uFEFF');
            int status = (int)response.StatusCode;
            return new(status, text, status < 400 ? null : $"HTTP {status} {response.ReasonPhrase}");
        }
        catch (OperationCanceledException)
        {
            return new(Status: 0, Text: "", $"No answer within {call.Timeout.TotalSeconds} seconds");
        }
        catch (Exception e)
        {
            return new(Status: 0, Text: "", e.Message);
        }
    }

    static HttpClient CreateClient(bool useProxy)
    {
        var handler = new SocketsHttpHandler { UseProxy = useProxy, UseCookies = false, PooledConnectionLifetime = TimeSpan.FromMinutes(5) };
        return new(handler) { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MaxReplyBytes };
    }
}
