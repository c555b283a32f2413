/*
 * Plays a bite that is over in about a tenth of a second. Build hangs two jaws under an inactive
 * object; switching that object on runs OnEnable, which poses the jaws, starts them opening and
 * leaves the rest to the Bite routine. Bite ends by switching off the jaws alone, so the parent
 * must go off and on again for another bite.
 */
using Kelvara.Engine.Ui;

namespace Kelvara.Presentation;

/// <summary>Two fangs that open and snap shut whenever their object is switched on.</summary>
public sealed class FangAttack : Component
{
    /// <summary>
    /// Seconds since the object was switched on, so waits and turns use differences: the snap takes
    /// Gone - Shut = 0.0333.
    /// </summary>
    const float Open = 0.05f, Shut = 0.0833f, Gone = 0.1166f;

    public required SceneObject fang_Upper { get; init; }
    public required SceneObject fang_Lower { get; init; }

    /// <summary>Builds the fangs as an inactive child of the owner.</summary>
    public static SceneObject Build(SceneObject owner, Vector3 at, float size)
    {
        var bite = new SceneObject("Fangs") { Active = false, LocalPosition = at, LocalScale = new(size) };
        owner.Add(bite);
        bite.Add(new FangAttack { fang_Upper = Fang("Upper", 0), fang_Lower = Fang("Lower", 180) });
        return bite;

        SceneObject Fang(string name, float roll)
        {
            var jaw = new SceneObject(name);
            // The roll sits on an inner object because Pose and TurnTo overwrite the jaw's own
            // rotation.
            var fang = new SceneObject("Fang") { LocalRotation = Maths.Euler(0, 0, roll) };
            fang.Add(new ModelView("fire_crescent") { CastsShadow = false, Tint = new Color(1.5f, 1.1f, 0.9f) });
            jaw.Add(fang);
            bite.Add(jaw);
            return jaw;
        }
    }

    protected override void OnEnable()
    {
        Pose(fang_Upper, -25);
        Pose(fang_Lower, 30);
        fang_Upper.TurnTo(Maths.Euler(-42, 0, 0), Open);
        fang_Lower.TurnTo(Maths.Euler(50, 0, 0), Open);
        RunAndForget(Bite());
    }

    IEnumerator<Wait> Bite()
    {
        yield return Wait.Seconds(Open);
        fang_Upper.ScaleTo(0.8f, 0.05f);
        fang_Lower.ScaleTo(0.8f, 0.05f);
        yield return Wait.Seconds(Shut - Open);
        fang_Upper.TurnTo(Maths.Euler(18, 0, 0), Gone - Shut);
        fang_Lower.TurnTo(Maths.Euler(21, 0, 0), Gone - Shut);
        yield return Wait.Seconds(Gone - Shut);
        fang_Upper.Active = fang_Lower.Active = false;
    }

    /// <summary>
    /// Undoes what the previous bite left behind: a jaw switched off, turned shut and scaled to
    /// 0.8.
    /// </summary>
    static void Pose(SceneObject fang, float angle)
    {
        fang.LocalRotation = Maths.Euler(angle, 0, 0);
        fang.LocalScale = new(0.5f);
        fang.Active = true;
    }
}
