using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Spawns the weapon model that floats beside the player. Each combat chamber gets a new model.</summary>
public sealed class WeaponSocket : Component
{
    const float ShowDelay = 2;

    int destroyTime;

    public required SceneObject weaponSpawnPos { get; init; }
    public SceneObject? spawnWeapon { get => field.Alive(); private set; }
    public FollowAnimation? FollowAnimation { get => field.Alive(); private set; }

    protected override void OnEnable() { if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded += ShowWeaponAfterLoad; }

    protected override void OnDisable()
    {
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded -= ShowWeaponAfterLoad;
        if (CoreGameManager.hasInstance) DestroyCurrentWeapon();
    }

    public void Init(ObjectTemplate? template)
    {
        var old = FollowAnimation;
        if (spawnWeapon != null)
        {
            RemoveCurrentWeapon();
            FollowAnimation = null;
        }

        if (template != null && GameCore.CurrentChamberController?.MapType is not (MapType.Prophet or MapType.Blacksmith)) Spawn(template);
        old?.CheckWeaponSocket(this);
    }

    /// <summary>Creates the model under the chamber instead of the player, so that it is destroyed with the chamber.</summary>
    void Spawn(ObjectTemplate template)
    {
        var model = spawnWeapon = template.Create();
        if (GameCore.CurrentChamberController?.PlayerSpawnPoint.Alive() is { Owned: true } chamber) chamber.Add(model);
        else World.Add(model);
        model.Position = weaponSpawnPos.Position;
        model.Rotation = weaponSpawnPos.Rotation;
        if (model.Get<FollowAnimation>() is not { } follow) return;
        FollowAnimation = follow;
        follow.SetTarget(weaponSpawnPos, Object.Get<PlayerCharacter>());
        follow.Enabled = true;
        follow.ResetValue();
    }

    /// <summary>Releases the current model, which then drops. Where the player is
    /// initialised twice in one chamber, the first model is destroyed instead.</summary>
    public void RemoveCurrentWeapon()
    {
        bool isSetUpTwice = (GameCore.CurrentFloor == 1 && GameCore.PlayerData.AbleToBoostStat) || GameCore.RunProgressionData is { IsEndless: true };
        if (isSetUpTwice && destroyTime == 0)
        {
            destroyTime = 1;
            spawnWeapon?.Destroy();
        }

        spawnWeapon = null;
    }

    /// <summary>Destroys the current model. Does nothing during a fight.</summary>
    public void DestroyCurrentWeapon()
    {
        if (GameCore.CurrentChamberController is not { IsInGameplay: false }) return;
        spawnWeapon?.Destroy();
        spawnWeapon = null;
    }

    public void DisableOldWeapon() { if (FollowAnimation is { } follow) follow.Enabled = false; }

    public void PlayWeaponDeadAnim() => FollowAnimation?.WeaponDeadAnimation();

    void ShowWeaponAfterLoad(MapType mapType) { if (mapType != MapType.Boss) Run(ShowWeaponAfterLoad()); }

    IEnumerator<Wait> ShowWeaponAfterLoad()
    {
        if (spawnWeapon is { } model)
        {
            model.Active = true;
            FollowAnimation?.FadeWeaponOut(model, duration: 0, autoShow: false);
        }

        yield return Wait.Seconds(ShowDelay);
        FollowAnimation?.ShowWeapon();
    }
}
