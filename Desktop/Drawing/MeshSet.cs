namespace Kelvara.Desktop;

/// <summary>The meshes with which one thing is drawn, one for each pass. Null leaves the pass out.</summary>
readonly record struct MeshSet(MeshData Scene, MeshData? Outline = null, MeshData? Shadow = null);

/// <summary>Coarse meshes for models that are far from the camera. They are made on another thread when a model is first seen.</summary>
sealed class CoarseMeshes
{
    // In metres. A pixel is about three centimetres at the fight's distance.
    const float SceneTolerance = 0.012f, OutlineTolerance = 0.024f, ShadowTolerance = 0.07f;

    readonly Dictionary<MeshData, Task<MeshSet>> known = [];

    /// <summary>The full mesh stands in until the coarse ones are ready, unless the caller waits.</summary>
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
