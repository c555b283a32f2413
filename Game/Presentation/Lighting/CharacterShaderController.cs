namespace Kelvara.Presentation;

/// <summary>Lights a character by its chamber's main lamp and the nearest other one it stands in, and makes it flash when hit.</summary>
public sealed class CharacterShaderController : Component
{
    const float LightDistance = 20, Floor = 0.3f;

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
    Routine? hitRoutine;
    bool lighting;

    public float intensity { get; set; } = 1.6f;
    public float supIntensity { get; set; } = 2;
    /// <summary>Stands in for a character without a model of its own.</summary>
    public ModelView? material { get; set; }

    public void SetLight(PointLight light, bool main)
    {
        if (main) pointLight = light;
        else if (!listLights.Contains(light)) listLights.Add(light);
        StartLighting();
    }

    /// <summary>The main lamp stays until another one replaces it.</summary>
    public void RemoveLight(PointLight light, bool main)
    {
        if (!main) listLights.Remove(light);
    }

    /// <summary>White for a moment; hits in quick succession flash once.</summary>
    public void HitShaderEffect()
    {
        if (hitRoutine is { IsRunning: true } || materials.Count == 0 || !Object.ActiveInHierarchy) return;
        hitRoutine = Run(Flash());
    }

    public void CacheMaterials()
    {
        materials.Clear();
        foreach (var model in Object.GetInChildren<CharacterModelController>()) AddMaterial(model.SkinnedMeshRenderer);
        if (materials.Count == 0) AddMaterial(Object.GetInChildren<ModelView>().FirstOrDefault() ?? material);
        material = materials.FirstOrDefault();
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
        hitRoutine = null;
        SetFloat("_Hit", 0);
        lighting = false;
        if (pointLight.IsAlive() || supLight.IsAlive()) StartLighting();
    }

    protected override void OnDisable()
    {
        StopRoutines();
        hitRoutine = null;
    }

    // PERF: a crowd in a chamber without such lamps asks for nothing.
    void StartLighting()
    {
        if (lighting || !Object.ActiveInHierarchy) return;
        lighting = true;
        Run(ChooseLight());
        Run(UpdateLights());
    }

    IEnumerator<Wait> Flash()
    {
        SetFloat("_Hit", 3);
        yield return Wait.Seconds(0.05f);
        SetFloat("_Hit", 0);
        yield return Wait.Seconds(0.05f);
    }

    IEnumerator<Wait> ChooseLight()
    {
        while (true)
        {
            yield return Wait.Seconds(0.2f);
            if (Time.Scale < 0.1f) continue;
            foreach (var light in listLights)
            {
                if (light.IsAlive() && (!supLight.IsAlive() || Distance(light) < Distance(supLight))) supLight = light;
            }
        }
    }

    IEnumerator<Wait> UpdateLights()
    {
        while (true)
        {
            yield return Wait.Seconds(0.1f);
            if (Time.Scale < 0.1f) continue;
            materials.RemoveAll(static m => !m.IsAlive());
            if (materials.Count == 0) CacheMaterials();
            if (materials.Count == 0) continue;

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
    }

    /// <summary>Writes the level and the colour only when one would see the change.</summary>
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
