using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

public enum LoopType { Restart, BackAndForth, Incremental }

/// <summary>How a button moves in one of its states. All steps run together; places and sizes are relative to its rest.</summary>
public sealed record UITweenBehaviourSO : Asset
{
    public const float DEFAULT_DURATION = 0.5f;

    public bool IsLoop { get; init; }
    /// <summary>-1 for ever.</summary>
    public int LoopCount { get; init; } = -1;
    /// <summary>Seconds until the whole movement starts again after its end; only above 0.</summary>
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

/// <summary>Degrees against the clock, always the short way round.</summary>
public sealed record DoRotateArg(float AngleOffset = 0, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoScaleArg(float ScaleMultiplier = 1, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoColorArg(Color? ToColor = null, float Duration = UITweenBehaviourSO.DEFAULT_DURATION);

public sealed record DoShakeArg(float Duration = UITweenBehaviourSO.DEFAULT_DURATION, float Strength = 1,
    int Vibrato = 10, float Randomness = 90, bool FadeOut = true, ShakeMode ShakeMode = ShakeMode.Full);

/// <summary>One movement for each state of a button; none where it rests.</summary>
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
