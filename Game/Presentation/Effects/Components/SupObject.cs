namespace Kelvara.Presentation;

/// <summary>Names a second object of an effect, such as the explosion of a projectile.</summary>
public sealed class SupObject : Component
{
    public ObjectTemplate? supObject { get; set; }
}
