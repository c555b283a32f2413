namespace Kelvara.Core;

/// <summary>Runs event handlers and coroutines so that an exception in one is logged and the others continue.</summary>
public static class SafeExecution
{
    public static void SafeInvoke(Action? action) => Invoke(action, values: 0, static (handler, _) => handler());
    public static void SafeInvoke<T1, T2>(Action<T1, T2>? action, T1 first, T2 second) =>
        Invoke(action, (first, second), static (handler, values) => handler(values.first, values.second));

    static void Invoke<T, TValues>(T? action, TValues values, Action<T, TValues> call) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(action))
        {
            try { call(handler, values); }
            catch (Exception e) { Log.Error($"Event error in {handler.Method.DeclaringType?.FullName}.{handler.Method.Name}\n{e}"); }
        }
    }

    public static Routine SafeStart(Component owner, IEnumerator<Wait> routine) => owner.Run(Guarded(routine));

    /// <summary>Wraps a coroutine so that an exception is logged and ends it. Nested coroutines that it waits for are not covered.</summary>
    public static IEnumerator<Wait> Guarded(IEnumerator<Wait> routine)
    {
        while (true)
        {
            try
            {
                if (!routine.MoveNext()) yield break;
            }
            catch (Exception e)
            {
                Log.Error($"Exception in coroutine: {e}");
                yield break;
            }

            yield return routine.Current;
        }
    }
}
