using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>The three demonstrations of object pools on one floor.</summary>
static class PoolRoomScene
{
    public static void Build(Scene scene)
    {
        ShowcaseStage.Build(scene);
        var clearing = new ClearPoolingObjectShowcase(static () => PoolItem.Build("crate"));
        var effects = new EffectPoolingObjectShowcase([EffectTemplates.Playing("brazier"), EffectTemplates.Burst("fire_burst")]);
        scene.Add(new SceneObject("Pools") { clearing, effects, new PoolingObjectShowcase(static () => PoolItem.Build("jar")) });

        var panel = new ShowcasePanel("Object pools");
        panel.AddHeading("Crates in two pools");
        panel.AddButtons(clearing.ClearPoolA, clearing.ClearPoolB, clearing.SetActive, clearing.SetInActive, clearing.WipePool);
        panel.AddHeading("Effects");
        panel.AddButtons(effects.ReplayEffect, effects.ReturnPool, effects.WipePool);
        panel.AddHeading("Jars");
        panel.AddNote("W takes a jar from the pool without a key, E from the pool \"My Key\". Q clears \"My Key\". Some jars land below the floor.");
        panel.AddReadout(static () => $"Active crates and jars: {World.Current.FindAll<PoolItem>().Count(static item => item.Object.Active)}");
        panel.AddTo(scene, TopLeft);
    }
}
