using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Items;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Builds the scene that stays loaded for a whole run. Chambers are loaded into it additively, one at a time.</summary>
static class RunScene
{
    public const string Name = "Muspelheim";

    public static void Build(Scene scene)
    {
        scene.Add(IsometricCameraController.Build());
        scene.Add(new SceneObject("Hits") { new HitVFX() });
        scene.Add(DoDamageSingleton.Build());
        scene.Add(TextPopUpManager.Build());
        scene.Add(new SceneObject("Sounds") { new GameplaySoundEventListener(), new SceneAmbienceManager() });

        scene.Add(new SceneObject("Challenges")
        {
            new ObjectiveManager
            {
                objectiveConfig = GameDataCenter.Assets.Get<ObjectiveConfigSO>("chambers"),
                rewardConfig = GameDataCenter.Assets.Get<ObjectiveRewardConfigSO>("chambers"),
            },
        });

        var run = new DemoSceneManagerMuspelheim
        {
            _cleanupConfig = ScreenTable.LeavingRun,
            testGameplayData = GameDataCenter.GameConfig.GetDifficultyConfig(DifficultyLevel.Normal).GameplayData?.Value,
            EnemyPoolingContainer = scene.Add(new SceneObject("Enemies")),
            EnemyEffectPoolingContainer = scene.Add(new SceneObject("EnemyEffects")),
        };
        scene.Add(new SceneObject("Run") { run });
    }
}

/// <summary>The scene manager of a Muspelheim run. It adds nothing to its base class.</summary>
public sealed class DemoSceneManagerMuspelheim : SceneManagerGameplay;
