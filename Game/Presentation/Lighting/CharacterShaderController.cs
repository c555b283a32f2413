namespace Kelvara.Presentation;

/// <summary>Lights a character by its chamber's main lamp and the nearest other one it stands in, and makes it flash when hit.</summary>
public sealed class CharacterShaderController : Component
{
    const float LightDistance = 20, Floor = 0.3f;
    const double FlashSeconds = 0.05, ChoiceSeconds = 0.2, UpdateSeconds = 0.1;

    /// <summary>What was last written to the model for one of the two lamps.</summary>
    struct Written
    {
        public float Level;
        public Color Color;
    }

    readonly List<ModelView> materials = [];
    readonly List<PointLight> listLights = [];
    PointLight? pointLight, supLight;
    Written main, secondary;
    double flashStart = double.NegativeInfinity, nextChoice, nextUpdate;
    bool isFlashing;

    public float intensity { get; set; } = 1.6f;
    public float supIntensity { get; set; } = 2;
    /// <summary>The fallback model view, used if the character has none among its children.</summary>
    public ModelView? material { get; set; }

    public void SetLight(PointLight light, bool main)
    {
        if (main) pointLight = light;
        else if (!listLights.Contains(light)) listLights.Add(light);
    }

    /// <summary>Removes a secondary lamp. The main lamp stays until another one replaces it.</summary>
    public void RemoveLight(PointLight light, bool main)
    {
        if (!main) listLights.Remove(light);
    }

    /// <summary>Flashes the character white. Hits in quick succession flash only once.</summary>
    public void HitShaderEffect()
    {
        if (materials.Count == 0 || !Object.ActiveInHierarchy || Time.Now < flashStart + 2 * FlashSeconds) return;
        flashStart = Time.Now;
        isFlashing = true;
        SetFloat("_Hit", 3);
    }

    public void CacheMaterials()
    {
        materials.Clear();
        foreach (var model in Object.GetInChildren<CharacterModelController>()) AddMaterial(model.SkinnedMeshRenderer);
        if (materials.Count == 0) AddMaterial(Object.GetInChildren<ModelView>().FirstOrDefault() ?? material);
        material = materials.FirstOrDefault();
        main = secondary = default;    // write all values again for a new model
    }

    public void AddMaterial(ModelView? added)
    {
        if (added.IsAlive() && !materials.Contains(added)) materials.Add(added);
    }

    public void SetFloat(string id, float value) { foreach (var m in materials) m.SetFloat(id, value); }
    public void SetVector(string id, float x, float y, float z) { foreach (var m in materials) m.SetVector(id, new(x, y, z, 0)); }
    public void SetColor(string id, Color color) { foreach (var m in materials) m.SetVector(id, color); }

    protected override void OnCreate()
    {
        CacheMaterials();
        SetFloat("_Max02", 0);
    }

    protected override void OnEnable()
    {
        listLights.Clear();
        SetFloat("_Hit", 0);
        isFlashing = false;
        flashStart = double.NegativeInfinity;
        nextChoice = Time.Now + ChoiceSeconds;
        nextUpdate = Time.Now + UpdateSeconds;
    }

    // PERF: timers in place of routines, which would allocate at each spawn and at each hit.
    protected override void OnFrame()
    {
        double now = Time.Now;
        if (isFlashing && now >= flashStart + FlashSeconds)
        {
            SetFloat("_Hit", 0);
            isFlashing = false;
        }

        if (Time.Scale < 0.1f) return;
        if (now >= nextChoice)
        {
            nextChoice = now + ChoiceSeconds;
            ChooseLight();
        }

        if (now >= nextUpdate)
        {
            nextUpdate = now + UpdateSeconds;
            UpdateLights();
        }
    }

    void ChooseLight()
    {
        foreach (var light in listLights)
        {
            if (light.IsAlive() && (!supLight.IsAlive() || Distance(light) < Distance(supLight))) supLight = light;
        }
    }

    void UpdateLights()
    {
        if (!pointLight.IsAlive() && !supLight.IsAlive() && secondary.Level <= Floor) return;
        materials.RemoveAll(static m => !m.IsAlive());
        if (materials.Count == 0) CacheMaterials();
        if (materials.Count == 0) return;

        Write(pointLight, intensity, ref main, "_Light_02_Position", "_Max02", "_Light_Color_02", step: 0.05f);
        if (supLight.IsAlive())
        {
            Write(supLight, supIntensity, ref secondary, "_Light_03_Position", "_Max03", "_Light_Color_03", step: 0.1f);
        }
        else if (secondary.Level != Floor)
        {
            SetFloat("_Max03", secondary.Level = Floor);
        }
    }

    /// <summary>Writes a lamp's direction to the shader. Level and colour are written only if they changed visibly.</summary>
    void Write(PointLight? light, float most, ref Written last, string position, string level, string color, float step)
    {
        if (!light.IsAlive()) return;
        var way = Object.Position - light.Object.Position;
        var direction = Maths.Normalize(way);
        SetVector(position, direction.X, direction.Y, direction.Z);

        float now = Math.Clamp((LightDistance - way.Length()) / LightDistance * most, Floor, most);
        if (MathF.Abs(now - last.Level) > step) SetFloat(level, last.Level = now);
        if (Vector4.DistanceSquared(light.Color, last.Color) >= 1e-10f) SetColor(color, last.Color = light.Color);
    }

    float Distance(PointLight light) => Vector3.DistanceSquared(light.Object.Position, Object.Position);
}
