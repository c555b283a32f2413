using Microsoft.AspNetCore.Http;

namespace Kelvara.Server;

/// <summary>The envelope of every answer: status, message, timestamp and data.</summary>
static class Reply
{
    public static IResult Success(object? data = null) => Results.Json(new { status = "success", message = "OK", timestamp = Utc.NowText, data });

    public static IResult Error(int httpStatus, string message) =>
        Results.Json(new { status = "error", message, timestamp = Utc.NowText }, statusCode: httpStatus);

    public static IResult BadField(string name) => Error(StatusCodes.Status400BadRequest, $"Missing or not valid: {name}");
}
