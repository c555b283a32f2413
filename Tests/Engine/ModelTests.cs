namespace Kelvara.Tests.Engine;

/// <summary>The art scripts write the models and the renderer trusts them: a number out of range reads foreign memory on the GPU.</summary>
public class ModelTests
{
    static readonly string[] files = Directory.GetFiles(Path.Combine(ContentFolder.Path, "models"), "*.mdl");

    [Fact]
    public void Every_model_holds_together()
    {
        foreach (string file in files)
        {
            string name = Path.GetFileNameWithoutExtension(file);
            var model = Model.Read(name, File.ReadAllBytes(file));
            int joints = Math.Max(1, model.Joints.Length), frames = model.Frames.Length / joints / 3;
            Assert.True(model.Mesh.Indices.Length > 0 && model.Mesh.Indices.All(i => i < model.Mesh.Vertices.Length), name);
            Assert.True(model.Mesh.Vertices.All(v => (v.Skin & 255) < joints && (v.Skin >> 8 & 255) < joints), name);
            Assert.True(model.Clips.All(c => c.Count >= 2 && c.First >= 0 && c.First + c.Count <= frames), name);
            Assert.True(model.Frames.All(f => float.IsFinite(Vector4.Dot(f, Vector4.One))), name);
        }
    }

    [Theory]
    [InlineData("spicy_dog")]
    [InlineData("cherry_assassin")]
    [InlineData("pc001")]
    [InlineData("brazier")]
    public void A_coarse_mesh_is_much_smaller_and_keeps_the_silhouette(string name)
    {
        var full = Model.Find(name)!.Mesh;
        var coarse = MeshSimplifier.Simplify(full, tolerance: 0.024f);
        Assert.InRange(coarse.Indices.Length, full.Indices.Length / 20, full.Indices.Length / 2);
        Assert.All(coarse.Indices, index => Assert.True(index < coarse.Vertices.Length));
        foreach (var way in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ])
        {
            Assert.Equal(Reach(full, way), Reach(coarse, way), tolerance: 0.15f);
        }

        static float Reach(MeshData mesh, Vector3 way) => mesh.Vertices.Max(vertex => Vector3.Dot(vertex.Position, way));
    }

    [Theory]
    [InlineData("pc*", "Idle Walk Run Dash Attack Hit Dead Pose01 Pose02 Pose03")]
    [InlineData("pc006", "Dance")]
    [InlineData("w00?_strike", "Attack HideState")]
    [InlineData("surtr", "MOVE01_ST01 MOVE05_ST02_OUT MOVE14 P1TOP2 P2TOP3 OVERLOAD_ST03 RET_ST03_R")]
    public void Characters_can_do_what_the_game_asks(string names, string clips)
    {
        var models = Directory.GetFiles(Path.Combine(ContentFolder.Path, "models"), names + ".mdl").Select(f => Model.Read(f, File.ReadAllBytes(f))).ToList();
        Assert.NotEmpty(models);
        Assert.All(models, model => Assert.All(clips.Split(' '), clip => Assert.True(model.Clip(clip) >= 0, $"{model.Name}: {clip}")));
    }
}
