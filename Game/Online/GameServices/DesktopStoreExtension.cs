using System.Globalization;

namespace Kelvara.Online;

/// <summary>For developers: keeps the file with the desktop store's application id, which lies beside the content folder. Not placed in any scene.</summary>
public static class DesktopStoreExtension
{
    const string AppIdFileName = "store_appid.txt";

    public static void WriteAppIdToFile(uint appId)
    {
        try { SafeFile.Write(GetAppIdPath(), appId.ToString(CultureInfo.InvariantCulture)); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error(e.Message); }
    }

    /// <summary>Returns the empty text when the file cannot be read.</summary>
    public static string GetAppIdFromFile()
    {
        try
        {
            return File.ReadAllText(GetAppIdPath());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
            return "";
        }
    }

    static string GetAppIdPath() => Path.GetFullPath(Path.Combine(ContentFolder.Path, "..", AppIdFileName));
}
