using Kelvara.Presentation;

namespace Kelvara.Tests.Engine;

public class JiggleTests
{
    readonly World world = new(seed: 1);
    readonly SceneObject dog = new("Dog");
    readonly ModelView view;

    public JiggleTests()
    {
        view = dog.Add(new ModelView("spicy_dog", "enemy"));
        dog.Add(new JiggleRig(new() { Chains = [new() { Joints = ["tail", "tail2", "wing"], SwingsPerSecond = 3, Damping = 0.3f, MaxAngle = 45 }] }));
        world.Add(dog);
    }

    [Theory]
    [InlineData(1 / 240f)]
    [InlineData(1 / 60f)]
    [InlineData(1 / 30f)]
    [InlineData(0.1f)]
    public void A_tail_swings_as_far_at_any_frame_rate_and_comes_to_rest(float frame)
    {
        float most = 0;
        for (float time = 0; time < 4; time += frame)
        {
            dog.Position = new(MathF.Min(time, 1) * 5, 0, 0);
            world.Step(frame);
            float swing = Swing();
            if (time > 1) most = MathF.Max(most, swing);
            Assert.InRange(swing, 0, 0.8f);
        }

        Assert.InRange(most, 0.08f, 0.4f);
        Assert.InRange(Swing(), 0, 0.03f);    // It breathes with the animation.
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tail_is_at_rest_where_its_model_is_put(bool fromPool)
    {
        for (int i = 0; i < 30; i++)
        {
            dog.Position += new Vector3(0.1f, 0, 0);
            world.Step(1 / 60f);
            Swing();
        }

        Assert.NotEqual(0, Swing());
        if (fromPool) dog.Active = false;
        dog.Position += fromPool ? new Vector3(0.5f, 0, 0) : new Vector3(20, 0, 0);
        dog.Active = true;
        world.Step(1 / 60f);
        Assert.Equal(0, Swing());
    }

    [Fact]
    public void A_gust_bends_a_tail_until_it_is_over()
    {
        dog.Require<JiggleRig>().SimulateWind(windSource: new(-5, 0, 0), strength: 10, duration: 1);
        float most = 0;
        for (int i = 0; i < 180; i++)
        {
            world.Step(1 / 60f);
            most = MathF.Max(most, Swing());
        }

        Assert.InRange(most, 0.1f, 0.4f);
        Assert.InRange(Swing(), 0, 0.03f);
    }

    /// <summary>Draws the model, and returns how far the end of its tail is from where the animation alone puts it.</summary>
    float Swing()
    {
        var model = view.Model!;
        Vector4[] loose = new Vector4[model.Joints.Length * 3], animated = new Vector4[loose.Length];
        view.Pose(loose);
        view.Animator.Pose(animated, view.Place);
        int joint = model.Joint("tail2");
        var tip = new Vector4(model.Rest[joint].Translation + new Vector3(0, 0.1f, -0.3f), 1);
        return Vector3.Distance(At(loose), At(animated));

        Vector3 At(Vector4[] pose) =>
            new(Vector4.Dot(pose[joint * 3], tip), Vector4.Dot(pose[joint * 3 + 1], tip), Vector4.Dot(pose[joint * 3 + 2], tip));
    }
}
