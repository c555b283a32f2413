namespace Kelvara.Engine.Drawing;

/// <summary>Lets the loose joints of its object's model, such as a tail or a cape, lag
/// behind the animation and swing. Only models that are drawn are simulated.</summary>
public sealed class JiggleRig(JiggleSettings settings) : Component
{
    /// <summary>A loose joint with a weight at its tip. A damped spring pulls the weight to its goal, where the animation wants it.</summary>
    struct Link
    {
        public required JiggleChain Chain;
        public required int Joint;
        public required Vector4 RestPivot, RestTip;
        public Vector3 Goal, Offset, Velocity;
        /// <summary>True until the first move, which begins with the velocity of the goal.
        /// Otherwise the tail of a running model would whip when it comes into view.</summary>
        public bool IsNew;
    }

    /// <summary>A model that was not drawn for this many seconds starts at rest.</summary>
    const float LongestGap = 0.25f;

    /// <summary>A model that moves faster, in metres a second, was put somewhere else and takes its loose parts along.</summary>
    const float FastestMove = 60;

    Link[] links = [];
    Model? model;
    double lastTime = double.NegativeInfinity;
    Vector3 lastPosition, modelVelocity;

    /// <summary>The velocity of the air, in metres a second.</summary>
    public Vector3 Wind { get; set; }

    /// <summary>Swings on to the present time and turns the loose joints in the view's pose, which holds world-space skin matrices.</summary>
    internal void Swing(ModelView view, Span<Vector4> pose)
    {
        if (model != view.Model) Bind(view.Model!);
        if (links.Length == 0) return;

        float seconds = (float)(Time.Now - lastTime);
        var position = Object.DrawnPosition;
        bool isAtRest = seconds > LongestGap || Vector3.Distance(position, lastPosition) > FastestMove * MathF.Max(seconds, Time.PhysicsDelta);
        bool isFrozen = seconds <= 0 || view.Animator.Speed == 0;
        if (!isFrozen) modelVelocity = (position - lastPosition) / seconds;
        lastTime = Time.Now;
        lastPosition = position;
        for (int i = 0; i < links.Length; i++)
        {
            ref var link = ref links[i];
            var joint = pose.Slice(link.Joint * 3, 3);
            Vector3 pivot = Place(joint, link.RestPivot), goal = Place(joint, link.RestTip), arm = goal - pivot;
            if (isAtRest || arm.LengthSquared() < 1e-6f)
            {
                link.Offset = default;
                link.IsNew = true;
            }
            else if (!isFrozen)
            {
                var goalVelocity = (goal - link.Goal) / seconds;
                if (link.IsNew) link.Velocity = goalVelocity;
                link.IsNew = false;
                var front = new Vector3(joint[0].Z, joint[1].Z, joint[2].Z);
                Move(ref link, goalVelocity, arm, Maths.Normalize(front), seconds);
            }

            link.Goal = goal;
            if (link.Offset != default) Turn(pose, i, pivot, Vector3.Normalize(arm), Vector3.Normalize(arm + link.Offset));
        }
    }

    protected override void OnEnable() => Object.Require<ModelView>().JiggleRig = this;

    protected override void OnDisable()
    {
        lastTime = double.NegativeInfinity;
        Wind = default;
    }

    static Vector3 Place(ReadOnlySpan<Vector4> joint, Vector4 point) =>
        new(Vector4.Dot(joint[0], point), Vector4.Dot(joint[1], point), Vector4.Dot(joint[2], point));

    /// <summary>Moves the weight by the exact solution of its spring, which stays stable however long a frame takes.</summary>
    void Move(ref Link link, Vector3 goalVelocity, Vector3 arm, Vector3 front, float seconds)
    {
        var chain = link.Chain;
        float length = arm.Length(), limit = length * chain.MaxSlope;
        float pull = chain.SwingsPerSecond * MathF.Tau, slowing = pull * chain.Damping, pace = pull * MathF.Sqrt(1 - chain.Damping * chain.Damping);
        var trailing = (Wind - goalVelocity) * (2 * chain.Damping * chain.Drag / pull);

        var offset = link.Offset - trailing;
        var swing = (link.Velocity - goalVelocity + offset * slowing) / pace;
        var (sin, cos) = MathF.SinCos(pace * seconds);
        float left = MathF.Exp(-slowing * seconds);
        Vector3 moved = (offset * cos + swing * sin) * left, turned = (swing * cos - offset * sin) * left;
        link.Velocity = turned * pace - moved * slowing + goalVelocity;

        // The joint turns, but does not stretch.
        moved += trailing;
        link.Offset = moved - arm * (Vector3.Dot(moved, arm) / (length * length));
        if (link.Offset.Length() is var swung && swung > limit)
        {
            link.Offset *= limit / swung;
            link.Velocity = modelVelocity;    // Not that of the goal, or a sudden turn would throw it over to the other side.
        }

        float ahead = Vector3.Dot(link.Offset, front);
        float tooFar = ahead - Math.Clamp(ahead, -length * chain.MaxBackwardSlope, length * chain.MaxForwardSlope);
        if (tooFar == 0) return;
        link.Offset -= front * tooFar;
        float speed = Vector3.Dot(link.Velocity - goalVelocity, front);
        if (speed * tooFar > 0) link.Velocity -= front * speed;
    }

    /// <summary>Turns a joint, and those that hang on it, about its pivot by the shortest way from one direction to another.</summary>
    void Turn(Span<Vector4> pose, int first, Vector3 pivot, Vector3 from, Vector3 to)
    {
        var axis = Vector3.Cross(from, to);
        float cos = Vector3.Dot(from, to);
        var bent = axis / (1 + cos);
        var x = new Vector3(cos, -axis.Z, axis.Y) + bent * axis.X;
        var y = new Vector3(axis.Z, cos, -axis.X) + bent * axis.Y;
        var z = new Vector3(-axis.Y, axis.X, cos) + bent * axis.Z;
        var shift = pivot - new Vector3(Vector3.Dot(x, pivot), Vector3.Dot(y, pivot), Vector3.Dot(z, pivot));
        for (int i = first; i < links.Length && ReferenceEquals(links[i].Chain, links[first].Chain); i++)
        {
            var joint = pose.Slice(links[i].Joint * 3, 3);
            Vector4 a = joint[0], b = joint[1], c = joint[2];
            joint[0] = a * x.X + b * x.Y + c * x.Z + new Vector4(0, 0, 0, shift.X);
            joint[1] = a * y.X + b * y.Y + c * y.Z + new Vector4(0, 0, 0, shift.Y);
            joint[2] = a * z.X + b * z.Y + c * z.Z + new Vector4(0, 0, 0, shift.Z);
        }
    }

    void Bind(Model posed)
    {
        model = posed;
        lastTime = double.NegativeInfinity;
        links = [.. settings.Chains.SelectMany(chain => chain.Joints.Select(posed.Joint)
            .Where(joint => joint >= 0 && posed.Reach[joint] > 0)
            .Select(joint => new Link
            {
                Chain = chain,
                Joint = joint,
                RestPivot = new(posed.Rest[joint].Translation, 1),
                RestTip = new(Vector3.Transform(new(0, posed.Reach[joint], 0), posed.Rest[joint]), 1),
            }))];
    }
}
