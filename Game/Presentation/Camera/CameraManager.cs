using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Gives access to the gameplay camera and the UI camera.</summary>
public sealed class CameraManager : MonoSingleton<CameraManager>
{
    IsometricCameraController? mainCameraController;

    /// <summary>The current scene's camera rig, which registers itself here. It is null if the scene has none.</summary>
    public IsometricCameraController? MainCameraController { get => mainCameraController.Alive(); set => mainCameraController = value; }

    /// <summary>Turns points of the screen into points of a screen's canvas.</summary>
    public GameCamera? CameraUI { get; set; }

    protected override void OnRegister() => mainCameraController ??= World.Find<IsometricCameraController>();
}
