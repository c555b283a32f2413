namespace Kelvara.Presentation;

/// <summary>Shows a death face over a character's own face while it is dead. An event in the death animation triggers it.</summary>
public sealed class PlayFaceAnim(ModelView body, ModelView face) : Component
{
    const string FaceDead = "FaceDead", FaceAlive = "FaceAlive";

    public Animator playerFaceAnim => face.Animator;

    /// <summary>Gives a character's model its hidden death face.</summary>
    public static PlayFaceAnim AddTo(ModelView body)
    {
        var face = new ModelView("face_dead", "face") { Visible = false, Outline = 0, CastsShadow = false };
        body.Object.Add(new SceneObject("Face") { face, new JointFollower(body, "head") { StaysUpright = true } });
        return body.Object.Add(new PlayFaceAnim(body, face));
    }

    public void PlayFaceAnimDead() => playerFaceAnim.Play(FaceDead);

    protected override void OnEnable() => body.Animator.OnEvent += PlayEvent;
    protected override void OnDisable() => body.Animator.OnEvent -= PlayEvent;

    protected override void OnLateFrame()
    {
        if (face.Visible && body.Animator.State != "Dead") playerFaceAnim.Play(FaceAlive);
        face.Visible = playerFaceAnim.State == FaceDead;
    }

    void PlayEvent(string name, float value)
    {
        if (name == FaceDead) PlayFaceAnimDead();
    }
}
