using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>A floor plate that applies a status effect when the player steps on it.</summary>
sealed class CombatRoomPlate(string effect, bool isForDummies) : Component
{
    const float Radius = 1.2f;

    /// <summary>The plates in the front row affect the player, and those in the back row affect the dummies.</summary>
    internal static readonly (string Effect, bool IsForDummies)[] Kinds =
    [
        ("imprison", false), ("scorch", false), ("hallucination", false), ("spider_web", false), ("death_curse", false), ("battle_mead", false),
        ("freeze", true), ("burn", true), ("fear", true), ("slow", true), ("stun", true), ("poison", true),
    ];

    public static SceneObject Build(int index)
    {
        var (effect, isForDummies) = Kinds[index];
        var plate = new SceneObject("Plate") { LocalPosition = new(-10 + index % 6 * 4, 0, isForDummies ? 6.5f : -12) };
        plate.Add(new Collider(Shape.Capsule(Radius, 3)) { IsTrigger = true });
        plate.Add(new GroundIndicator(SignShape.Circle)
        {
            Radius = Radius,
            Color = isForDummies ? GroundIndicator.Friendly : Style.Violet,
            Fill = 1,
            Alpha = 0.6f,
        });
        plate.Add(new WorldText { Text = effect.Replace('_', ' '), Style = new(24, Color.White, Outline: 4) });
        plate.Add(new CombatRoomPlate(effect, isForDummies));
        return plate;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<PlayerCharacter>() is not { } player) return;
        var status = GameDataCenter.Assets.Get<BaseStatusEffectSO>(effect);
        if (isForDummies) foreach (var dummy in World.FindAll<EnemyCharacter>().ToArray()) dummy.ApplyStatusEffect(status);
        else player.ApplyStatusEffect(status);
    }
}
