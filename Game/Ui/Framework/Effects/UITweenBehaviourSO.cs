using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

public enum LoopType { Restart, BackAndForth, Incremental }

/// <summary>Describes a button's animation in one state. All steps play together; positions and scales are relative to the resting values.</summary>
public sealed record UITweenBehaviourSO : Asset
{
    public const float DEFAULT_DURATION = 0.5f;

    public bool IsLoop { get; init; }
    /// <summary>The number of loops; -1 loops for ever.</summary>
    public int LoopCount { get; init; } = -1;
    /// <summary>The delay in seconds before the finished animation restarts. It restarts only if this is above 0.</summary>
    public float LoopInterval { get; init; } = -1;
    public LoopType LoopType { get; init; }
    public bool IsSetEase { get; init; }
    public Ease EaseType { get; init; } = Ease.OutQuad;

    public bool IsDoAnchorPos { get; init; }
    public DoAnchorPosArg DoAnchorPosArg { get; init; } = new();
    public bool IsDoRotate { get; init; }
    public DoRotateArg DoRotateArg { get; init; } = new();
    public bool IsDoScale { get; init; }
    public DoScaleArg DoScaleArg { get; init; } = new();
    public bool IsDoColor { get; init; }
    public DoColorArg DoColorArg { get; init; } = new();
    public bool IsDoShake { get; init; }
    public DoShakeArg DoShakeArg { get; init; } = new();

    internal bool WantsRestart => IsLoop && LoopInterval > 0;
}

public sealed record DoAnchorPosArg(int LoopCount = 0, LoopType LoopType = LoopType.Restart,
    Ease LoopEase = Ease.OutQuad, Vector2 PositionOffset = default, float Duration = UITweenBehaviourSO.DEFAULT_DURATION, bool Snapping = false);

/// <summary>A rotation in degrees counter-clockwise. It always takes the shorter way round.</summary>
public sealed record DoRotateArg(float AngleOffset = 0, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoScaleArg(float ScaleMultiplier = 1, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoColorArg(Color? ToColor = null, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoShakeArg(float Duration = UITweenBehaviourSO.DEFAULT_DURATION, float Strength = 1,
    int Vibrato = 10, float Randomness = 90, bool FadeOut = true, ShakeMode ShakeMode = ShakeMode.Full);

/// <summary>Holds one animation for each state of a button. Null means no animation in that state.</summary>
public readonly record struct TweenBehaviourBlock(
    UITweenBehaviourSO? NormalBehaviour = null, UITweenBehaviourSO? HighlightedBehaviour = null, UITweenBehaviourSO? PressedBehaviour = null,
    UITweenBehaviourSO? SelectedBehaviour = null, UITweenBehaviourSO? DisabledBehaviour = null, UITweenBehaviourSO? HoldingBehaviour = null)
{
    public static readonly TweenBehaviourBlock DefaultBlock = new();

    internal UITweenBehaviourSO? Of(MultiTargetButton.ButtonState state) => state switch
    {
        MultiTargetButton.ButtonState.Highlighted => HighlightedBehaviour,
        MultiTargetButton.ButtonState.Pressed => PressedBehaviour,
        MultiTargetButton.ButtonState.Selected => SelectedBehaviour,
        MultiTargetButton.ButtonState.Disabled => DisabledBehaviour,
        MultiTargetButton.ButtonState.Holding => HoldingBehaviour,
        _ => NormalBehaviour,
    };
}
