using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Kelvara.Server;

/// <summary>The gate before every POST: size, time, signature and fields are checked before a handler sees the request.</summary>
sealed class SignedRequests(string signingKey)
{
    public const int MaxBodyBytes = 128 * 1024;
    const int MaxClockDifferenceSeconds = 5 * 60;

    readonly byte[] key = Encoding.UTF8.GetBytes(signingKey);

    public RequestDelegate Accept<T>(Func<T, IResult> handler) where T : IRequest => async context =>
    {
        var result = await Check(context.Request, handler);
        await result.ExecuteAsync(context);
    };

    async Task<IResult> Check<T>(HttpRequest request, Func<T, IResult> handler) where T : IRequest
    {
        using var buffer = new MemoryStream();
        try
        {
            await request.Body.CopyToAsync(buffer);
        }
        catch (BadHttpRequestException e)
        {
            return Reply.Error(e.StatusCode, e.Message);    // Kestrel enforces the size limit
        }

        byte[] body = buffer.ToArray();
        string timestamp = request.Headers["X-Timestamp"].ToString();
        if (!IsRecent(timestamp)) return Reply.Error(StatusCodes.Status401Unauthorized, "The timestamp is missing or off by more than five minutes.");
        if (!IsSigned(timestamp, body, request.Headers["X-Signature"].ToString()))
        {
            return Reply.Error(StatusCodes.Status401Unauthorized, "The signature is wrong.");
        }

        T? content;
        try
        {
            content = JsonSerializer.Deserialize<T>(body, JsonSerializerOptions.Web);
        }
        catch (JsonException e)
        {
            return Reply.BadField(e.Path ?? "$");
        }

        if (content == null) return Reply.BadField("$");
        return content.FindBadField() is { } field ? Reply.BadField(field) : handler(content);
    }

    static bool IsRecent(string timestamp) =>
        long.TryParse(timestamp, NumberStyles.None, CultureInfo.InvariantCulture, out long seconds)
        && Math.Abs(seconds - Utc.Now.ToUnixTimeSeconds()) <= MaxClockDifferenceSeconds;

    bool IsSigned(string timestamp, byte[] body, string signature)
    {
        byte[] message = [.. Encoding.UTF8.GetBytes(timestamp + "."), .. body];
        string expected = Convert.ToBase64String(HMACSHA256.HashData(key, message));
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(signature));
    }
}
