/*
 * Registers the sounds of the development fight and holds the references by which they are played.
 * DevelopmentFight calls Start before it creates the music or plays an effect. Start itself only
 * registers the music; the fight creates and starts the instance. It also makes the camera the
 * listener and the player the object for attenuation.
 */
using Kelvara.Engine.Drawing;

namespace Kelvara.DebugTools;

/// <summary>The sounds of the development scene.</summary>
static class DevelopmentSounds
{
    /// <summary>
    /// These names link to the entries added in Start, so a rename has to be made in both places.
    /// </summary>
    public static readonly EventReference
        Music = EventReference.Of("Development music"), Swing = EventReference.Of("Development swing"), Critical = EventReference.Of("Development critical"),
        Death = EventReference.Of("Development death"), Fire = EventReference.Of("Development fire"), Coin = EventReference.Of("Development coin");

    /// <summary>Makes them known and starts the music.</summary>
    public static void Start(World world, SceneObject player)
    {
        Add("Development swing", "SFX_WEAPON_HAMMER_COMBO3", volume: 0.6f);
        Add("Development critical", "SFX_CRITICAL_HIT", volume: 0.7f);
        Add("Development death", "SFX_ENEMY_DEATH", volume: 0.6f);
        Add("Development fire", "SFX_WEAPON_MAGIC_EFFECT_FIREBALL", volume: 0.7f);
        Add("Development coin", "SFX_ITEM_PICKUP_COIN", volume: 0.4f);
        world.Sound.Add(new() { Name = "Development music", Bus = SoundBus.Music, Files = ["music/CHAMBER_COMBAT_2.ogg"], Loop = true, IsStreamed = true, FadeOutSeconds = 1 });
        (world.Sound.Listener, world.Sound.AttenuationObject) = (world.Single<Drawables>().Camera?.Object, player);

        // Settings that the five effects share; the music differs in nearly all of them and is
        // added on its own.
        void Add(string name, string file, float volume) =>
            world.Sound.Add(new() { Name = name, Files = [$"effects/{file}.ogg"], Volume = volume, PitchSpread = 0.08f, IsSpatial = true, MostAtOnce = 4 });
    }
}
