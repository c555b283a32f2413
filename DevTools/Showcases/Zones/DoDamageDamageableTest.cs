using Kelvara.Combat;

namespace Kelvara.DevTools;

/// <summary>A barrel that damage zones can hit. It keeps the base character's rule, so it loses nothing.</summary>
sealed class DoDamageDamageableTest : BaseCharacter
{
    public static SceneObject Build(Vector3 at)
    {
        var barrel = new SceneObject("Zone target", Layers.Player) { LocalPosition = at };
        barrel.Add(new ModelView("barrel"));
        barrel.Add(new Collider(Shape.Capsule(0.6f, 2)) { Offset = Vector3.UnitY });
        barrel.Add(new DoDamageDamageableTest());
        return barrel;
    }
}
