namespace Kelvara.Desktop;

/// <summary>The camera's position and matrices for one frame, with frustum tests.</summary>
readonly record struct CameraView(Vector3 Eye, Vector3 Focus, Matrix4x4 View, Matrix4x4 Projection, Matrix4x4 Both)
{
    const float FocusAhead = 12;

    public Vector3 Right => new(View.M11, View.M21, View.M31);
    public Vector3 Up => new(View.M12, View.M22, View.M32);

    /// <summary>Captures the camera. The focus is the ground point at the centre of the screen; shadows and fog are placed relative to it.</summary>
    public static CameraView Of(GameCamera camera)
    {
        Vector3 eye = camera.Object.Position, ahead = camera.Object.Forward;
        float distance = ahead.Y < -0.2f ? MathF.Min(-eye.Y / ahead.Y, 80) : FocusAhead;
        if (distance <= 0) distance = FocusAhead;
        Matrix4x4 view = camera.View, projection = camera.Projection;
        return new(eye, eye + ahead * distance, view, projection, view * projection);
    }

    /// <summary>Frustum test for a sphere. Returns false only when it is certainly off screen.</summary>
    public bool Sees(Vector3 at, float radius) => Sees(at, Vector3.Zero, radius);

    /// <summary>Frustum test for a box, given by its centre and half size, with a margin around it.</summary>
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
