namespace Kelvara.Core;

/// <summary>The kind of a chamber and of a node on the run map.</summary>
public enum MapType
{
    Normal = 0,
    Contest = 1,
    Horde = 2,
    Prophet = 3,
    Blacksmith = 4,
    Random = 5,    // on the run map only: becomes another kind before the chamber loads
    MiniBoss = 6,
    Boss = 7,
    Endless = 8,
}
