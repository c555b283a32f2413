namespace Kelvara.Enemies;

/// <summary>Plays the animations of an enemy's model when it spawns, is hit and dies.</summary>
public sealed class EnemyFeedbacks : Component
{
    public enum E_AnimFeedbacks { Birth = 0, TakeDamage = 1, Die = 2 }

    public FeedbackPlayer? birth { get; init; }
    public FeedbackPlayer? takeDamage { get; init; }
    public FeedbackPlayer? die { get; init; }

    /// <summary>Adds the default feedback: growing out of the ground, squashing on a hit, and flying back and dissolving on death.</summary>
    public static EnemyFeedbacks Build(SceneObject enemy, ModelView model)
    {
        var body = model.Object;
        return enemy.Add(new EnemyFeedbacks
        {
            birth = enemy.Add(new FeedbackPlayer(
                new MoveStep(_ =>
                {
                    body.LocalPosition = Vector3.Zero;
                    body.LocalRotation = Quaternion.Identity;
                    model.Dissolve = 0;
                }),
                new MoveStep(share => body.LocalScale = new(share, 0.2f + 0.8f * share, share), Ease.OutBack) { Seconds = 0.3f })),
            takeDamage = enemy.Add(new FeedbackPlayer(
                new MoveStep(share => body.LocalScale = new(1.18f - 0.18f * share, 0.8f + 0.2f * share, 1.18f - 0.18f * share),
                    Ease.OutBack)
                { Seconds = 0.18f })),
            die = enemy.Add(new FeedbackPlayer(
                new MoveStep(share => body.LocalPosition = new(0, 3.6f * share * (1 - share), -1.7f * share), Ease.OutQuad) { Seconds = 0.55f },
                new MoveStep(share => body.LocalScale = new(1 + 0.15f * MathF.Sin(MathF.PI * share)), Ease.Linear) { Seconds = 0.3f },
                new MoveStep(share => model.Dissolve = share, Ease.InQuad) { Start = 0.3f, Seconds = 0.6f })),
        });
    }

    public void Play(E_AnimFeedbacks kind)
    {
        // The spawn and hit animations are stopped first, because all three move the same model.
        birth?.Stop();
        takeDamage?.Stop();
        (kind switch
        {
            E_AnimFeedbacks.Die => die,
            E_AnimFeedbacks.TakeDamage => takeDamage,
            _ => birth,
        })?.Play();
    }
}
