/*
 * Can switch the object's children off on enabling and then on again in order, with a real-time
 * pause after each; disabling stops the sequence, and a later start begins with the first child.
 */
namespace Kelvara.Presentation;

/// <summary>Switches its children on one after another. Not placed in any scene.</summary>
public sealed class ActivateChildrenSequentially : Component
{
    public float delay { get; set; } = 0.5f;
    public bool activateOnStart { get; set; } = true;
    public bool disableAllChildrenOnStart { get; set; } = true;

    public void StartActivation() => Run(Activate());

    protected override void OnEnable()
    {
        if (disableAllChildrenOnStart) foreach (var child in Object.Children.ToArray()) child.Active = false;
        if (activateOnStart) StartActivation();
    }

    protected override void OnDisable() => StopRoutines();

    IEnumerator<Wait> Activate()
    {
        foreach (var child in Object.Children.ToArray())
        {
            // A child may have been destroyed during an earlier wait; its pause still passes.
            if (child.IsAlive()) child.Active = true;
            yield return Wait.RealSeconds(delay);
        }
    }
}
