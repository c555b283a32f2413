namespace Kelvara.Desktop;

/// <summary>Where the camera stands in this frame and what it sees.</summary>
readonly record struct CameraView(Vector3 Eye, Vector3 Focus, Matrix4x4 View, Matrix4x4 Projection, Matrix4x4 Both)
{
    const float FocusAhead = 12;

    public Vector3 Right => new(View.M11, View.M21, View.M31);
    public Vector3 Up => new(View.M12, View.M22, View.M32);

    /// <summary>The focus is the ground in the middle of the picture: shadows and fog are counted from it.</summary>
    public static CameraView Of(GameCamera camera)
    {
        Vector3 eye = camera.Object.Position, ahead = camera.Object.Forward;
        float distance = ahead.Y < -0.2f ? MathF.Min(-eye.Y / ahead.Y, 80) : FocusAhead;
        if (distance <= 0) distance = FocusAhead;
        Matrix4x4 view = camera.View, projection = camera.Projection;
        return new(eye, eye + ahead * distance, view, projection, view * projection);
    }

    /// <summary>False only when a ball is certainly outside the picture.</summary>
    public bool Sees(Vector3 at, float radius)
    {
        var p = Vector4.Transform(new Vector4(at, 1), Both);
        float edge = p.W + radius * 2.2f;
        return p.W > -radius && MathF.Abs(p.X) < edge && MathF.Abs(p.Y) < edge;
    }
}
