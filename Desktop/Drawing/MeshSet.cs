namespace Kelvara.Desktop;

/// <summary>The meshes of one object, one for each render pass. A null mesh skips that pass.</summary>
readonly record struct MeshSet(MeshData Scene, MeshData? Outline = null, MeshData? Shadow = null);

/// <summary>A cache of simplified meshes (LODs) for models far from the camera. They are built on another thread when first requested.</summary>
sealed class CoarseMeshes
{
    // Tolerances are in metres. One pixel covers about three centimetres at the camera distance of a fight.
    const float SceneTolerance = 0.018f, OutlineTolerance = 0.036f, ShadowTolerance = 0.11f;

    readonly Dictionary<MeshData, Task<MeshSet>> known = [];

    /// <summary>Returns the simplified meshes. Until they are ready it returns the full mesh, or blocks if <paramref name="waits"/> is set.</summary>
    public MeshSet Of(MeshData mesh, bool waits)
    {
        if (!known.TryGetValue(mesh, out var coarse)) known[mesh] = coarse = Start(mesh);
        return coarse.IsCompleted || waits ? coarse.Result : new(mesh, mesh, mesh);
    }

    static Task<MeshSet> Start(MeshData mesh) => Task.Run(() => new MeshSet(
        MeshSimplifier.Simplify(mesh, SceneTolerance),
        MeshSimplifier.Simplify(mesh, OutlineTolerance),
        MeshSimplifier.Simplify(mesh, ShadowTolerance)));
}
