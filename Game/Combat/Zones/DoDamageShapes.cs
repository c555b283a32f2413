using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>A box-shaped damage zone that extends forward from its position or is centred on it.</summary>
public class DoAreaDamageInstance(DamageInfo damageInfo, float duration, Vector3 center, Vector3 size, ObjectTemplate? customLineIndicator, bool reCenter)
    : DoDamageInstance(damageInfo, duration, center)
{
    readonly ObjectTemplate? _customLineIndicator = customLineIndicator;
    Vector3 _areaSize = size;
    SceneObject? _go;
    LineIndicator? _lineIndicator;

    /// <summary>Returns the width, height and length of the box.</summary>
    public Vector3 GetAreaSize() => _areaSize;
    public void SetAreaSize(Vector3 size) => _areaSize = size;

    public override void Cancel()
    {
        base.Cancel();
        OnShowDamageVisual(false);
        ShowDamageIndicator(false);
    }

    protected virtual ObjectTemplate GetLineIndicatorTemplate() => _customLineIndicator ?? Runner!.IndicatorAreaTemplate;

    protected override void ProcessDamage()
    {
        int found = Runner!.World.Physics.OverlapBox(Center, _areaSize, GetDamageRotation(), _colliders, Runner.PlayerLayer);
        HitPlayers(found, Center);
    }

    protected override void OnShowDamageVisual(bool visible)
    {
        if (visible) _go = Runner!.GetPrimitive(PrimitiveType.Cube);
        else Runner?.ReturnPrimitive(ref _go, PrimitiveType.Cube);
        UpdateDamageVisual();
    }

    protected override void UpdateDamageVisual()
    {
        if (!_go.IsAlive()) return;
        _go.Position = Center;
        _go.Rotation = GetDamageRotation();
        _go.LocalScale = _areaSize;
    }

    protected override void ShowDamageIndicator(bool visible)
    {
        if (!visible)
        {
            if (_lineIndicator.IsAlive()) _lineIndicator.Object.Active = false;
            _lineIndicator = null;
            return;
        }

        _lineIndicator = Runner!.Take(GetLineIndicatorTemplate()).Require<LineIndicator>();
        Place(_lineIndicator);
        _lineIndicator.Object.Active = true;
    }

    protected override void UpdateDamageIndicator(float valueFactor)
    {
        if (!_lineIndicator.IsAlive()) return;
        Place(_lineIndicator);
        _lineIndicator.FillProgress = valueFactor;
    }

    Vector3 Forward => Vector3.Transform(Vector3.UnitZ, GetDamageRotation());
    Vector3 Center => reCenter ? GetDamagePosition() : GetDamagePosition() + Forward * (_areaSize.Z / 2);
    Vector3 Start => reCenter ? GetDamagePosition() - Forward * (_areaSize.Z / 2) : GetDamagePosition();

    void Place(LineIndicator indicator)
    {
        indicator.Object.Position = Start;
        indicator.Object.Rotation = GetDamageRotation();
        indicator.Width = _areaSize.X;
        indicator.Length = _areaSize.Z;
    }
}

/// <summary>A box-shaped damage zone that shows the sign of a dash.</summary>
public sealed class DoArrowDamageInstance(DamageInfo damageInfo, float duration, Vector3 center, Vector3 size, ObjectTemplate? customLineIndicator)
    : DoAreaDamageInstance(damageInfo, duration, center, size, customLineIndicator, reCenter: false)
{
    readonly bool isCustom = customLineIndicator != null;

    protected override ObjectTemplate GetLineIndicatorTemplate() => isCustom ? base.GetLineIndicatorTemplate() : Runner!.IndicatorArrowTemplate;
}

/// <summary>The base of the sphere and ring damage zones.</summary>
public abstract class DoRoundDamageInstance(DamageInfo damageInfo, float duration, Vector3 center, float radius, float holeRadius)
    : DoDamageInstance(damageInfo, duration, center)
{
    SceneObject? _go;
    IndicatorCircle? _indicatorCircle;

    /// <summary>The radius of the plain sphere that is drawn while the zone deals damage.</summary>
    protected abstract float VisualRadius { get; }

    public override void Cancel()
    {
        base.Cancel();
        OnShowDamageVisual(false);
        ShowDamageIndicator(false);
    }

    protected int FindColliders() => Runner!.World.Physics.OverlapSphere(GetDamagePosition(), radius, _colliders, Runner.PlayerLayer);

    protected override void OnShowDamageVisual(bool visible)
    {
        if (visible) _go = Runner!.GetPrimitive(PrimitiveType.Sphere);
        else Runner?.ReturnPrimitive(ref _go, PrimitiveType.Sphere);
        UpdateDamageVisual();
    }

    protected override void UpdateDamageVisual()
    {
        if (_go.IsAlive())
        {
            _go.Position = GetDamagePosition();
            _go.LocalScale = new(2 * VisualRadius);
        }
    }

    protected override void ShowDamageIndicator(bool visible)
    {
        if (!visible)
        {
            if (_indicatorCircle.IsAlive()) _indicatorCircle.Object.Active = false;
            _indicatorCircle = null;
            return;
        }

        _indicatorCircle = Runner!.Take(Runner.IndicatorCircleTemplate).Require<IndicatorCircle>();
        _indicatorCircle.Object.Position = GetDamagePosition();
        _indicatorCircle.Radius = radius;
        _indicatorCircle.HoleScale = radius > 0 ? holeRadius / radius : 0;
        _indicatorCircle.Object.Active = true;
    }

    protected override void UpdateDamageIndicator(float valueFactor)
    {
        if (!_indicatorCircle.IsAlive()) return;
        _indicatorCircle.Object.Position = GetDamagePosition();
        _indicatorCircle.FillProgress = valueFactor;
    }
}

/// <summary>A damage zone that covers everything within a radius.</summary>
public sealed class DoSphereDamageInstance(DamageInfo damageInfo, float duration, Vector3 center, float radius)
    : DoRoundDamageInstance(damageInfo, duration, center, radius, holeRadius: 0)
{
    readonly float _radius = radius;

    protected override float VisualRadius => _radius;
    protected override void ProcessDamage() => HitPlayers(FindColliders(), GetDamagePosition());
}

/// <summary>A ring-shaped damage zone. The player is safe in its hole.</summary>
public sealed class DoDonutDamageInstance(DamageInfo damageInfo, float duration, Vector3 center, float radius, float holeRadius)
    : DoRoundDamageInstance(damageInfo, duration, center, radius, holeRadius)
{
    readonly float _radius = radius, _holeRadius = holeRadius;

    protected override float VisualRadius => _holeRadius;
    protected override float GetIndicatorOffset() => _radius > 0 ? MathF.Max(0, _holeRadius / _radius) : 0;

    protected override void ProcessDamage()
    {
        var center = GetDamagePosition();
        HitPlayers(FindColliders(), center, player => Vector3.Distance(player.Object.Position, center) >= _holeRadius);
    }
}

/// <summary>The methods with which enemies and traps create damage zones.</summary>
public static class DoDamageExtension
{
    /// <summary>Creates a box zone that extends forward from <paramref name="center"/>,
    /// or is centred on it if <paramref name="reCenter"/> is set.</summary>
    public static DoAreaDamageInstance DoAreaDamage(this BaseCharacter? baseCharacter, float duration, float damage, Vector3 center, Vector3 size,
        ObjectTemplate? customLineIndicator = null, bool reCenter = false) =>
        new(new DamageInfo(baseCharacter, damage), duration, center, size, customLineIndicator, reCenter);

    public static DoArrowDamageInstance DoArrowDamage(this BaseCharacter? baseCharacter, float duration, float damage, Vector3 center, Vector3 size,
        ObjectTemplate? customLineIndicator = null) =>
        new(new DamageInfo(baseCharacter, damage), duration, center, size, customLineIndicator);

    public static DoSphereDamageInstance DoSphereDamage(this BaseCharacter? baseCharacter, float duration, float damage, Vector3 center, float radius) =>
        new(new DamageInfo(baseCharacter, damage), duration, center, radius);

    public static DoDonutDamageInstance DoDonutDamage(this BaseCharacter? baseCharacter, float duration,
        float damage, Vector3 center, float radius, float holdRadius) =>
        new(new DamageInfo(baseCharacter, damage), duration, center, radius, holdRadius);
}
