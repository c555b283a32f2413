namespace Kelvara.Enemies;

/// <summary>Describes a box in which enemies could appear. Not placed in any scene.</summary>
public record struct AreaSpawner(Vector3 center, Vector3 area);
