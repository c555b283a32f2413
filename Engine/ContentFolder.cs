namespace Kelvara.Engine;

/// <summary>Where the game's data, models, pictures and sounds lie: beside the program, or in the repository while developing.</summary>
public static class ContentFolder
{
    public static string Path { get; set; } = Find();

    static string Find()
    {
        for (var d = new DirectoryInfo(AppContext.BaseDirectory); d != null; d = d.Parent)
        {
            string content = System.IO.Path.Combine(d.FullName, "Content");
            if (Directory.Exists(content)) return content;
        }
        return System.IO.Path.Combine(AppContext.BaseDirectory, "Content");
    }
}
