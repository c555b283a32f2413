using System.Text.RegularExpressions;
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>The one gateway to the web API. It signs the calls that write, and has no retry, queue or cache of its own.</summary>
public sealed class APIController : MonoSingleton<APIController>
{
    const int MaxLoggedReplyLength = 500;
    const int LoggedUidLength = 12;

    /// <summary>Calls that write need an address and a key. Without them the senders stay quiet.</summary>
    public static bool CanWrite => ServiceSettings.Current is { HasApi: true, RequestSigningKey: not "" };

    public string prodUrl => ServiceSettings.Current.ApiUrl;
    public string baseUrl => prodUrl;

    /// <summary>Returns the start of a server's reply, for the log.</summary>
    public static string Shorten(string reply) => reply.Length > MaxLoggedReplyLength ? reply[..MaxLoggedReplyLength] : reply;

    /// <summary>The end of a player's id, for the log. Whoever knows the whole id can act as that player, and logs get passed around.</summary>
    public static string ShortenPlayerUid(string uid) => uid.Length > LoggedUidLength ? "..." + uid[^LoggedUidLength..] : uid;

    protected override void OnStart()
    {
        if (prodUrl != "" && !CanWrite) Log.Warning("[APIController] services.json has no requestSigningKey, so nothing is sent to the server.");
    }

    /// <summary>The callback gets the reply in a later frame, or null when the request failed.</summary>
    public void SendRequest<T>(string endpoint, string method, T? data, Action<string?>? callback) where T : class =>
        Run(SendRequestRoutine(endpoint, method, data == null ? null : OnlineJson.Write(data), callback));

    public IEnumerator<Wait> SendRequestRoutine(string endpoint, string method, string? jsonData, Action<string?>? callback)
    {
        bool isWriting = method is "POST" or "PUT";
        if (!isWriting && method is not ("GET" or "DELETE"))
        {
            Log.Error($"<color=red>[API Error]</color> Unsupported HTTP method: {method}");
            yield break;
        }

        if (prodUrl == "" || (isWriting && !CanWrite))
        {
            World.Post(() => callback?.Invoke(null));
            yield break;
        }

        var call = new HttpCall(method, $"{prodUrl}/{endpoint}");
        HttpReply? reply = null;
        World.Http.Send(isWriting ? Sign(call, jsonData ?? "{}") : call, answer => reply = answer);
        yield return Wait.Until(() => reply != null);

        if (!reply!.IsSuccess)
        {
            Log.Error($"<color=red>[API Error]</color> {method} {HidePlayerUid(call.Url)} - {reply.Error}");
            Log.Error($"<color=red>[API Response]</color>: {Shorten(reply.Text)}");
        }
        callback?.Invoke(reply.IsSuccess ? reply.Text : null);
    }

    static string HidePlayerUid(string url) => Regex.Replace(url, "(?<=[?&]playerUid=)[^&]*", match => ShortenPlayerUid(match.Value));

    static HttpCall Sign(HttpCall call, string body)
    {
        var (timestamp, signature) = SecureDataUtility.SignApiRequest(body, ServiceSettings.Current.RequestSigningKey);
        var headers = new Dictionary<string, string> { ["X-Timestamp"] = timestamp, ["X-Signature"] = signature };
        return call with { Body = body, Headers = headers };
    }
}
