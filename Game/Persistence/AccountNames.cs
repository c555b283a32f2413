namespace Kelvara.Persistence;

/// <summary>Turns account ids into parts of file names.</summary>
public static class AccountNames
{
    /// <summary>Replaces everything but letters and digits with "-", so that an id cannot point to another folder.</summary>
    public static string ForFile(string accountId) => string.Concat(accountId.Select(c => char.IsLetterOrDigit(c) ? c : '-'));
}
