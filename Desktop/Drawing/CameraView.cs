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
    public bool Sees(Vector3 at, float radius) => Sees(at, Vector3.Zero, radius);

    /// <summary>The same for a box, given by its middle and half its size, with a margin round it.</summary>
    public bool Sees(Vector3 middle, Vector3 half, float margin = 0)
    {
        Vector4 x = new(Both.M11, Both.M21, Both.M31, Both.M41);
        Vector4 y = new(Both.M12, Both.M22, Both.M32, Both.M42);
        Vector4 w = new(Both.M14, Both.M24, Both.M34, Both.M44);
        return Reaches(w + x) && Reaches(w - x) && Reaches(w + y) && Reaches(w - y);

        bool Reaches(Vector4 plane)
        {
            var normal = plane.AsVector3();
            return Vector3.Dot(normal, middle) + plane.W + Vector3.Dot(Vector3.Abs(normal), half) + margin * normal.Length() > 0;
        }
    }
}
