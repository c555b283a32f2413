using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Player;

/// <summary>Manages the player's model and its spawn and escape animations.</summary>
public sealed class PlayerAppearance : Component
{
    Tween? escapeFeedback;

    /// <summary>Parent of the character's model.</summary>
    public required SceneObject model { get; init; }
    public ObjectTemplate birthVFX { get; init; } = EffectTemplates.Burst("player_birth");
    public ObjectTemplate escapeVFX { get; init; } = EffectTemplates.Burst("player_escape");

    public ModelView? modelObject { get; private set; }
    public Animator? Animator => modelObject.Alive()?.Animator;

    public void ShowModel(string name)
    {
        foreach (var old in model.Children.ToArray()) old.Destroy();
        var body = new SceneObject(name);
        modelObject = body.Add(new ModelView(name, "player") { Outline = 1.25f, Rim = 0.5f });
        body.Add(new JiggleRig(GameDataCenter.GameConfig.PlayerCharacterJiggleSettings));
        CharacterModelController.AddTo(modelObject);
        PlayFaceAnim.AddTo(modelObject);
        model.Add(body);
        Object.Get<CharacterShaderController>()?.CacheMaterials();
    }

    /// <summary>Plays the escape animation, in which the player rises in a beam of light.</summary>
    public void Escape()
    {
        Show(escapeVFX);
        escapeFeedback = World.Tweens.Sequence(model)
            .Append(model.MoveLocalTo(new(0, 0.4f, 0), 0.35f).Ease(Ease.OutCubic))
            .Append(model.MoveLocalTo(new(0, 9, 0), 0.55f).Ease(Ease.InCubic))
            .Join(model.ScaleTo(new Vector3(0.2f, 2.2f, 0.2f), 0.55f).Ease(Ease.InCubic));
        var player = Object.Require<PlayerCharacter>();
        player.WieldingWeapons?.weaponSocket?.FollowAnimation?.FadeWeaponOut(Object, duration: 1, autoShow: false);
        ActionManager.OnPlayerEscape?.Invoke(player);
    }

    protected override void OnEnable()
    {
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded += Appear;
    }

    protected override void OnDisable()
    {
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded -= Appear;
        escapeFeedback?.Stop();
        model.LocalPosition = Vector3.Zero;
        model.LocalScale = Vector3.One;
    }

    /// <summary>Plays the spawn animation in combat chambers, except that of the final boss, which has its own intro.</summary>
    void Appear(MapType mapType)
    {
        if (mapType is not (MapType.Prophet or MapType.Blacksmith or MapType.Boss)) Run(Appear());
    }

    IEnumerator<Wait> Appear()
    {
        var camera = CameraManager.hasInstance ? CameraManager.Instance.MainCameraController : null;
        camera?.SetStartPositon();
        model.LocalScale = new(0.001f);    // Hide the model until the spawn effect plays.
        if (UICanvasManager.hasInstance
            && UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) is { loadingType: UISceneLoading.LoadingType.Main })
        {
            yield return Wait.RealSeconds(0.5f);
        }

        Show(birthVFX);
        model.LocalScale = new(0.3f, 2, 0.3f);
        model.ScaleTo(1, 0.45f).Ease(Ease.OutBack);
        camera?.StartZoomOut(1);
        ActionManager.OnPlayerSpawnedInScene?.Invoke(Object.Require<PlayerCharacter>());
    }

    void Show(ObjectTemplate effect)
    {
        var pool = EffectTemplates.RunPool ?? [];
        Tools.ShowPooled(pool, effect, Object.Position);
    }
}
