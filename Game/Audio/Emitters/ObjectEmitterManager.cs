namespace Kelvara.Audio;

public sealed class ObjectEmitterManager : BaseEmitterManager;
