using Kelvara.Engine.Ui;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>Puts a new player at one of several places whenever the toggle of that place changes.</summary>
sealed class Tour(ObjectTemplate player, Vector3[] positionTour, Toggle[] toggles) : Component
{
    SceneObject? playerInstance;
    IsometricCameraController? cameraController;

    protected override void OnStart()
    {
        cameraController = World.Find<IsometricCameraController>();
        Warp(0);
        foreach (var (index, toggle) in toggles.Index()) toggle.OnChanged += _ => Warp(index);
    }

    void Warp(int index)
    {
        if (playerInstance != null)
        {
            playerInstance.Active = false;    // it must let go of the input before the new one takes it
            playerInstance.Destroy();
        }

        playerInstance = player.Create();
        playerInstance.LocalPosition = positionTour[index];
        World.Add(playerInstance);
        cameraController?.SetCameraTarget(playerInstance);
        playerInstance.Active = true;
    }
}
