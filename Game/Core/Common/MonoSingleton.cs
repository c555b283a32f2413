namespace Kelvara.Core;

/// <summary>The one component of its type that survives every scene. A second one is removed and does nothing at all.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    static T? _instance;
    static bool _isDestroyed;

    /// <summary>Null before the game has started and after it has ended: ask <see cref="hasInstance"/> where that can be.</summary>
    public static T Instance => _isDestroyed ? null! : _instance!;
    public static bool hasInstance => !_isDestroyed && _instance.IsAlive();

    protected sealed override void OnCreate()
    {
        if (hasInstance && _instance != this)
        {
            Enabled = false;
            Object.Destroy();
            return;
        }

        if (_instance == null) Singletons.Forget += static () => (_instance, _isDestroyed) = (null, false);
        _instance = (T)this;
        _isDestroyed = false;
        Object.KeepAcrossScenes();
        OnRegister();
    }

    protected sealed override void OnDestroy()
    {
        if (_instance != this) return;
        _isDestroyed = true;
        OnUnregister();
    }

    /// <summary>What OnCreate is elsewhere; never called on a duplicate.</summary>
    protected virtual void OnRegister() { }

    /// <summary>What OnDestroy is elsewhere; never called on a duplicate.</summary>
    protected virtual void OnUnregister() { }
}

/// <summary>Lets a new program, or a test, start without the singletons of the one before.</summary>
static class Singletons
{
    internal static Action? Forget;

    internal static void Reset()
    {
        Forget?.Invoke();
        Forget = null;
    }
}
