using Kelvara.Gods;

namespace Kelvara.Audio;

/// <summary>Plays the spawn, attack and despawn sounds of the tree that Eir's skill summons.</summary>
public sealed class YggdrazilTreeSoundListener : Component
{
    YggdrazilTree _yggdrazilTree = null!;    // set in OnCreate

    protected override void OnCreate()
    {
        _yggdrazilTree = Object.Require<YggdrazilTree>();
        _yggdrazilTree.OnTreeSpawn += PlaySpawn;
        _yggdrazilTree.OnTreeAttack += PlayAttack;
        _yggdrazilTree.OnTreeDeSpawn += PlayDespawn;
    }

    protected override void OnDestroy()
    {
        _yggdrazilTree.OnTreeSpawn -= PlaySpawn;
        _yggdrazilTree.OnTreeAttack -= PlayAttack;
        _yggdrazilTree.OnTreeDeSpawn -= PlayDespawn;
    }

    static void PlaySpawn(YggdrazilTree tree) => SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_GODTRIAL_EIR_YGGDRAZIL_SPAWN, tree.Object.Position);
    static void PlayAttack(YggdrazilTree tree) => SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_GODTRIAL_EIR_YGGDRAZIL_ATTACK, tree.Object.Position);
    static void PlayDespawn(YggdrazilTree tree) => SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_GODTRIAL_EIR_YGGDRAZIL_DESPAWN, tree.Object.Position);
}
