/*
 * Puts the development scene together: arena, embers, player, enemies, camera, fight and HUD.
 * Build makes the fight first, because the player and the enemies take it in their constructors,
 * and adds it to the scene only after them. DevelopmentCamera then follows the player with a soft
 * lag and shakes when the fight asks for it.
 */
using Kelvara.Engine.Drawing;
using Kelvara.Engine.Ui;

namespace Kelvara.DebugTools;

/// <summary>Shows everything at once: an arena, a player under control, forty enemies, effects, texts, buttons, sound.
/// The first thing that runs on a new machine, and the place to look at a new effect.</summary>
public static class DevelopmentScene
{
    const int Enemies = 40;

    /// <summary>
    /// Dealt out in turn: forty enemies make four rounds of these ten entries. A kind listed twice,
    /// such as flame_fiend, comes eight times.
    /// </summary>
    static readonly string[] kinds = ["spicy_dog", "flame_fiend", "enigma", "cherry_assassin", "ember_pear", "firemelon_specter", "pepper_elemental", "tanngrisnirpep", "flame_fiend", "bjorn_flame"];

    static readonly ChamberPlan court = new ChamberPlan("Ember Court", seed: 7, Footprint.Box(0, 0, 82, 82, corner: 20))
        .Pool(Footprint.Circle(-25, 15, 6))
        .Pool(Footprint.Circle(24, 19, 4.5f) + Footprint.Circle(27, 14, 3))
        .Pool(Footprint.Circle(22, -22, 6))
        .Pave(0, 0, 8.5f)
        .Crack(0.85f, (-40, 7), (-20, 3), (-9.5f, 8.5f), (2, 11), (13, 6.5f), (25, 9), (40, 4))
        .Crack(0.75f, (-36, -20), (-17, -9), (-9, -10.5f), (1, -19), (4, -38))
        .Crack(0.6f, (12, 7), (14, -3), (10, -12), (22, -17))
        .Ring("pillar", 6, 13.5f, angle: 30)
        .Ring("brazier", 6, 9.6f)
        .Ring("rune_stone", 4, 21, angle: 45, scale: 1.3f)
        .Scatter("basalt_columns", 16, clear: 17)
        .Scatter("brazier", 8, clear: 24);

    public static void Build(Scene scene)
    {
        scene.Add(ChamberView.Build(court));
        var embers = new SceneObject("Embers");
        embers.Add(new ParticleEffect("embers"));
        scene.Add(embers);

        var fight = new DevelopmentFight();
        var player = DevelopmentPlayer.Build(fight);
        // Player and fight need each other, so the fight gets its player here, before its OnStart
        // can run.
        fight.Player = player.Require<DevelopmentPlayer>();
        scene.Add(player);
        for (int i = 0; i < Enemies; i++) scene.Add(DevelopmentEnemy.Build(kinds[i % kinds.Length], fight));

        var rig = new SceneObject("Camera");
        rig.Add(new GameCamera());
        rig.Add(new DevelopmentCamera(player));
        scene.Add(rig);
        var director = new SceneObject("Fight");
        director.Add(fight);
        // Added after the enemies and the camera, since OnStart of the fight looks for both.
        scene.Add(director);

        var canvas = new UiCanvas(1920, 1080);
        canvas.Add(new DevelopmentHud(court.Name, fight));
        scene.Add(canvas.Object);
    }
}

/// <summary>Looks down on the player from the south.</summary>
sealed class DevelopmentCamera(SceneObject target) : Component
{
    const float Distance = 12, Pitch = 55;

    Vector3 focus;
    float shake;

    /// <summary>From 0 to 1; small hits stay small.</summary>
    public void Shake(float strength) => shake = MathF.Min(1, shake + strength);

    protected override void OnEnable()
    {
        // Starts at the target, so the picture does not glide in from elsewhere when the camera is
        // enabled.
        focus = target.Position + Vector3.UnitY;
        OnLateFrame();
    }

    protected override void OnLateFrame()
    {
        // Closes the same share of the gap in equal time at any frame rate, about 45 percent in
        // 0.1 s.
        focus = Vector3.Lerp(focus, target.Position + Vector3.UnitY, 1 - MathF.Exp(-Time.Delta * 6));
        // A full shake dies away in about 0.6 s.
        shake = MathF.Max(0, shake - Time.Delta * 1.6f);
        // Squaring keeps weak shakes small: 0.22 moves the camera by at most 0.02 per axis, a full
        // 1 by 0.4.
        float t = (float)Time.Now, strength = shake * shake * 0.4f;
        // Three different frequencies keep the axes from swinging in step.
        var at = focus + new Vector3(MathF.Sin(t * 61), MathF.Sin(t * 53 + 1), MathF.Sin(t * 47 + 2)) * strength;
        Object.Rotation = Maths.Euler(Pitch, 0, 0);
        // Needs the rotation set just above, because Forward follows from it.
        Object.Position = at - Object.Forward * Distance;
    }
}
