namespace Kelvara.Presentation;

/// <summary>Plays the face of a dead character.</summary>
public sealed class PlayFaceAnim : Component
{
    public Animator? playerFaceAnim { get; set; }

    public void PlayFaceAnimDead() => playerFaceAnim?.Play("FaceDead");
}
