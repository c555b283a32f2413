namespace Kelvara.Core;

/// <summary>The chamber layouts of Muspelheim. Combat chambers are large because enemies spawn far from the player.</summary>
static class MuspelheimChambers
{
    /// <summary>The first chamber of a run: an open court with a central pavement and no traps other than lava.</summary>
    public static readonly ChamberPlan EmberCourt = new ChamberPlan("Ember Court", seed: 7, Footprint.Box(0, 0, 90, 90, corner: 22))
        .Pool(Footprint.Circle(-27, 17, 5.5f))
        .Pool(Footprint.Circle(26, -21, 5) + Footprint.Circle(30, -17, 3.5f))
        .Pave(0, 0, 9)
        .Pave(-24, -22, 5)
        .Pave(25, 22, 5)
        .Crack(0.8f, (-44, 9), (-22, 4), (-11, 9.5f), (2, 12), (13, 7), (26, 9.5f), (44, 4))
        .Crack(0.6f, (-38, -18), (-19, -11), (-10, -11.5f), (1, -20), (4, -43))
        .Ring("pillar", 6, 12, angle: 37.5f)    // The eight directions of the keyboard stay free.
        .Ring("brazier", 6, 10.4f, angle: 7.5f)
        .Ring("rune_stone", 4, 22, angle: 45, scale: 1.3f)
        .Ring("brazier", 3, 6, x: -24, z: -22)
        .Ring("brazier", 3, 6, x: 25, z: 22)
        .Scatter("basalt_columns", 12, clear: 18)
        .Scatter("floor_rubble", 14, clear: 10)
        .Scatter("brazier", 8, clear: 24);

    /// <summary>A combat chamber with shipwrecks on blue-grey stone.</summary>
    public static readonly ChamberPlan StrandedFleet = new ChamberPlan("Stranded Fleet", seed: 21, Footprint.Box(0, 0, 92, 90, corner: 12))
    {
        Stones = [0x34404f, 0x3d4b5c, 0x46566a, 0x38475a],
        Lighting = new()
        {
            Sky = new(0.26f, 0.40f, 0.62f),
            Ground = new(0.30f, 0.20f, 0.22f),
            Fog = new(0.030f, 0.040f, 0.075f),
            Sun = new(1.35f, 1.22f, 1.12f),
        },
    }
        .Pool(Footprint.Path(7, (-45, -12), (-31, -15), (-22, -27), (-20, -45)))
        .Pool(Footprint.Path(7, (45, 14), (32, 17), (24, 28), (22, 45)))
        .Pave(0, 0, 6.5f)
        .Crack(0.5f, (-22, 34), (-13, 22), (-14, 10), (-24, 2), (-42, 4))
        .Crack(0.5f, (20, -38), (14, -24), (15, -10), (27, -4), (43, -6))
        .Put("ship_wreck", -8, 9, turn: 10, scale: 2.4f)
        .Put("ship_wreck", 11, 7.5f, turn: -62, scale: 2.1f)
        .Put("ship_wreck", 9, -17, turn: 140, scale: 2.3f)
        .Put("ship_wreck", -29, 26, turn: 80, scale: 2.4f)
        .Put("dragon_skull", -10, -4, turn: 50, scale: 1.6f)
        .Put("dragon_skull", 31, -20, turn: -130, scale: 1.7f)
        .Ring("torch", 5, 7.6f, angle: 36)
        .Scatter("floor_bones", 16, clear: 7)
        .Scatter("basalt_low", 9, clear: 16)
        .Scatter("torch", 9, clear: 14)
        .Reserve("jars", 1, clear: 6, within: 24).Reserve("crates", 3, clear: 6, within: 24)
            .Reserve("egg", 2, clear: 9, within: 26).Reserve("spikes", 7, clear: 7, within: 32);

    /// <summary>A combat chamber with crystals, glowing mushrooms and trees.</summary>
    public static readonly ChamberPlan GlowingGrove = new ChamberPlan("Glowing Grove", seed: 34,
        Footprint.Circle(-18, 6, 29) + Footprint.Circle(18, -6, 29) + Footprint.Circle(8, 24, 21) + Footprint.Circle(-8, -24, 21))
    {
        Stones = [0x32464f, 0x3a5359, 0x415a62, 0x364c54],
        Lighting = new()
        {
            Sky = new(0.26f, 0.52f, 0.58f),
            Ground = new(0.22f, 0.22f, 0.30f),
            Fog = new(0.018f, 0.050f, 0.060f),
            Sun = new(1.25f, 1.20f, 1.05f),
        },
    }
        .Pool(Footprint.Circle(-26, -5, 4.5f) + Footprint.Circle(-21, -8, 4))
        .Pool(Footprint.Circle(25, 6, 4.5f))
        .Pave(-16, 12, 5)
        .Pave(17, -12, 5)
        .Crack(0.45f, (-44, 12), (-30, 15), (-22, 23), (-7, 25), (-1, 42))
        .Crack(0.45f, (44, -12), (31, -15), (23, -23), (7, -25), (0, -42))
        .Put("yggdrasil_tree", -16, 12, scale: 1.7f)
        .Put("yggdrasil_tree", 17, -12, scale: 1.7f)
        .Ring("rune_stone", 5, 8, angle: 12, x: -16, z: 12)
        .Ring("rune_stone", 5, 8, angle: 40, x: 17, z: -12)
        .Scatter("rune_crystals", 16, clear: 8, scale: 1.3f)
        .Scatter("ember_caps", 18, clear: 5, scale: 1.4f)
        .Scatter("dead_tree", 10, clear: 10, scale: 1.1f)
        .Scatter("ember_moss", 16, clear: 4, scale: 1.3f)
        .Reserve("jars", 3, clear: 6, within: 24).Reserve("egg", 4, clear: 9, within: 26).Reserve("spikes", 6, clear: 7, within: 32);

    /// <summary>A combat chamber in a ruined hall, with broken walls and pillars as obstacles.</summary>
    public static readonly ChamberPlan FallenHall = new ChamberPlan("Fallen Hall", seed: 48,
        Footprint.Box(0, 0, 94, 78, corner: 5) + Footprint.Box(0, 0, 54, 92, corner: 5))
    {
        Stones = [0x3f424d, 0x494d59, 0x535864, 0x434651],
        Lighting = new()
        {
            Sky = new(0.32f, 0.37f, 0.52f),
            Ground = new(0.40f, 0.22f, 0.16f),
            Fog = new(0.045f, 0.036f, 0.050f),
            Sun = new(1.50f, 1.26f, 0.98f),
        },
    }
        .Pool(Footprint.Box(-31, 0, 7, 22, corner: 2))
        .Pool(Footprint.Box(31, 0, 7, 22, corner: 2))
        .Pave(0, 0, 7.5f)
        .Crack(0.5f, (-46, 30), (-28, 24), (-15, 27), (0, 18.5f), (14, 27), (30, 24), (46, 31))
        .Crack(0.5f, (-46, -30), (-24, -26), (-9, -21), (8, -23), (25, -28), (46, -27))
        .Put("pillar", -9, 12).Put("pillar", 9, 12).Put("pillar_broken", -9, -12, turn: 40).Put("pillar", 9, -12)
        .Put("pillar", -18, 12).Put("pillar_broken", 18, 12, turn: 200).Put("pillar", -18, -12).Put("pillar_broken", 18, -12, turn: 110)
        .Put("wall_broken", -13.5f, 19, turn: 8).Put("wall", -21, 19).Put("wall_broken", 13.5f, 19, turn: -6).Put("wall", 21, 19)
        .Put("wall", -15, -19.5f).Put("wall_broken", 16, -19.5f, turn: 180)
        .Put("stone_arch", 0, 21, scale: 1.5f)
        .Put("statue", -5.5f, 24, turn: 15, scale: 1.5f).Put("statue", 5.5f, 24, turn: -15, scale: 1.5f)
        .Put("banner", -13, 12.5f).Put("banner", 13, 12.5f)
        .Ring("brazier", 4, 8.8f, angle: 45)
        .Scatter("floor_rubble", 22, clear: 9, scale: 1.3f)
        .Scatter("pillar_broken", 7, clear: 22)
        .Scatter("brazier", 8, clear: 18)
        .Reserve("jars", 2, clear: 6, within: 24).Reserve("crates", 1, clear: 6, within: 24)
            .Reserve("egg", 2, clear: 9, within: 26).Reserve("spikes", 7, clear: 7, within: 32);

    /// <summary>The mini-boss chamber: a round pit with a ring of cages.</summary>
    public static readonly ChamberPlan GuardiansPit = new ChamberPlan("Guardian's Pit", seed: 55, Footprint.Circle(0, 0, 38))
    {
        Stones = [0x37304a, 0x413958, 0x4b4264, 0x3a334f],
        Lighting = new()
        {
            Sky = new(0.34f, 0.30f, 0.60f),
            Ground = new(0.40f, 0.12f, 0.20f),
            Fog = new(0.070f, 0.014f, 0.062f),
            Sun = new(1.40f, 1.15f, 1.0f),
        },
    }
        .Pool(Footprint.Circle(-27, -2, 5)).Pool(Footprint.Circle(27, -2, 5)).Pool(Footprint.Circle(0, -27, 5))
        .Pave(0, 0, 12)
        .Crack(0.6f, (-13, 3), (-18, 9), (-20, 18), (-30, 26))
        .Crack(0.6f, (13, 3), (18, 9), (20, 18), (30, 26))
        .Crack(0.6f, (-3, -13), (-9, -20), (-16, -22), (-20, -34))
        .Ring("cage", 8, 17.5f, angle: 22.5f, scale: 1.2f)
        .Ring("fire_vent", 6, 26.5f, angle: 30)
        .Ring("torch", 12, 13.4f, angle: 15)
        .Put("gate", 0, 37.2f, scale: 1.7f)    // Nobody fits behind it.
        .Scatter("floor_bones", 18, clear: 13, scale: 1.2f)
        .Scatter("basalt_wide", 8, clear: 28)
        .Reserve("crates", 2, clear: 13, within: 30).Reserve("spikes", 5, clear: 13, within: 30);

    /// <summary>The final boss's chamber: an open arena in front of his throne.</summary>
    public static readonly ChamberPlan ThroneOfFire = new ChamberPlan("Throne of Fire", seed: 66, Footprint.Box(0, 0, 64, 60, corner: 16))
    {
        Stones = [0x2b2a3a, 0x333245, 0x3b3a50, 0x2e2c3e],
        Lighting = new()
        {
            Sky = new(0.29f, 0.32f, 0.56f),
            Ground = new(0.62f, 0.20f, 0.10f),
            Fog = new(0.080f, 0.022f, 0.026f),
            Sun = new(1.45f, 1.20f, 0.98f),
            LavaGlow = new(1.2f, 0.30f, 0.05f),
        },
    }
        .Pave(0, 0, 14)
        .Crack(1.1f, (-32, 8), (-20, 7), (-16, 12), (-7, 16), (7, 16), (16, 12), (20, 7), (32, 8))
        .Crack(0.9f, (-31, -12), (-19, -9), (-12, -16), (0, -17), (12, -16), (19, -9), (31, -12))
        .Put("boss_throne", 0, 27.3f, scale: 1.7f)    // Nobody fits behind it.
        .Put("statue", -9, 25.5f, turn: 12, scale: 2).Put("statue", 9, 25.5f, turn: -12, scale: 2)
        .Put("banner", -5.5f, 26.5f, scale: 1.5f).Put("banner", 5.5f, 26.5f, scale: 1.5f)
        .Ring("pillar", 6, 23.5f, angle: 30, scale: 1.3f)
        .Ring("brazier", 10, 19.5f, angle: 18, scale: 1.2f)
        .Put("dragon_skull", -22, -20, turn: 45, scale: 1.7f).Put("dragon_skull", 22, -20, turn: -45, scale: 1.7f)
        .Scatter("floor_bones", 8, clear: 15)
        .Reserve("jars", 2, clear: 12, within: 26);

    /// <summary>The endless chamber: a round arena with two rings of curved lava pools.</summary>
    public static readonly ChamberPlan Maelstrom = new ChamberPlan("Maelstrom", seed: 77, Footprint.Circle(0, 0, 46))
    {
        Stones = [0x35344a, 0x3e3d57, 0x474664, 0x393850],
        Lighting = new()
        {
            Sky = new(0.32f, 0.36f, 0.70f),
            Ground = new(0.34f, 0.14f, 0.28f),
            Fog = new(0.034f, 0.020f, 0.090f),
            Sun = new(1.30f, 1.10f, 1.15f),
        },
    }
        .Pool(Arc(24, 12)).Pool(Arc(24, 132)).Pool(Arc(24, 252))
        .Pool(Arc(38, 72)).Pool(Arc(38, 192)).Pool(Arc(38, 312))
        .Pave(0, 0, 10)
        .Crack(0.6f, (9, 7), (17, 6), (26, -1), (34, -10), (36, -26))
        .Crack(0.6f, (-10.5f, 4), (-13, 12), (-12, 23), (-8, 34), (5, 45))
        .Crack(0.6f, (2, -11), (-4, -18), (-14, -22), (-26, -24), (-40, -19))
        .Ring("stone_arch", 3, 16, angle: 70, scale: 1.4f)
        .Ring("rune_stone", 9, 11.4f, angle: 20, scale: 1.2f)
        .Ring("rune_crystals", 6, 30.5f, angle: 12, scale: 1.5f)
        .Scatter("torch", 12, clear: 17)
        .Scatter("basalt_columns", 9, clear: 22)
        .Scatter("floor_rubble", 14, clear: 12)
        .Reserve("jars", 2, clear: 10, within: 26).Reserve("crates", 2, clear: 10, within: 26)
            .Reserve("egg", 3, clear: 12, within: 30).Reserve("spikes", 6, clear: 10, within: 32);

    /// <summary>The prophet's chamber.</summary>
    public static readonly ChamberPlan ProphetsSeat = new ChamberPlan("Prophet's Seat", seed: 88, Footprint.Circle(0, 0, 15) + Footprint.Circle(0, 7, 12))
    {
        Stones = [0x33405a, 0x3b4b68, 0x455776, 0x374661],
        Lighting = new()
        {
            Sky = new(0.34f, 0.52f, 0.86f),
            Ground = new(0.26f, 0.20f, 0.34f),
            Fog = new(0.020f, 0.034f, 0.085f),
            Sun = new(1.30f, 1.22f, 1.20f),
        },
    }
        .Pave(0, 1.5f, 7.5f)
        .Put("prophet_seat", 0, 8.5f, scale: 1.3f)
        .Put("prophet_bowl", 0, 4.6f, scale: 1.3f)
        .Put("yggdrasil_tree", -8, 11, scale: 1.9f).Put("yggdrasil_tree", 8.5f, 10, turn: 70, scale: 1.6f)
        .Put("rune_stone", -5, 7.5f, turn: 20, scale: 1.5f).Put("rune_stone", 5, 7.5f, turn: -20, scale: 1.5f)
        .Put("rune_crystals", -10, 3, scale: 1.4f).Put("rune_crystals", 10.5f, 2, turn: 90, scale: 1.4f)
            .Put("rune_crystals", -9, -8).Put("rune_crystals", 8.5f, -9)
        .Put("torch", -3.4f, 9.5f).Put("torch", 3.4f, 9.5f).Put("brazier", -8.5f, -2).Put("brazier", 8.5f, -2)
        .Scatter("ember_moss", 6, clear: 9);

    /// <summary>The blacksmith's chamber.</summary>
    public static readonly ChamberPlan Smithy = new ChamberPlan("Smithy", seed: 99, Footprint.Box(0, 0, 30, 25, corner: 4))
    {
        Stones = [0x493a38, 0x564541, 0x62504a, 0x4f403c],
        Lighting = new()
        {
            Sky = new(0.36f, 0.30f, 0.46f),
            Ground = new(0.52f, 0.24f, 0.12f),
            Fog = new(0.100f, 0.038f, 0.018f),
            Sun = new(1.70f, 1.22f, 0.80f),
        },
    }
        .Pool(Footprint.Box(-11, 3, 7, 9, corner: 1))
        .Pave(0, 0, 6)
        .Crack(0.5f, (-15, -7), (-8, -8), (-2, -7), (6, -9.5f), (15, -7))
        .Put("forge", 0, 8.6f, scale: 1.35f)
        .Put("anvil", 2.6f, 5.2f, turn: 25, scale: 1.4f)
        .Put("tool_rack", -4.6f, 8.6f, scale: 1.4f).Put("weapon_rack", 5, 8.8f, scale: 1.4f).Put("weapon_rack", 8.6f, 8.2f, turn: -20, scale: 1.3f)
        .Put("barrel", -4, 5.4f, scale: 1.2f).Put("crate", 10.5f, 4.5f, turn: 20, scale: 1.3f).Put("crate", 11.6f, 2.6f, turn: 65, scale: 1.1f)
        .Put("chest_gold", 9, 5.6f, turn: -25, scale: 1.2f).Put("jar_tall", 11.8f, 6.2f, scale: 1.3f).Put("jar", 12.2f, 4, scale: 1.2f)
        .Put("pillar", -11.5f, -9).Put("pillar", 11.5f, -9)
        .Put("brazier", -6.8f, 1.5f).Put("brazier", 7.4f, 1.5f).Put("brazier", 0, -7.6f)
        .Scatter("floor_rubble", 4, clear: 7);

    /// <summary>Returns the shape of a lava pool that curves around the chamber's centre.</summary>
    static Footprint Arc(float radius, float angle)
    {
        var line = new Vector2[7];
        for (int i = 0; i < line.Length; i++)
        {
            var at = Maths.Forward(angle + i * 9) * radius;
            line[i] = new(at.X, at.Z);
        }

        return Footprint.Path(7.5f, line);
    }
}
