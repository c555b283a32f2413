namespace Kelvara.Presentation;

/// <summary>Faces the camera. Not placed in any scene.</summary>
public sealed class LookAtCamera : Component
{
    SceneObject? target;

    protected override void OnStart() => target = World.Single<Drawables>().Camera?.Object;

    protected override void OnFrame()
    {
        if (target.IsAlive()) Object.Rotation = Maths.LookAlong(target.Position - Object.Position) ?? Object.Rotation;
    }
}

/// <summary>Faces the camera, but stays upright. Not placed in any scene.</summary>
public sealed class LookAtCameraY : Component
{
    SceneObject? target;

    protected override void OnStart() => target = World.Single<Drawables>().Camera?.Object;

    protected override void OnFrame()
    {
        if (target.IsAlive()) Object.Rotation = Maths.LookAlong(Maths.Flat(target.Position - Object.Position)) ?? Object.Rotation;
    }
}
