/*
 * Glides the camera rig to its place by the player over zoomOutTime, with the rig's own controller
 * switched off meanwhile so that the two do not both move it.
 */
using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Moves the camera from where it is to where it follows the player. Not placed in any scene.</summary>
public sealed class CameraZoom : Component
{
    public required IsometricCameraController mainCamera { get; init; }
    public float zoomOutTime { get; init; } = 1;

    public IEnumerator<Wait> ZoomOut()
    {
        if (CoreGameManager.Instance?.Player is not { } player) yield break;
        mainCamera.Enabled = false;
        var rig = mainCamera.Object;
        var startPosition = rig.Position;
        var startTurn = rig.Rotation;
        var goalTurn = Maths.Euler(mainCamera.startRotation);
        for (float elapsed = 0; elapsed < zoomOutTime && player.IsAlive();)
        {
            elapsed += Time.Delta;
            float share = Maths.SmoothStep(elapsed / zoomOutTime);
            rig.Position = Vector3.Lerp(startPosition, player.Object.Position + mainCamera.offset, share);
            rig.Rotation = Quaternion.Slerp(startTurn, goalTurn, share);
            yield return Wait.Frame;
        }

        // If the player is lost on the way, the rig keeps the position it got to, but it still
        // takes the goal turn and its controller comes back on.
        if (player.IsAlive()) rig.Position = player.Object.Position + mainCamera.offset;
        rig.Rotation = goalTurn;
        mainCamera.Enabled = true;
    }
}
