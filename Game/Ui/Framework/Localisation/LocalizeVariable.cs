namespace Kelvara.Ui;

/// <summary>Lets texts show the current date and time, for example {date.now:HH:mm}.</summary>
public static class LocalizeVariable
{
    public static void Register(TimeProvider clock)
    {
        if (!Locales.Groups.TryGetValue("date", out var group)) Locales.Groups["date"] = group = new();
        group.Set("now", format => clock.GetLocalNow().ToString(format ?? "d", Locales.Selected.Culture));
    }
}
