using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Makes a panel selectable by pointer, keyboard and gamepad. It covers the
/// panel and forwards the press, select and submit events that it implements.</summary>
public sealed class SelectionArea : Selectable, ISubmit
{
    static readonly ButtonLook look = new(
        new(Color.White.Fade(0)),
        new(Color.White.Fade(0.1f)),
        new(Color.White.Fade(0.16f)),
        new(Color.White.Fade(0)),
        new(Color.White.Fade(0)));

    readonly Element owner;

    public SelectionArea(Element owner, float inset = 5)
    {
        this.owner = owner;
        Sprite = Art.Row;
        Look = look;
        Floats = true;
        Object.Add(new UISelectAbleSoundEventListener());
        this.Stretch(inset, inset, inset, inset);
    }

    public override void OnPointerDown(UiEvent e)
    {
        base.OnPointerDown(e);
        if (IsInteractable()) (owner as IPointerDown)?.OnPointerDown(e);
    }

    public override void OnPointerUp(UiEvent e)
    {
        base.OnPointerUp(e);
        (owner as IPointerUp)?.OnPointerUp(e);
    }

    public override void OnSelect()
    {
        base.OnSelect();
        (owner as ISelect)?.OnSelect();
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        (owner as IDeselect)?.OnDeselect();
    }

    public void OnSubmit()
    {
        if (IsInteractable()) (owner as ISubmit)?.OnSubmit();
    }
}
