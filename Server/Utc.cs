using System.Globalization;

namespace Kelvara.Server;

/// <summary>The server's clock, and how it writes times and months.</summary>
public static class Utc
{
    public static DateTimeOffset Now => TimeProvider.System.GetUtcNow();
    public static string NowText => Now.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);

    public static string MonthOf(DateTimeOffset time) => time.ToString("yyyy-MM", CultureInfo.InvariantCulture);
}
