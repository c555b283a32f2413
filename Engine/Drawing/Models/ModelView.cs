namespace Kelvara.Engine.Drawing;

/// <summary>A lamp that lights one model: the direction in which its light travels, its level (0.3 and less is dark) and its colour.</summary>
public readonly record struct ModelLamp(Vector3 Direction, float Level, Vector4 Color);

/// <summary>Draws an animated model at its object's position, rotation and scale.</summary>
public sealed class ModelView : Component
{
    Dictionary<string, Vector4>? values;

    public ModelView(string model, string animator = "humanoid") : this(Drawing.Model.Find(model), animator) => ModelName = model;

    /// <summary>Creates a view of a model that was built at run time.</summary>
    public ModelView(Model? model, string animator = "humanoid")
    {
        Model = model;
        ModelName = model?.Name ?? "";
        Animator = new(AnimatorGraph.Find(animator), model);
    }

    public string ModelName { get; private set; }
    /// <summary>The model, or null if it was not found, in which case nothing is drawn.</summary>
    public Model? Model { get; private set; }
    public Animator Animator { get; }
    /// <summary>Swings the model's loose parts, or null if it has none.</summary>
    public JiggleRig? JiggleRig { get; internal set; }

    /// <summary>Multiplies the model's own colours; above 1 brightens.</summary>
    public Color Tint { get; set; } = Color.White;
    public ModelLamp MainLamp { get; private set; }
    public ModelLamp SecondLamp { get; private set; }
    /// <summary>The strength of the pale hit flash, from 0 to 1.</summary>
    public float Flash { get; set; }
    /// <summary>The dissolve effect, from 0 (whole) to 1 (burnt away).</summary>
    public float Dissolve { get; set; }
    /// <summary>The transparency, from 0 (opaque) to 1 (invisible).</summary>
    public float Fade { get; set; }
    /// <summary>The strength of the rim light along the upper edges.</summary>
    public float Rim { get; set; } = 0.8f;
    /// <summary>The outline width. 1 is normal and 0 draws no outline.</summary>
    public float Outline { get; set; } = 1;
    /// <summary>The colour of a glowing outline, or null for the default dark one.</summary>
    public Color? OutlineColor { get; set; }
    /// <summary>If set, the outline is drawn only while <see cref="Drawables.OutlinesWeapons"/> is on.</summary>
    public bool IsWeapon { get; init; }
    public bool CastsShadow { get; set; } = true;
    /// <summary>Cuts a hole in the model where it would hide the player from the camera.</summary>
    public bool RevealsPlayer { get; set; }
    /// <summary>Set to false to hide only the model, leaving the object's other components and children visible.</summary>
    public bool Visible { get; set; } = true;

    public Matrix4x4 Place =>
        Matrix4x4.CreateScale(Object.Scale) * Matrix4x4.CreateFromQuaternion(Object.Rotation) * Matrix4x4.CreateTranslation(Object.DrawnPosition);

    /// <summary>Shows another model with the same animator.</summary>
    public void Change(string model)
    {
        ModelName = model;
        Model = Drawing.Model.Find(model);
        Animator.Model = Model;
    }

    /// <summary>Returns a joint's world transform, or the model's own transform if there is no such joint.</summary>
    public Matrix4x4 Joint(string name) => Animator.Joint(Model?.Joint(name) ?? -1) * Place;

    /// <summary>Writes the world-space skin matrices of this frame, three rows for each joint.</summary>
    public void Pose(Span<Vector4> to)
    {
        Animator.Pose(to, Place);
        if (JiggleRig is { IsLive: true } rig) rig.Swing(this, to);
    }

    /// <summary>Sets a material value by name. The renderer uses "_AlphaCutout" (0 visible, 1 gone), "_Hit" (0 to 3) and the values of the two lamps.
    /// Other names are only stored.</summary>
    public void SetFloat(string name, float value)
    {
        if (name == "_AlphaCutout") Dissolve = value;
        else if (name == "_Hit") Flash = value / 3;
        else SetVector(name, new(value, 0, 0, 0));
    }

    public float GetFloat(string name) => name switch { "_AlphaCutout" => Dissolve, "_Hit" => Flash * 3, _ => GetVector(name).X };

    public void SetVector(string name, Vector4 value)
    {
        (values ??= [])[name] = value;
        switch (name)
        {
            case "_Light_02_Position": MainLamp = MainLamp with { Direction = value.AsVector3() }; break;
            case "_Max02": MainLamp = MainLamp with { Level = value.X }; break;
            case "_Light_Color_02": MainLamp = MainLamp with { Color = value }; break;
            case "_Light_03_Position": SecondLamp = SecondLamp with { Direction = value.AsVector3() }; break;
            case "_Max03": SecondLamp = SecondLamp with { Level = value.X }; break;
            case "_Light_Color_03": SecondLamp = SecondLamp with { Color = value }; break;
        }
    }

    public Vector4 GetVector(string name) => values != null && values.TryGetValue(name, out var v) ? v : default;

    protected override void OnEnable() => World.Single<Drawables>().Models.Add(this);

    protected override void OnDisable()
    {
        World.Single<Drawables>().Models.Remove(this);
        Animator.Reset();    // A pooled object must start in its first state when it is reused.
    }
}
