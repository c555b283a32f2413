using Kelvara.Engine.Ui;

namespace Kelvara.Engine.Drawing;

/// <summary>Everything of one world that is to be seen, in lists that the renderer walks after each frame.
/// Reach it with <c>World.Single&lt;Drawables&gt;()</c>.</summary>
public sealed class Drawables
{
    public List<ModelView> Models { get; } = [];
    public List<ParticleEffect> Effects { get; } = [];
    public List<Trail> Trails { get; } = [];
    public List<PointLight> Lights { get; } = [];
    public List<GroundIndicator> Indicators { get; } = [];
    public List<WorldText> Texts { get; } = [];
    public List<WorldPicture> Pictures { get; } = [];
    public List<GameCamera> Cameras { get; } = [];
    public List<Atmosphere> Atmospheres { get; } = [];
    public List<PostVolume> Volumes { get; } = [];
    /// <summary>Drawn over the world, one after the other.</summary>
    public List<UiCanvas> Canvases { get; } = [];

    /// <summary>Large pictures that a fight will show. The renderer loads them now, so that their first frame does not stutter.</summary>
    public HashSet<Sprite> SpritesToLoad { get; } = [];

    /// <summary>Particles and lightning in flight. Only a renderer steps them: without one they cost nothing.</summary>
    public ParticleSystem Particles { get; } = new();

    /// <summary>The camera that shows the world: the one switched on last.</summary>
    public GameCamera? Camera => Cameras.Count > 0 ? Cameras[^1] : null;

    /// <summary>The window's size in pixels; the renderer keeps it up to date.</summary>
    public Vector2 ScreenSize { get; set; } = new(1920, 1080);

    /// <summary>How long lava and flames have moved on while the game's time stood still.</summary>
    public double StillSeconds { get; set; }

    /// <summary>The player's choice: weapons are drawn with their outline.</summary>
    public bool OutlinesWeapons { get; set; } = true;

    /// <summary>Whom walls, pillars and smoke must not hide, or nobody. A ring on the ground marks it.</summary>
    public SceneObject? Subject { get; set; }

    /// <summary>Plays an effect once at a place, without an object for it.</summary>
    public void Burst(string effect, Vector3 at, Vector3 ahead = default, float scale = 1) => Particles.Burst(effect, at, ahead, scale);

    internal void StepAnimators(float seconds)
    {
        // PERF: what has no clips, such as stones and coins, has nothing to play.
        for (int i = 0; i < Models.Count; i++) if (Models[i].Model is not { Clips.Length: 0 }) Models[i].Animator.Update(seconds);
    }
}
