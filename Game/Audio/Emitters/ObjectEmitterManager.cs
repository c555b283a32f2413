namespace Kelvara.Audio;

/// <summary>Holds the looping sounds of one object. Not placed in any scene.</summary>
public sealed class ObjectEmitterManager : BaseEmitterManager;
