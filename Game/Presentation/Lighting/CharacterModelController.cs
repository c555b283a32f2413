namespace Kelvara.Presentation;

/// <summary>Refers to a character's model view, and changes its look for the loadout and ranking showrooms.</summary>
public sealed class CharacterModelController : Component
{
    public ModelView? SkinnedMeshRenderer { get; set; }
    public Action<ModelView>? modelShowingMaterial { get; init; }
    public Action<ModelView>? modelRankShowingMaterial { get; init; }

    /// <summary>Adds a controller to a model. Showrooms are dark and seen from close by,
    /// so there the model gets a stronger rim light and a thinner outline.</summary>
    public static CharacterModelController AddTo(ModelView model) => model.Object.Add(new CharacterModelController
    {
        SkinnedMeshRenderer = model,
        modelShowingMaterial = static view => Stage(view, rim: 1.25f),
        modelRankShowingMaterial = static view => Stage(view, rim: 1.5f),
    });

    public void ChangeMaterials(Action<ModelView>? material)
    {
        if (SkinnedMeshRenderer.IsAlive()) material?.Invoke(SkinnedMeshRenderer);
    }

    public void ChangeMeshMaterialForModelShowing() => ChangeMaterials(modelShowingMaterial);

    public void ChangeMeshMaterialForModelRankShowing()
    {
        ChangeMaterials(modelRankShowingMaterial);
        if (SkinnedMeshRenderer.IsAlive()) SkinnedMeshRenderer.Object.Layer = Layers.Default;
    }

    static void Stage(ModelView view, float rim)
    {
        view.Rim = rim;
        view.Outline = 1;
    }
}
