namespace Kelvara.Core;

/// <summary>The one manager that each scene has.</summary>
public abstract class SceneManagerBase : Component;
