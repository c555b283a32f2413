namespace Kelvara.DevTools;

/// <summary>How well an <see cref="HonestPlayer"/> plays.</summary>
/// <param name="ReactionSeconds">How long a danger is on screen before the player reacts, and the pause between two decisions.</param>
/// <param name="AttentionPercent">The share of danger signs, projectiles and traps that the player notices at all.</param>
/// <param name="DashPercent">The chance to think of the dash when walking is too slow.</param>
/// <param name="Plans">Compares offers, rerolls them and times the god's skill, instead of taking whatever comes.</param>
sealed record PlayerSkill(float ReactionSeconds, float AttentionPercent, float DashPercent, bool Plans)
{
    public static readonly PlayerSkill Novice = new(ReactionSeconds: 0.35f, AttentionPercent: 70, DashPercent: 25, Plans: false);
    public static readonly PlayerSkill Good = new(ReactionSeconds: 0.22f, AttentionPercent: 90, DashPercent: 70, Plans: true);
}
