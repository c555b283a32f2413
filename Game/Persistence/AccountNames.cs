namespace Kelvara.Persistence;

/// <summary>Turns account ids into parts of file names.</summary>
public static class AccountNames
{
    /// <summary>Everything but letters and digits becomes "-", so that no id can name another folder.</summary>
    public static string ForFile(string accountId) => string.Concat(accountId.Select(c => char.IsLetterOrDigit(c) ? c : '-'));
}
