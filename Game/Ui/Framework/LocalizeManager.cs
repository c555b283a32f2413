namespace Kelvara.Ui;

/// <summary>Texts in the player's language by "table.entry".</summary>
public static class LocalizeManager
{
    public static string Get(string id) => id;
}
