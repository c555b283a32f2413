/*
 * Assembles the player from components and child objects. The parameterless Build fetches two
 * effect assets and passes them to the other overload, which creates the object inactive, fills it
 * and returns it. The helpers attach a named child and return either that child or the component
 * placed on it, so the results can be assigned straight to the character's members.
 */
using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>Builds the player's scene object. The chosen character's model is added when it is first initialised.</summary>
public static class PlayerTemplate
{
    const float Radius = 0.45f, Height = 1.8f;

    /// <summary>Builds the player object. It stays inactive until it is initialised.</summary>
    public static SceneObject Build()
    {
        var assets = GameDataCenter.Assets;
        return Build(assets.Get<BuffEffectSO>("player"), assets.Get<BaseStatusEffectSO>("life_steal"));
    }

    public static SceneObject Build(BuffEffectSO buffs, BaseStatusEffectSO lifeSteal)
    {
        var player = new SceneObject("Player", Layers.Player) { Active = false };
        player.Add(new CharacterController(Radius, Height) { Solids = Layers.Mask(Layers.Ground, Layers.Obstruction, Layers.PropInteract) });
        player.Add(new CharacterShaderController());
        player.Add(new DistanceChangeTracker());
        player.Add(new WeaponSocket { weaponSpawnPos = Child(player, "WeaponPlace", at: new(0.95f, 0.75f, -0.25f)) });

        // The initializers run in order and attach each part as they go, so the character receives
        // parts that already belong to the player or its children.
        var character = new PlayerCharacter
        {
            PlayerController = player.Add(new PlayerController()),
            playerInteraction = player.Add(new PlayerInteraction()),
            buffManager = player.Add(new BuffManager(buffs)),
            Appearance = player.Add(new PlayerAppearance { model = Child(player, "Model") }),
            popupDamageNumber = Child(player, "DamageNumbers").Add(new PopUPDamageNumber()),
            dashTriggerDamage = BuildDash(player),
            abilityContainer = Child(player, "Abilities"),
            dieVolume = BuildVolume(player, "DieVolume", new PostVolume(), swims: true),
            winVolume = BuildVolume(player, "WinVolume", new PostVolume { Exposure = 1.2f, Edge = Color.Hex(0xffd24a) }),
            BaseStatusVFX = player.Add(new PlayerStatusVFX
            {
                dashTrail = Child(player, "DashTrail", at: new(0, 0.8f, 0)).Add(new Trail
                {
                    Width = 0.9f,
                    Seconds = 0.22f,
                    Color = Color.Hex(0x3fe0d8),
                    Emitting = false,
                }),
            }),
        };
        // The effect is set before the character joins the object.
        character.SetPassiveEffect(lifeSteal);
        player.Add(character);
        player.Add(new PlayerSoundEventListener());
        player.Add(new PlayerWeaponSoundEventListener());
        return player;
    }

    static DashTriggerDamage BuildDash(SceneObject player)
    {
        var dash = Child(player, "DashDamage");
        dash.Layer = Layers.Player;
        // Starts disabled, so it must be switched on before it can hit anything. With radius 1.3
        // and its centre raised by 1, it reaches from -0.3 to 2.3 in height, relative to the
        // child.
        var sphere = dash.Add(new Collider(Shape.Sphere(1.3f)) { IsTrigger = true, IsSwept = true, Offset = new(0, 1, 0), Enabled = false });
        return dash.Add(new DashTriggerDamage { sphereCollider = sphere });
    }

    static VolumeControl BuildVolume(SceneObject player, string name, PostVolume volume, bool swims = false)
    {
        var o = Child(player, name);
        // The animator and the control below share one PostVolume instance, so a change made
        // through either is seen by both.
        if (swims) o.Add(new PaniniProjectionAnimator { volume = volume });
        return o.Add(new VolumeControl { volume = o.Add(volume) });
    }

    static SceneObject Child(SceneObject parent, string name, Vector3 at = default)
    {
        // The position is relative to the parent, and leaving it out puts the child at the
        // parent's origin.
        var child = new SceneObject(name) { LocalPosition = at };
        parent.Add(child);
        return child;
    }
}
