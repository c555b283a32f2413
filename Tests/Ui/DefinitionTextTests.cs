using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Kelvara.Core;

namespace Kelvara.Tests.Ui;

/// <summary>Definitions build their text ids themselves. Checks that every such id has a text.</summary>
public partial class DefinitionTextTests
{
    [Fact]
    public void Whatever_a_definition_says_about_itself_is_written()
    {
        using var ui = new TestUi(config: GameDataCenter.GameConfig);
        var tables = Directory.GetFiles(Path.Combine(ContentFolder.Path, "texts", "en")).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var missing = new SortedSet<string>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        int texts = 0;
        foreach (var definition in GameDataCenter.Assets.All<Asset>()) Look(definition, $"{definition.GetType().Name} {definition.Id}");
        Faults.AssertNone(missing);
        Assert.True(texts > 1000);

        void Look(object? value, string where)
        {
            if (value is string text)
            {
                texts++;
                foreach (Match id in TextId().Matches(text))
                {
                    if (tables.Contains(id.Groups[1].Value) && !Locales.Has(id.Value)) missing.Add($"{where}: {id.Value}");
                }
            }
            else if (value is IEnumerable list)
            {
                foreach (object? item in list) Look(item, where);
            }
            else if (value?.GetType() is { IsValueType: false } type
                && type.Namespace!.StartsWith(nameof(Kelvara), StringComparison.Ordinal) && seen.Add(value))
            {
                foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Instance))
                {
                    bool answers = method is { IsGenericMethod: false, Name: not nameof(ToString) } && method.GetParameters().Length == 0;
                    if (answers && (method.IsSpecialName || method.ReturnType == typeof(string)))
                    {
                        Look(Ask(() => method.Invoke(value, null)), $"{where}.{method.Name}");
                    }
                }
            }
        }
    }

    /// <summary>Calls a getter that may work only during a run.</summary>
    static object? Ask(Func<object?> question)
    {
        try { return question(); }
        catch (TargetInvocationException) { return null; }
    }

    [GeneratedRegex(@"\b([a-z]+)\.[A-Za-z0-9_]+")]
    private static partial Regex TextId();
}
