using Kelvara.Engine.Ui;

namespace Kelvara.Engine.Drawing;

/// <summary>Lists all visible components of a world for the renderer. Get it with <c>World.Single&lt;Drawables&gt;()</c>.</summary>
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
    /// <summary>The UI canvases, drawn over the scene in list order.</summary>
    public List<UiCanvas> Canvases { get; } = [];

    /// <summary>Large pictures that a fight will show. The renderer loads them now, so that their first frame does not stutter.</summary>
    public HashSet<Sprite> SpritesToLoad { get; } = [];

    /// <summary>The live particles and lightning bolts. Only the renderer updates them, so they cost nothing in headless runs.</summary>
    public ParticleSystem Particles { get; } = new();

    /// <summary>The active camera, which is the last one enabled, or null.</summary>
    public GameCamera? Camera => Cameras.Count > 0 ? Cameras[^1] : null;

    /// <summary>The window's size in pixels; the renderer keeps it up to date.</summary>
    public Vector2 ScreenSize { get; set; } = new(1920, 1080);

    /// <summary>Extra animation time for lava and flames, accumulated while game time was stopped.</summary>
    public double StillSeconds { get; set; }

    /// <summary>The player's setting for drawing outlines around weapons.</summary>
    public bool OutlinesWeapons { get; set; } = true;

    /// <summary>The object that walls, pillars and smoke must not hide, or null. A ring on the ground marks it.</summary>
    public SceneObject? Subject { get; set; }

    /// <summary>Plays a particle effect once at a position, without creating a scene object.</summary>
    public void Burst(string effect, Vector3 at, Vector3 ahead = default, float scale = 1) => Particles.Burst(effect, at, ahead, scale);

    internal void StepAnimators(float seconds)
    {
        // PERF: skip models without animation clips, such as stones and coins.
        for (int i = 0; i < Models.Count; i++) if (Models[i].Model is not { Clips.Length: 0 }) Models[i].Animator.Update(seconds);
    }
}
