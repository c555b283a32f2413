namespace Kelvara.DebugTools;

/// <summary>Reads keys straight from the keyboard, past the player's bindings.</summary>
public static class DebugKeys
{
    /// <summary>True in the frame in which the key went down.</summary>
    public static bool IsPressed(string key)
    {
        var devices = World.Current.Input.Devices;
        for (int i = 0; i < devices.Count; i++)    // PERF: a foreach over the interface would allocate
        {
            if (devices[i].Layout == DeviceLayout.Keyboard && devices[i].IsPressed(key)) return true;
        }

        return false;
    }
}
