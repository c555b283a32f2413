namespace Kelvara.Audio;

/// <summary>Lists the computer's sound output drivers. Not placed in any scene.</summary>
public sealed class AudioOutputDriver : Component
{
    public string[] outPutDrivers = [];
    public int overrideOutputDriver = -1;
    public int numDrivers;

    protected override void OnStart() => RefreshOutputDrivers();

    /// <summary>Does nothing: the sound always goes to the system's default output.</summary>
    public void SetOverrideOutputDriver() { }

    public void RefreshOutputDrivers()
    {
        outPutDrivers = [.. World.Machine.SoundDrivers.Select((name, index) => $"{name} ({index})")];
        numDrivers = outPutDrivers.Length;
    }
}
