namespace Kelvara.Core;

/// <summary>The base of singleton components that survive scene loads. A duplicate destroys its object without running any callbacks.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    static T? _instance;
    static bool _isDestroyed;

    /// <summary>The instance. It is null before startup and after shutdown, so check <see cref="hasInstance"/> where that can happen.</summary>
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

        if (_instance == null) Singletons.Forget += ForgetInstance;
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

    /// <summary>Override this instead of OnCreate. It is never called on a duplicate.</summary>
    protected virtual void OnRegister() { }

    /// <summary>Override this instead of OnDestroy. It is never called on a duplicate.</summary>
    protected virtual void OnUnregister() { }

    static void ForgetInstance()
    {
        _instance = null;
        _isDestroyed = false;
    }
}

/// <summary>Resets all singleton instances, so that a new game or test does not see those of the previous one.</summary>
static class Singletons
{
    internal static Action? Forget;

    internal static void Reset()
    {
        Forget?.Invoke();
        Forget = null;
    }
}
