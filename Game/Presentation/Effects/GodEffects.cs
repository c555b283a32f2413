using Kelvara.Gods;

namespace Kelvara.Presentation;

/// <summary>A strike out of the sky: the falling part comes down on this object's place, then the impact shows.</summary>
public sealed class God01DealVFX : Component
{
    public required SceneObject vfx { get; init; }
    public required SceneObject hit { get; init; }
    public float vfxDistance { get; init; } = 30;
    public float moveTime { get; init; } = 0.1f;
    public float endTime { get; init; } = 2;

    public void VFXActive()
    {
        StopRoutines();
        RunAndForget(Fall());
    }

    protected override void OnEnable() => vfx.Active = hit.Active = false;

    IEnumerator<Wait> Fall()
    {
        vfx.LocalPosition = Vector3.UnitY * vfxDistance;
        vfx.Active = true;
        yield return vfx.MoveLocalTo(Vector3.Zero, moveTime);
        hit.Active = true;
        yield return Wait.Seconds(endTime - moveTime);
        vfx.Active = hit.Active = false;
    }
}

/// <summary>The slot machine of Frigg's skill. The more of its three reels match, the greater the reward.</summary>
public sealed class SlotMachine : Component
{
    /// <summary>The faces of a reel, a sixth of a turn apart.</summary>
    public enum Symbol { Experience = 0, Damage = 1, Stats = 2, Coins = 3, Shield = 4, Item = 5 }

    const int Symbols = 6;
    const float symbolAngle = 360f / Symbols, BetweenReels = 0.2f;

    static readonly string[] signs =
    [
        "GameInfo_Exp",
        "GameInfo_PhysicalDamage",
        "GameInfo_LevelUp",
        "GameInfo_NorseCoin",
        "GameInfo_Shield",
        "GameInfo_TreasureBox",
    ];
    static readonly float[] signSizes = [64, 88, 116];    // by level

    readonly float[] angles = new float[3];    // kept here, because the angle cannot be read back from a rotation

    public required SceneObject[] slot { get; init; }

    /// <summary>The reward's icon above the machine. It is shown when the last reel stops.</summary>
    public required WorldPicture icon { get; init; }
    public required GainExpVFX experience { get; init; }

    /// <summary>The effect of each reward except experience.</summary>
    public required IReadOnlyDictionary<Symbol, ParticleEffect> rewardEfx { get; init; }
    public float spinDuration { get; init; } = 2;

    protected override void OnEnable() => icon.Object.Active = false;

    /// <summary>Spins to a symbol. The level, 0 to 2, says how many more reels match.</summary>
    public void SetEffect(int type, int level)
    {
        GodTrailsManager.OnGodFriggSpin?.Invoke();
        StopRoutines();
        icon.Object.Active = false;
        bool isSecond = level == 2 || level == 1 && Effects.Random.Range(0, 3) == 0;
        bool isThird = level == 2 || level == 1 && !isSecond;
        Run(Spin(0, type));
        Run(Spin(1, isSecond ? type : AnyOther(type)));
        Run(ShowReward(Run(Spin(2, isThird ? type : AnyOther(type))), (Symbol)type, level));
    }

    /// <summary>The reward that <see cref="TestSpin"/> shows.</summary>
    public int testType { get; set; }
    public int testLevel { get; set; }

    /// <summary>A development aid that spins the machine by hand.</summary>
    public void TestSpin() => SetEffect(testType, testLevel);

    IEnumerator<Wait> Spin(int reel, int target)
    {
        yield return Wait.Seconds(reel * BetweenReels);
        float start = angles[reel] % 360, end = Effects.Random.Range(3, 5) * 360 - symbolAngle * target;
        yield return Tween(spinDuration, share => slot[reel].LocalAngles = new(angles[reel] = start + (end - start) * share, 0, 0), Ease.InOutSine);
    }

    IEnumerator<Wait> ShowReward(Routine last, Symbol symbol, int level)
    {
        yield return last;
        icon.Sprite = signs[(int)symbol];
        icon.Size = new(signSizes[level]);
        icon.Object.Active = true;
        if (symbol == Symbol.Experience) experience.ActiveExpVFX(level);
        else rewardEfx[symbol].Restart();
    }

    static int AnyOther(int type) => (type + Effects.Random.Range(1, Symbols)) % Symbols;
}

/// <summary>Orbs of experience that fly to the player.</summary>
public sealed class GainExpVFX : Component
{
    const int Levels = 3;

    readonly List<ParabolicMovement> expList = [];

    public required ObjectTemplate obj { get; init; }
    public int objCountPerLevel { get; init; } = 15;

    /// <summary>The box in which they appear.</summary>
    public Vector3 areaSpawn { get; init; } = new(2, 1, 1);

    /// <summary>Sends the orbs. A higher level, from 0 to 2, sends more of them.</summary>
    public void ActiveExpVFX(int level)
    {
        if (GameCore.Player is not { } player) return;
        while (expList.Count < Levels * objCountPerLevel) expList.Add(MakeOrb());
        foreach (var orb in expList.Take((level + 1) * objCountPerLevel))
        {
            var offset = new Vector3(Side(), Side(), Side()) * areaSpawn / 2;
            var arc = new Vector3(7 * Side(), Effects.Random.Range(5f, 10f), 7 * Side());
            orb.Init(Object, player.Object, arc, offset, Effects.Random.Range(0.2f, 0.5f));
            orb.SetupTransform();
            orb.Object.Active = true;
            orb.StartMovement();
        }

        static float Side() => Effects.Random.Range(-1f, 1f);
    }

    /// <summary>The level that <see cref="TestSetActive"/> shows.</summary>
    public int testLevel { get; set; }

    /// <summary>A development aid that sends the orbs by hand.</summary>
    public void TestSetActive() => ActiveExpVFX(testLevel);

    ParabolicMovement MakeOrb()
    {
        var orb = obj.Create();
        orb.Active = false;
        Object.Add(orb);
        return orb.Require<ParabolicMovement>();
    }
}
