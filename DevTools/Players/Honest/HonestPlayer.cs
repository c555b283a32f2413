using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Plays whole runs with nothing but keys, buttons and the coins that it earns. The balance is measured with it.
/// It has a random generator of its own, so that its choices do not change what the game deals.</summary>
sealed class HonestPlayer
{
    readonly Fighter fighter;
    readonly Shopper shopper;

    public HonestPlayer(InputDevice keys, PlayerSkill skill, bool seeksSmiths, int seed)
    {
        var random = new Rng(seed);
        fighter = new Fighter(keys, skill, random);
        shopper = new Shopper(keys, skill, seeksSmiths, random);
    }

    public static bool IsFighting =>
        GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME, CurrentController: GameController { IsInGameplay: true } };

    /// <summary>Call it once a frame.</summary>
    public void Act()
    {
        if (IsFighting && GameCore.Player is { isDie: false } player)
        {
            fighter.Fight(player);
            return;
        }

        fighter.Rest();
        if (SceneLoader.Instance is { IsLoading: false }) shopper.UseOpenScreen();
    }
}
