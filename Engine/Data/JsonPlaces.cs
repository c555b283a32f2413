using System.Text;
using System.Text.Json;

namespace Kelvara.Engine;

/// <summary>Maps between JSON paths, byte offsets and line numbers. Used only for error messages.</summary>
sealed class JsonPlaces
{
    readonly byte[] text;
    readonly List<(string[] Path, long Offset)> values = [];

    public JsonPlaces(byte[] text)
    {
        this.text = text;
        try { Walk(); }
        catch (JsonException) { }    // The rest is malformed, but the positions found so far are still useful.
    }

    public (int Line, string Path) At(long offset)
    {
        var (path, _) = values.Find(v => v.Offset == offset);
        return (LineAt(offset), Write(path ?? []));
    }

    /// <summary>Returns the line of the value at a path, or of its nearest existing ancestor.</summary>
    public int LineOf(IReadOnlyList<string> path)
    {
        for (int length = path.Count; length > 0; length--)
            foreach (var (known, offset) in values) if (known.AsSpan().SequenceEqual([.. path.Take(length)])) return LineAt(offset);
        return 1;
    }

    public static string Write(IEnumerable<string> path)
    {
        var s = new StringBuilder("$");
        foreach (string step in path) s.Append(int.TryParse(step, out _) ? $"[{step}]" : $".{step}");
        return s.ToString();
    }

    /// <summary>Splits a JSON path such as "$.a['b c'][2]" into its segments.</summary>
    public static List<string> Read(string path)
    {
        var steps = new List<string>();
        for (int i = 1; i < path.Length;)
        {
            bool quoted = path.AsSpan(i).StartsWith("['"), index = !quoted && path[i] == '[';
            int start = i + (quoted ? 2 : 1);
            int end = quoted ? path.IndexOf("']", start, StringComparison.Ordinal) : index ? path.IndexOf(']', start) : path.IndexOfAny(['.', '['], start);
            if (end < 0) end = path.Length;
            steps.Add(path[start..end]);
            i = end + (quoted ? 2 : index ? 1 : 0);
        }
        return steps;
    }

    int LineAt(long offset) => text.AsSpan(0, (int)offset).Count((byte)'\n') + 1;

    void Walk()
    {
        var reader = new Utf8JsonReader(text, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var path = new List<string>();
        var indexes = new Stack<int>();    // The current index in each enclosing array, or -1 for an object.
        while (reader.Read())
        {
            switch (reader.TokenType)
            {
                case JsonTokenType.PropertyName:
                    path.Add(reader.GetString()!);
                    continue;
                case JsonTokenType.EndObject or JsonTokenType.EndArray:
                    indexes.Pop();
                    break;
                default:
                    if (indexes.TryPeek(out int index) && index >= 0) path.Add(index.ToString());
                    values.Add(([.. path], reader.TokenStartIndex));
                    if (reader.TokenType is not (JsonTokenType.StartObject or JsonTokenType.StartArray)) break;
                    indexes.Push(reader.TokenType == JsonTokenType.StartArray ? 0 : -1);
                    continue;
            }
            // A value has ended.
            if (path.Count > 0) path.RemoveAt(path.Count - 1);
            if (indexes.TryPop(out int last)) indexes.Push(last < 0 ? last : last + 1);
        }
    }
}
