using Kelvara.Core;

namespace Kelvara.Audio;

/// <summary>Plays the ambience loops of a chamber.</summary>
public sealed class SceneAmbienceEmitterManager : BaseEmitterManager
{
    public enum LevelAmbienceType { LAVA_AND_FIRE, LAVA_FALL }

    public void PlayAmbience(LevelAmbienceType type)
    {
        if (type == LevelAmbienceType.LAVA_AND_FIRE) StartEmitter(SoundManager.Sounds.AMBIENCE_LAVA_AND_FIRE);
        else if (type == LevelAmbienceType.LAVA_FALL) StartEmitter(SoundManager.Sounds.AMBIENCE_LAVAFALL);
    }
}

/// <summary>Plays the lava ambience from the moment a chamber is loaded until its fight is over.</summary>
public sealed class SceneAmbienceManager : BaseSoundEventListener, IPausable
{
    readonly SceneAmbienceEmitterManager ambienceEmitterManager = new();
    GameController? fight;

    public override void RegisterEvents() => SceneLoader.Instance.OnMapLoaded += OnChamberLoaded;

    public override void UnRegisterEvents()
    {
        if (SceneLoader.hasInstance) SceneLoader.Instance.OnMapLoaded -= OnChamberLoaded;
        ForgetFight();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ambienceEmitterManager.CleanUp();
    }

    public void OnPause() => ambienceEmitterManager.PauseAllEmitter(true);
    public void OnResume() => ambienceEmitterManager.PauseAllEmitter(false);

    void OnChamberLoaded(MapType type)
    {
        ambienceEmitterManager.StopEmitters();
        ambienceEmitterManager.PlayAmbience(SceneAmbienceEmitterManager.LevelAmbienceType.LAVA_AND_FIRE);
        if (type is MapType.Normal or MapType.Contest) ambienceEmitterManager.PlayAmbience(SceneAmbienceEmitterManager.LevelAmbienceType.LAVA_FALL);
        ForgetFight();
        fight = GameCore.CurrentGameController;
        if (fight != null) fight.OnEndChamber += OnEndGame;
    }

    void OnEndGame(IChamberController.ChamberEndData data) => ambienceEmitterManager.StopEmitters();

    void ForgetFight()
    {
        if (fight.IsAlive()) fight!.OnEndChamber -= OnEndGame;
        fight = null;
    }
}
