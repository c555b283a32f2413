using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>Gives access to the fate manager and looks up a fate's god, details and class by its id.</summary>
public static class FateTools
{
    /// <summary>The preference key of the fates' debug trace.</summary>
    internal const string DebugKey = "FateDebug";

    const string Namespace = "Kelvara.Gods.";

    static FateManager? manager;

    /// <summary>The fate manager, or null before the game has started.</summary>
    public static FateManager? Manager
    {
        get => manager.Alive();
        internal set => manager = value;
    }

    /// <summary>Returns the god that a fate belongs to, or None for an unknown id.</summary>
    public static GodType GetFateTypeById(string id)
    {
        foreach (var god in AllGods)
        {
            foreach (var fate in god.FateDetails)
            {
                if (fate.Id == id) return god.GodType;
            }
        }

        return GodType.None;
    }

    public static FateDetails? GetFateDetailById(string id)
    {
        foreach (var god in AllGods)
        {
            foreach (var fate in god.FateDetails)
            {
                if (fate.Id == id) return fate;
            }
        }

        return null;
    }

    public static GodsTrailsSO? GetGodTrailDataByGodType(GodType god)
    {
        foreach (var data in AllGods)
        {
            if (data.GodType == god) return data;
        }
        Log.Error($"Cannot find god data of {god} type.");
        return null;
    }

    /// <summary>Returns the class name for a fate id. For example, "G08_F03" is Aegir's third fate, the class Aegir03.</summary>
    public static string GetClassName(string id)
    {
        string[] parts = id.Split('_');
        var god = (GodType)int.Parse(parts[0].AsSpan(1), System.Globalization.CultureInfo.InvariantCulture);
        return god + parts[1][1..];
    }

    /// <summary>Creates the fate with this id. Logs an error and returns null when no class has its name.</summary>
    public static FateAbility? GetFateAbility(string id)
    {
        if (Tools.CreateInstance(Namespace + GetClassName(id)) is not FateAbility fate) return null;
        fate.Id = id;
        return fate;
    }

    /// <summary>Receives the trace of a fate. It prints nothing and never builds the message, even while the trace is switched on.</summary>
    public static void FateDebug(string id, Func<string> message) => _ = World.Current.Preferences.GetInt(DebugKey);

    static IReadOnlyList<GodsTrailsSO> AllGods => Manager?.GetGodsTrailsData ?? [];
}
