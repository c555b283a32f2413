using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Where everybody reaches the gameplay camera and the camera of the screens.</summary>
public sealed class CameraManager : MonoSingleton<CameraManager>
{
    IsometricCameraController? mainCameraController;

    /// <summary>The rig of the running scene, which makes itself known; null where there is none.</summary>
    public IsometricCameraController? MainCameraController { get => mainCameraController.Alive(); set => mainCameraController = value; }

    /// <summary>Turns points of the screen into points of a screen's canvas.</summary>
    public GameCamera? CameraUI { get; set; }

    protected override void OnRegister() => mainCameraController ??= World.Find<IsometricCameraController>();
}
