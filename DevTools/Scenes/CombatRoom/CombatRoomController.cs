using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>Casts one zone after another at the player, and revives the player after a death.</summary>
sealed class CombatRoomController(PlayerCharacter player, SceneObject spawnPoint, DamageObjectManager fireStrip) : GameController
{
    const float Warning = 1.1f, Damage = 14;

    /// <summary>Seconds before the first zone, which leave time to look around.</summary>
    const float FirstZone = 2;

    bool isStarted;

    public override bool IsInGameplay => isStarted;
    public override MapType MapType => MapType.Normal;
    public override SceneObject PlayerSpawnPoint => spawnPoint;
    public override event IChamberController.EndChamberAction OnEndChamber { add { } remove { } }

    protected override void OnStart()
    {
        World.Navigation.Rebuild();
        player.OnDie += Revive;
        Run(Begin());
    }

    protected override void OnFrame()
    {
        if (isStarted && Time.Delta > 0) player.ActiveStatus();
    }

    new IEnumerator<Wait> Begin()
    {
        var data = GameCore.PlayerData;
        var character = GameDataCenter.CharacterConfigDatabase.GetById("PC001");
        if (character == null) yield break;
        GameCore.ItemCollector.InitializePools();
        data.Initialize(character);
        GameCore.AbilityManager.AddWeapon(GameDataCenter.Assets.Get<WeaponConfigSO>("W001"));
        yield return Wait.For(SetUp());
        isStarted = true;
        player.isDie = false;
        ActionManager.OnStartChamber?.Invoke();
        ActionManager.OnStartGameController?.Invoke();
        yield return Wait.Seconds(FirstZone);
        for (int i = 0; ; i++)
        {
            if (i % 10 == 4) fireStrip.TestSystem();
            if (!player.IsDead()) Cast(i % 5);
            yield return Wait.Seconds(Warning + 1.2f);
        }
    }

    IEnumerator<Wait> SetUp()
    {
        var camera = CameraManager.Instance.MainCameraController;
        camera?.SetCameraTarget(player.Object);
        yield return Wait.For(player.Initialize(GameCore.PlayerData));
        camera?.StartZoomOut(0);
        player.WieldingWeapons?.SetWeaponAttack(true);
    }

    void Cast(int kind)
    {
        var at = player.Object.Position;
        var away = Maths.Turn(Effects.Random.Range(0f, 360f));
        var from = at - Vector3.Transform(Vector3.UnitZ, away) * 4;
        DoDamageInstance zone = kind switch
        {
            0 => DoDamageExtension.DoSphereDamage(null, 0.2f, Damage, at, radius: 3),
            1 => DoDamageExtension.DoAreaDamage(null, 0.2f, Damage, from, new(2.4f, 2, 9)).SetDamageRotation(away),
            2 => DoDamageExtension.DoDonutDamage(null, 0.2f, Damage, at + new Vector3(1.5f, 0, 0), radius: 6, holdRadius: 2.5f),
            3 => DoDamageExtension.DoArrowDamage(null, 0.2f, Damage, from, new(2, 2, 10)).SetDamageRotation(away),
            _ => DoDamageExtension.DoAreaDamage(null, 1, Damage / 3, at, new(5, 2, 5), reCenter: true).SetDamageCount(3),
        };
        zone.ShowDamageIndicator(Warning).SetParticle(EffectTemplates.Burst("fire_burst"), Warning + 0.3f, ParticleMode.OnIndicatorEnd);
    }

    void Revive(BaseCharacter character, DamageCauseType cause) => Run(Revive());

    IEnumerator<Wait> Revive()
    {
        ShakePreset.PlayerDie();
        player.PlayerController.PlayDeadAnim();
        player.PlayerDieVolume?.FadeIn(VolumeLook.Defeat, 1.5f);
        yield return Wait.RealSeconds(2);
        player.Object.Active = false;
        yield return Wait.For(SetUp());
        player.ActivateInvulnerabilityForSecond(new(3, isShowPopupText: true, isBossIgnore: false));
        ActionManager.OnPlayReviveEffect?.Invoke();
        (player.BaseStatusVFX as PlayerStatusVFX)?.Revive();
        yield return Wait.Seconds(1);
        ActionManager.OnAfterRevival?.Invoke();
    }
}
