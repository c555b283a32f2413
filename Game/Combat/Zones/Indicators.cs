using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>A ground indicator that extends forward from its object and fills up until the attack hits.</summary>
public abstract class LineIndicator : Component
{
    GroundIndicator sign = null!;    // set in OnCreate

    /// <summary>The rotation around the vertical axis, in degrees.</summary>
    public float Angle { get; set; }
    public float Length
    {
        get;
        set
        {
            field = value;
            SizeUpdate();
        }
    } = 1;
    public float Width
    {
        get;
        set
        {
            field = value;
            SizeUpdate();
        }
    } = 1;
    /// <summary>How full the indicator is, from 0 to 1.</summary>
    public float FillProgress
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            ProcessUpdate();
        }
    }

    protected abstract SignShape Shape { get; }

    protected virtual void SizeUpdate()
    {
        if (sign == null) return;
        sign.Object.LocalRotation = Maths.Turn(Angle);
        sign.Width = Width;
        sign.Length = Length;
    }

    protected virtual void ProcessUpdate()
    {
        if (sign != null) sign.Fill = FillProgress;
    }

    protected override void OnCreate()
    {
        var body = new SceneObject("Body");
        sign = body.Add(new GroundIndicator(Shape));
        Object.Add(body);
        ProcessUpdate();
    }

    protected override void OnEnable() => SizeUpdate();
}

/// <summary>A rectangular ground indicator.</summary>
public sealed class IndicatorArea : LineIndicator
{
    protected override SignShape Shape => SignShape.Strip;
}

/// <summary>A ground indicator with arrows that run along it, for a dash.</summary>
public sealed class IndicatorArrow : LineIndicator
{
    protected override SignShape Shape => SignShape.Dash;
}

/// <summary>A circular ground indicator, which becomes a ring if it has a hole.</summary>
public sealed class IndicatorCircle : Component
{
    GroundIndicator sign = null!;    // set in OnCreate

    public float Radius
    {
        get;
        set
        {
            field = value;
            UpdateRadius();
        }
    } = 1;
    /// <summary>The offset from the object along the ground (X and Z).</summary>
    public Vector2 Offset
    {
        get;
        set
        {
            field = value;
            UpdateRadius();
        }
    }
    public float FillProgress
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            UpdateMaterial();
        }
    }
    /// <summary>The radius of the hole as a fraction of the outer radius.</summary>
    public float HoleScale
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            UpdateMaterial();
        }
    }

    public void UpdateRadius()
    {
        if (sign == null) return;
        sign.Radius = Radius;
        sign.Object.LocalPosition = new(Offset.X, sign.Object.LocalPosition.Y, Offset.Y);
    }

    public void UpdateMaterial()
    {
        if (sign == null) return;
        sign.Shape = HoleScale > 0 ? SignShape.Ring : SignShape.Circle;
        sign.Hole = HoleScale;
        // FillProgress counts from the centre, but a ring's fill counts from the edge of its hole.
        sign.Fill = HoleScale is > 0 and < 1 ? (FillProgress - HoleScale) / (1 - HoleScale) : FillProgress;
    }

    protected override void OnCreate()
    {
        var circle = new SceneObject("Circle");
        sign = circle.Add(new GroundIndicator(SignShape.Circle));
        Object.Add(circle);
    }

    protected override void OnEnable()
    {
        UpdateRadius();
        UpdateMaterial();
    }
}

public static class IndicatorTemplates
{
    public static readonly ObjectTemplate Area = new("IndicatorArea", static () => Build("IndicatorArea", new IndicatorArea()));
    public static readonly ObjectTemplate Arrow = new("IndicatorArrow", static () => Build("IndicatorArrow", new IndicatorArrow()));
    public static readonly ObjectTemplate Circle = new("IndicatorCircle", static () => Build("IndicatorCircle", new IndicatorCircle()));

    static SceneObject Build<T>(string name, T indicator) where T : Component
    {
        var o = new SceneObject(name);
        o.Add(indicator);
        return o;
    }
}
