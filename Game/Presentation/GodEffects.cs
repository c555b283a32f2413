using Kelvara.Engine.Drawing;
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
        Run(Fall());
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

/// <summary>Frigg's three reels. The more of them match, the greater the reward.</summary>
public sealed class SlotMachine : Component
{
    /// <summary>The faces of a reel, a sixth of a turn apart.</summary>
    public enum Symbol { Experience = 0, Damage = 1, Stats = 2, Coins = 3, Shield = 4, Item = 5 }

    const int Symbols = 6;
    const float symbolAngle = 360f / Symbols, BetweenReels = 0.2f;

    public required SceneObject[] slot { get; init; }

    /// <summary>Shown when the last reel stands still.</summary>
    public required ParticleEffect rewardEfx { get; init; }
    public float spinDuration { get; init; } = 2;

    public void SetEffect(int type, int level)
    {
        GodTrailsManager.OnGodFriggSpin?.Invoke();
        StopRoutines();
        bool isSecond = level == 2 || level == 1 && Effects.Random.Range(0, 3) == 0;
        bool isThird = level == 2 || level == 1 && !isSecond;
        Run(Spin(slot[0], type, delay: 0));
        Run(Spin(slot[1], isSecond ? type : AnyOther(type), BetweenReels));
        Run(ShowReward(Run(Spin(slot[2], isThird ? type : AnyOther(type), 2 * BetweenReels))));
    }

    IEnumerator<Wait> Spin(SceneObject reel, int target, float delay)
    {
        yield return Wait.Seconds(delay);
        float start = reel.LocalAngles.X % 360, end = Effects.Random.Range(3, 5) * 360 - symbolAngle * target;
        yield return Tween(spinDuration, share => reel.LocalAngles = new(start + (end - start) * share, 0, 0), Ease.InOutSine);
    }

    IEnumerator<Wait> ShowReward(Routine last)
    {
        yield return last;
        rewardEfx.Restart();
    }

    static int AnyOther(int type) => (type + Effects.Random.Range(1, Symbols)) % Symbols;
}
