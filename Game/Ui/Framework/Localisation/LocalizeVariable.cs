namespace Kelvara.Ui;

/// <summary>Lets texts show the date and time of now: {date.now:HH:mm}.</summary>
public static class LocalizeVariable
{
    public static void Register(TimeProvider clock)
    {
        if (!Locales.Groups.TryGetValue("date", out var group)) Locales.Groups["date"] = group = new();
        group.Set("now", format => clock.GetLocalNow().ToString(format ?? "d", Locales.Selected.Culture));
    }
}
