namespace Kelvara.Ui;

/// <summary>A screen that the player leaves by the cancel action.</summary>
public abstract class UICancelScreen : UIBehaviourInputAction
{
    protected override float ReactionSeconds => 0;

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnCancelActionUI += BackActionProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnCancelActionUI -= BackActionProcess;
        base.DisableUIAction();
    }
}
