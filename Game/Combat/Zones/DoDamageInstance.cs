using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Selects when a damage zone's particle effect appears.</summary>
public enum ParticleMode { OnInit = 0, OnIndicatorStart = 1, OnIndicatorEnd = 2 }

/// <summary>Selects whether a damage zone waits for its ground indicator to fill before it deals damage.</summary>
public enum IndicatorMode { LoadBeforeProcessDamage = 0, LoadAndProcessDamage = 1 }

/// <summary>A damage zone that warns the player with a ground indicator and then deals damage in one or more pulses. Create one with <see
/// cref="DoDamageExtension"/>; the scene's <see cref="DoDamageSingleton"/> updates it until it is done.</summary>
public abstract class DoDamageInstance
{
    protected const int DETECT_COLLIDER_COUNT = 10;

    static readonly Vector3 POSITION_OFFSET = new(0, 0.1f, 0);

    readonly DamageInfo _damageInfo;
    readonly float _damageDuration;
    Vector3 _position;
    Quaternion _rotation = Quaternion.Identity;
    float _startDelay, _cooldown, _indicatorTime, _currentCooldown, _currentDuration, _particleDuration;
    float _currentIndicatorTime, _indicatorProgress, _addIndicatorProgress;
    int _damageCount = 1;
    bool _damageVisual, _damageIndicator, _damageIndicatorShow, _isDamageVisualVisible, _isDamageIndicatorVisible;
    bool _particleVisible, _isParticleCleared, _isParticleReleased, _isStart;
    IndicatorMode _indicatorMode;
    ParticleMode _particleMode;
    SceneObject? _followTransform, _cachedParticle;
    ObjectTemplate? _particle, _particleOnHitTemplate, _particleNoHitTemplate;
    Vector3 _particleSize = Vector3.One;
    Action? _onStart, _onComplete, _onUpdate;
    Action<DoDamageInstance>? _onIndicatorUpdate;
    Action<IDamageable>? _onDamageHit;
    Action<Vector3>? _onHitObstacle;

    protected readonly Collider[] _colliders = new Collider[DETECT_COLLIDER_COUNT];

    protected DoDamageInstance(DamageInfo damageInfo, float duration, Vector3 position)
    {
        _damageInfo = damageInfo;
        _damageDuration = _currentDuration = duration;
        _position = position;
        if (DoDamageSingleton.Instance is { } runner)
        {
            Runner = runner;
            runner.AddDamageInstance(this);
        }
        else
        {
            Log.Error("[DoDamageSingleton] The scene has no runner: the zone does nothing.");
            IsDone = true;
        }
    }

    /// <summary>True once the zone has finished or was cancelled.</summary>
    public bool IsDone { get; private set; }

    protected DoDamageSingleton? Runner { get; }

    // ---- set-up ----

    /// <summary>Delays the indicator and the damage by this many seconds. The particle effect may start earlier.</summary>
    public DoDamageInstance SetStartDelay(float startDelay)
    {
        _startDelay = startDelay;
        return this;
    }

    /// <summary>Sets the seconds between damage pulses.</summary>
    public DoDamageInstance SetDamageDelay(float delay)
    {
        _damageCount = Maths.Round(_damageDuration / Math.Clamp(delay, 0, MathF.Max(0, _damageDuration)));
        return this;
    }

    /// <summary>Sets the number of damage pulses. With 0 or less, the zone deals damage every frame.</summary>
    public DoDamageInstance SetDamageCount(int count)
    {
        _damageCount = count;
        return this;
    }

    /// <summary>Sets the particle effect. Its duration counts from the zone's
    /// first frame, and the zone does not finish before it has passed.</summary>
    public DoDamageInstance SetParticle(ObjectTemplate? particle, float duration, ParticleMode particleMode)
    {
        _particle = duration == 0 ? null : particle;
        _particleDuration = duration;
        _particleMode = particleMode;
        _particleVisible = false;
        return this;
    }

    public DoDamageInstance SetParticleSize(Vector3 size)
    {
        _particleSize = size;
        return this;
    }
    public DoDamageInstance SetHitParticle(ObjectTemplate? particle)
    {
        _particleOnHitTemplate = particle;
        return this;
    }
    public DoDamageInstance SetNoHitParticle(ObjectTemplate? particle)
    {
        _particleNoHitTemplate = particle;
        return this;
    }
    public DoDamageInstance SetDamageRotation(Quaternion rotation)
    {
        _rotation = rotation;
        return this;
    }

    /// <summary>Makes the zone follow the position and rotation of an object.</summary>
    public DoDamageInstance SetFollowTransform(SceneObject? followTransform)
    {
        _followTransform = followTransform;
        return this;
    }

    public DoDamageInstance OnStart(Action action)
    {
        _onStart = action;
        return this;
    }
    /// <summary>Sets the callback for when the zone finishes. It is not called if the zone is cancelled.</summary>
    public DoDamageInstance OnComplete(Action action)
    {
        _onComplete = action;
        return this;
    }
    /// <summary>Sets the callback that runs after every damage pulse.</summary>
    public DoDamageInstance OnUpdate(Action action)
    {
        _onUpdate = action;
        return this;
    }
    public DoDamageInstance OnIndicatorUpdate(Action<DoDamageInstance> action)
    {
        _onIndicatorUpdate = action;
        return this;
    }
    public DoDamageInstance OnHit(Action<IDamageable> damageable)
    {
        _onDamageHit = damageable;
        return this;
    }
    /// <summary>Sets the callback for a pulse that hits no player. It receives the centre of the zone.</summary>
    public DoDamageInstance OnHitObstacle(Action<Vector3> hitPoint)
    {
        _onHitObstacle = hitPoint;
        return this;
    }

    /// <summary>Sets whether a plain box or sphere is drawn while the zone deals damage.</summary>
    public DoDamageInstance ShowDamageVisual(bool visible)
    {
        _damageVisual = visible;
        return this;
    }

    /// <summary>Sets up the warning indicator on the ground. An invisible indicator still takes its time to fill.</summary>
    public DoDamageInstance ShowDamageIndicator(float indicatorTime, IndicatorMode indicatorMode = IndicatorMode.LoadBeforeProcessDamage, bool visible = true)
    {
        float offset = GetIndicatorOffset();
        _indicatorTime = _currentIndicatorTime = indicatorTime;
        _addIndicatorProgress = indicatorTime > 0 ? (1 - offset) / indicatorTime : 0;
        _indicatorProgress = offset;
        _damageIndicator = true;
        _damageIndicatorShow = visible;
        _indicatorMode = indicatorMode;
        return this;
    }

    // ---- position and progress ----

    public virtual Vector3 GetDamagePosition() => (_followTransform.Alive()?.Position ?? _position) + POSITION_OFFSET;
    public Quaternion GetDamageRotation() => _followTransform.Alive()?.Rotation ?? _rotation;
    public void SetDamagePosition(Vector3 position) => _position = position;

    /// <summary>Returns the fraction of the warning time that is left, from 1 to 0.</summary>
    public float GetIndicatorProgress() => _indicatorTime > 0 ? _currentIndicatorTime / _indicatorTime : 0;

    /// <summary>Returns true while more than this fraction of the warning time is left. Bosses keep aiming at the player until then.</summary>
    public bool IsInIndicatorScaleTime(float stopLockTargetScaleTime) => _currentIndicatorTime > _indicatorTime * stopLockTargetScaleTime;

    public SceneObject? GetParticleObject() => _cachedParticle.Alive();
    public Vector3 GetParticleSize() => _particleSize;

    /// <summary>Ends the zone at once.</summary>
    public virtual void Cancel()
    {
        IsDone = true;
        ClearParticle();
    }

    // ---- running ----

    /// <summary>Updates the zone for one frame. <see cref="DoDamageSingleton"/> calls it.</summary>
    public void Process()
    {
        if (IsDone || Runner is not { } runner) return;
        float delta = runner.Time.Delta;
        StepParticle(delta);
        if (_particleMode == ParticleMode.OnInit) SpawnParticle();

        _startDelay -= delta;
        if (_startDelay >= 0) return;
        if (!_isStart)
        {
            _isStart = true;
            _onStart?.Invoke();
            if (IsDone) return;
        }

        if (_particleMode == ParticleMode.OnIndicatorStart) SpawnParticle();
        bool isFilling = StepIndicator(delta);
        if (IsDone || (isFilling && _indicatorMode == IndicatorMode.LoadBeforeProcessDamage)) return;
        if (_particleMode == ParticleMode.OnIndicatorEnd) SpawnParticle();
        if (_indicatorMode == IndicatorMode.LoadBeforeProcessDamage) HideIndicator();
        if (_damageVisual && _isDamageVisualVisible) UpdateDamageVisual();
        StepDamage(delta);
    }

    protected virtual float GetIndicatorOffset() => 0;

    /// <summary>Deals one pulse of damage to the player, if the player is inside the zone.</summary>
    protected abstract void ProcessDamage();
    protected abstract void OnShowDamageVisual(bool visible);
    protected abstract void UpdateDamageVisual();
    protected abstract void ShowDamageIndicator(bool visible);
    protected abstract void UpdateDamageIndicator(float valueFactor);

    /// <summary>Damages the players among the first <paramref name="found"/> entries of the collider buffer.</summary>
    protected void HitPlayers(int found, Vector3 center, Predicate<PlayerCharacter>? isInside = null)
    {
        bool isHit = false;
        for (int i = 0; i < found; i++)
        {
            if (_colliders[i].Get<PlayerCharacter>() is not { } player || isInside?.Invoke(player) == false) continue;
            isHit = true;
            if (_damageInfo.damage > 0) player.TakeDamage(_damageInfo);    // A zone without damage is only a warning.
            _onDamageHit?.Invoke(player);
            ShowHitParticle(_particleOnHitTemplate);
        }

        Array.Clear(_colliders);
        if (isHit) return;
        _onHitObstacle?.Invoke(center);
        ShowHitParticle(_particleNoHitTemplate);
    }

    /// <summary>Advances the ground indicator and returns true while it is still filling.</summary>
    bool StepIndicator(float delta)
    {
        _indicatorProgress += delta * _addIndicatorProgress;
        _currentIndicatorTime -= delta;
        if (_currentIndicatorTime < 0) return false;

        if (_damageIndicator && _damageIndicatorShow && !_isDamageIndicatorVisible)
        {
            _isDamageIndicatorVisible = true;
            ShowDamageIndicator(true);
        }

        // The indicator of a zone that hurts from the start is full from the start.
        if (_isDamageIndicatorVisible) UpdateDamageIndicator(_indicatorMode == IndicatorMode.LoadAndProcessDamage ? 1 : _indicatorProgress);
        _onIndicatorUpdate?.Invoke(this);
        return true;
    }

    void StepDamage(float delta)
    {
        _currentDuration -= delta;
        if (_currentDuration < 0)
        {
            ShowVisual(false);
            HideIndicator();
            if (_isParticleCleared) Complete();
            return;
        }

        if (_damageCount >= 1) _cooldown = _damageDuration / _damageCount;
        _currentCooldown -= delta;
        if (_currentCooldown >= 0) return;
        _currentCooldown = _cooldown;
        if (_damageVisual) ShowVisual(true);
        if (!IsDone) ProcessDamage();
        _onUpdate?.Invoke();
    }

    void Complete()
    {
        IsDone = true;
        ReleaseParticle();    // Needed for a particle that was spawned after its own duration had passed.
        _onComplete?.Invoke();
    }

    void ShowVisual(bool visible)
    {
        if (_isDamageVisualVisible == visible) return;
        _isDamageVisualVisible = visible;
        OnShowDamageVisual(visible);
    }

    void HideIndicator()
    {
        if (!_isDamageIndicatorVisible) return;
        _isDamageIndicatorVisible = false;
        ShowDamageIndicator(false);
    }

    // ---- particles ----

    void StepParticle(float delta)
    {
        _particleDuration -= delta;
        if (_particleDuration < 0) ClearParticle();
        else if (_cachedParticle.IsAlive()) PlaceParticle(_cachedParticle);
    }

    void SpawnParticle()
    {
        if (_particleVisible || _particle == null) return;
        _particleVisible = true;
        _cachedParticle = Runner!.Take(_particle);
        PlaceParticle(_cachedParticle);
        _cachedParticle.Active = true;
    }

    void PlaceParticle(SceneObject particle)
    {
        particle.Position = GetDamagePosition();
        particle.Rotation = GetDamageRotation();
        particle.LocalScale = _particleSize;
    }

    void ClearParticle()
    {
        if (_isParticleCleared) return;
        _isParticleCleared = true;
        ReleaseParticle();
    }

    /// <summary>Releases the particle effect, which fades out before it returns to its pool.</summary>
    void ReleaseParticle()
    {
        if (_isParticleReleased || !_cachedParticle.IsAlive()) return;
        _isParticleReleased = true;
        DoDamageSingleton.Release(_cachedParticle);
    }

    void ShowHitParticle(ObjectTemplate? template)
    {
        if (_particleOnHitTemplate == null || template == null) return;
        var particle = Runner!.Take(template);
        particle.Position = GetDamagePosition();
        particle.Rotation = GetDamageRotation();
        particle.Active = true;
    }
}
