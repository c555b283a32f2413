namespace Kelvara.Presentation;

/// <summary>Marks what of a character's model is drawn, and changes its looks for showrooms.</summary>
public sealed class CharacterModelController : Component
{
    public ModelView? SkinnedMeshRenderer { get; set; }
    public Action<ModelView>? modelShowingMaterial { get; init; }
    public Action<ModelView>? modelRankShowingMaterial { get; init; }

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
}
