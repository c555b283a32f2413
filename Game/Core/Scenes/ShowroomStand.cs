using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>A stand in the loadout scene that shows one model at a time and caches the others.</summary>
public sealed class ShowroomStand : Component
{
    public const string Dance = "Dance";
    const float PoseSeconds = 5, RestSeconds = 2.5f;

    static readonly string[] poses = ["Pose01", "Pose02", "Pose03"];

    readonly Dictionary<string, SceneObject> models = [];
    string current = "";
    Routine? posing;

    /// <summary>The height above the stand's origin at which the model is placed.</summary>
    public float Height { get; init; }
    /// <summary>The height to which every model is scaled.</summary>
    public required float Fit { get; init; }
    /// <summary>Whether the model bobs up and down, as weapons do.</summary>
    public bool Floats { get; init; }
    /// <summary>The effect that plays when the model changes, or null.</summary>
    public ParticleEffect? ChangeEffect { get; set; }

    public string Current => current;

    SceneObject? Model => models.GetValueOrDefault(current).Alive();
    ModelView? View => Model?.Get<ModelView>();

    /// <summary>Shows a model. Returns false if it is already the current one.</summary>
    public bool Show(string model)
    {
        if (model == current) return false;
        if (Model is { } old) old.Active = false;
        current = model;
        if (Model is { } known) known.Active = true;
        else models[model] = Build(model);
        Pose();
        return true;
    }

    public void ShowModel(bool on)
    {
        if (Model is not { } model || model.Active == on) return;
        model.Active = on;
        if (on) Pose();
    }

    public void PlayChange()
    {
        ChangeEffect?.Restart();
        if (!Object.ActiveInHierarchy) return;
        Tween(0.4f, share => Object.LocalScale = new(0.75f + 0.25f * share), Ease.OutBack).Unscaled();
    }

    public void Play(string clip)
    {
        posing?.Stop();
        View?.Animator.Play(clip, fade: 0.2f);
    }

    /// <summary>Starts cycling through the pose animations, with an idle pause between them.</summary>
    public void Pose()
    {
        posing?.Stop();
        if (Object.ActiveInHierarchy && View is { } view) posing = Run(Pose(view));
    }

    protected override void OnEnable()
    {
        Object.LocalScale = Vector3.One;    // The change animation may have been interrupted.
        Pose();
    }

    protected override void OnFrame()
    {
        if (Floats && Model is { } model) model.LocalPosition = new(0, Height + 0.08f * MathF.Sin((float)Time.RealNow * 1.6f), 0);
    }

    IEnumerator<Wait> Pose(ModelView view)
    {
        int first = current[^1] + 2;    // Different models start with different poses.
        for (int i = 0; ; i++)
        {
            view.Animator.Play(poses[(first + i) % poses.Length], fade: i == 0 ? 0 : 0.35f);
            yield return Wait.Seconds(PoseSeconds);
            view.Animator.Play("Idle", fade: 0.35f);
            yield return Wait.Seconds(RestSeconds);
        }
    }

    SceneObject Build(string model)
    {
        var o = new SceneObject(model) { LocalPosition = new(0, Height, 0) };
        var view = o.Add(new ModelView(model, "showroom"));
        o.Add(new JiggleRig(GameDataCenter.GameConfig.PlayerCharacterJiggleSettings));
        CharacterModelController.AddTo(view).ChangeMeshMaterialForModelShowing();
        if (view.Model is { Height: > 0 } shape) o.LocalScale = new(Fit / shape.Height);
        Object.Add(o);
        return o;
    }
}
