namespace Kelvara.Engine;

/// <summary>Locates the Content folder: next to the executable, or in the repository during development.</summary>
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
