namespace Kelvara.Core;

/// <summary>The kind of a chamber and of a node on the run map.</summary>
public enum MapType
{
    Normal = 0,
    Contest = 1,
    Horde = 2,
    Prophet = 3,
    Blacksmith = 4,
    Random = 5,    // Only on the run map; it is replaced by another type before the chamber loads.
    MiniBoss = 6,
    Boss = 7,
    Endless = 8,
}
