namespace Kelvara.Engine.Drawing;

/// <summary>A lamp that lights one model: the direction in which its light travels, its level (0.3 and less is dark) and its colour.</summary>
public readonly record struct ModelLamp(Vector3 Direction, float Level, Vector4 Color);

/// <summary>Shows a model at its object's place, turn and size, moved by an animator.</summary>
public sealed class ModelView : Component
{
    Dictionary<string, Vector4>? values;

    public ModelView(string model, string animator = "humanoid") : this(Drawing.Model.Find(model), animator) => ModelName = model;

    /// <summary>For a mesh that was built at run time.</summary>
    public ModelView(Model? model, string animator = "humanoid")
    {
        Model = model;
        ModelName = model?.Name ?? "";
        Animator = new(AnimatorGraph.Find(animator), model);
    }

    public string ModelName { get; private set; }
    /// <summary>Null when there is no such model: then nothing is drawn.</summary>
    public Model? Model { get; private set; }
    public Animator Animator { get; }

    /// <summary>Multiplies the model's own colours; above 1 brightens.</summary>
    public Color Tint { get; set; } = Color.White;
    public ModelLamp MainLamp { get; private set; }
    public ModelLamp SecondLamp { get; private set; }
    /// <summary>0 to 1: how far a hit makes it flash pale.</summary>
    public float Flash { get; set; }
    /// <summary>0 whole, 1 burnt away.</summary>
    public float Dissolve { get; set; }
    /// <summary>0 solid, 1 not to be seen.</summary>
    public float Fade { get; set; }
    /// <summary>The light along the upper edges.</summary>
    public float Rim { get; set; } = 0.8f;
    /// <summary>Width of the ink line; 1 is usual, 0 draws none.</summary>
    public float Outline { get; set; } = 1;
    /// <summary>Null for ink; else the line glows in this colour.</summary>
    public Color? OutlineColor { get; set; }
    /// <summary>Its outline follows <see cref="Drawables.OutlinesWeapons"/>.</summary>
    public bool IsWeapon { get; init; }
    public bool CastsShadow { get; set; } = true;
    /// <summary>Opens a hole where it stands between the camera and the player.</summary>
    public bool RevealsPlayer { get; set; }
    /// <summary>False hides the model alone, not what else the object carries.</summary>
    public bool Visible { get; set; } = true;

    public Matrix4x4 Place =>
        Matrix4x4.CreateScale(Object.Scale) * Matrix4x4.CreateFromQuaternion(Object.Rotation) * Matrix4x4.CreateTranslation(Object.Position);

    /// <summary>Shows another model with the same animator.</summary>
    public void Change(string model)
    {
        ModelName = model;
        Model = Drawing.Model.Find(model);
        Animator.Model = Model;
    }

    /// <summary>Where a joint is in the world; the model's own place when it has no such joint.</summary>
    public Matrix4x4 Joint(string name) => Animator.Joint(Model?.Joint(name) ?? -1) * Place;

    /// <summary>Material values by name. The renderer knows "_AlphaCutout" (0 shown, 1 gone), "_Hit" (0 to 3) and the values of the two lamps;
    /// others are kept for whoever asks.</summary>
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
        Animator.Reset();       // who comes out of a pool starts afresh
    }
}
