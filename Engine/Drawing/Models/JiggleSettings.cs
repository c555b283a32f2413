namespace Kelvara.Engine.Drawing;

/// <summary>Which joints of a model hang loose, and how they swing.</summary>
public sealed record JiggleSettings
{
    public IReadOnlyList<JiggleChain> Chains { get; init; } = [];
}

/// <summary>Loose joints that hang on each other, such as "tail" and "tail2".</summary>
public sealed record JiggleChain
{
    /// <summary>The joints from the first to the last. Those that a model does not have, or on which nothing hangs, are left out.</summary>
    public required IReadOnlyList<string> Joints { get; init; }
    /// <summary>How often they would swing in a second if nothing slowed them. Heavy and long parts swing slowly.</summary>
    [Between(0.2, 20)] public float SwingsPerSecond { get; init; } = 3;
    /// <summary>From 0, which swings for ever, to 1, which does not swing back.</summary>
    [Between(0.05, 0.95)] public float Damping { get; init; } = 0.5f;
    /// <summary>How much of the damping is due to the air. With more, they trail behind a model that moves evenly.</summary>
    [Between(0, 1)] public float Drag { get; init; } = 0.3f;
    /// <summary>The largest angle in degrees between a joint and its animated direction.</summary>
    [Between(0, 80)] public float MaxAngle { get; init; } = 30;
    /// <summary>The largest angle towards the model's front. It keeps a cape out of the back on which it lies.</summary>
    [Between(0, 80)] public float MaxAngleForward { get; init; } = 80;
    /// <summary>The largest angle towards the model's back. It keeps a beard out of the chest.</summary>
    [Between(0, 80)] public float MaxAngleBackward { get; init; } = 80;

    internal float MaxSlope => Slope(MaxAngle);
    internal float MaxForwardSlope => Slope(MaxAngleForward);
    internal float MaxBackwardSlope => Slope(MaxAngleBackward);

    static float Slope(float angle) => MathF.Tan(angle * MathF.PI / 180);
}
