using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

public interface ITrackable { void SetTarget(SceneObject transform, PlayerCharacter? player); }

/// <summary>The weapon model that follows the player. It can fade out during attacks, and it drops to the ground when it is unequipped.</summary>
public sealed class FollowAnimation : Component, ITrackable
{
    const string Cutout = "_AlphaCutout";    // 0 is fully visible and 1 is invisible.
    const float DropRest = 2;

    ModelView? material;
    PlayerCharacter? playerChar;
    SceneObject? followed;
    Tween? fade;
    double lastAttackTime;
    bool isActiveDead;

    /// <summary>The child object with the mesh, which drops to the ground.</summary>
    public required SceneObject model { get; init; }
    public ParticleEffect? particle { get; init; }

    public float followSpeed { get; init; } = 10;
    public float rotationSpeed { get; init; } = 5;
    public float followDistance { get; init; }
    public bool lockXRotation { get; init; }
    public bool lockYRotation { get; init; }
    public bool lockZRotation { get; init; }

    /// <summary>If true, the model fades out during attacks. Used by weapons that leave the player's side to attack.</summary>
    public bool enableFade { get; init; }
    public float autoShowDelay { get; init; } = 1;

    public bool isShow { get; private set; } = true;
    public bool autoShow { get; private set; } = true;

    /// <summary>Returns the template of a following weapon model with the usual settings.</summary>
    public static ObjectTemplate Template(string modelName, string glow, bool fades) => new(modelName, () =>
    {
        var o = new SceneObject(modelName);
        var mesh = new SceneObject("Model");
        mesh.Add(WeaponModel.Create(modelName));
        mesh.Add(new Hover());
        o.Add(mesh);
        var particle = mesh.Add(new ParticleEffect(glow));
        o.Add(new FollowAnimation { model = mesh, particle = particle, enableFade = fades, lockXRotation = true, lockZRotation = true });
        return o;
    });

    protected override void OnEnable()
    {
        if (!enableFade) return;
        Ability.OnWeaponAttack += FadeWeaponOut;
        ActionManager.OnEndGameController += ShowWeapon;
    }

    protected override void OnDisable()
    {
        if (!enableFade) return;
        Ability.OnWeaponAttack -= FadeWeaponOut;
        ActionManager.OnEndGameController -= ShowWeapon;
    }

    protected override void OnStart()
    {
        FindMaterial();
        isActiveDead = false;
        CheckWeaponSocket();
    }

    public void SetTarget(SceneObject transform, PlayerCharacter? player)
    {
        playerChar = player;
        followed = transform;
        Object.Parent = null;
    }

    // ---- shown and hidden ----

    public void FadeWeaponOut(SceneObject? obj) => FadeWeaponOut(obj, duration: 1, autoShow: true);

    public void FadeWeaponOut(SceneObject? obj, float duration, bool autoShow = true)
    {
        if (!obj.IsAlive()) return;
        lastAttackTime = Time.Now;
        this.autoShow = autoShow;
        if (!isShow) return;
        Fade(1, duration);
        particle.Alive()?.Stop();
        isShow = false;
    }

    public void ShowWeapon()
    {
        if (playerChar.Alive() is not { isDie: false }) return;
        Fade(0, 1);
        particle.Alive()?.Play();
        isShow = autoShow = true;
    }

    public void ResetValue()
    {
        isActiveDead = false;
        model.Get<Body>()?.Destroy();
        FindMaterial();
        Fade(0, 0);
        isShow = autoShow = true;
    }

    void FindMaterial() => material ??= Object.GetInChildren<ModelView>().FirstOrDefault();

    void Fade(float to, float seconds)
    {
        fade?.Stop();
        if (material.Alive() is not { } view) return;
        float from = view.GetFloat(Cutout);
        if (seconds <= 0) view.SetFloat(Cutout, to);
        else fade = Tween(seconds, share => view.SetFloat(Cutout, from + (to - from) * share));
    }

    // ---- following ----

    protected override void OnFrame()
    {
        if (autoShow && !isShow && Time.Now > lastAttackTime + autoShowDelay) ShowWeapon();
        if (followed.Alive() is not { } point || isActiveDead) return;

        var goal = point.Position;
        var way = goal - Object.Position;
        if (followDistance > 0 && way.Length() > 0.001f) goal -= Maths.Normalize(way) * followDistance;
        Object.Position += (goal - Object.Position) * Math.Clamp(followSpeed * Time.Delta, 0, 1);

        way = point.Position - Object.Position;
        if (way.LengthSquared() < 1e-10f || Maths.LookAlong(way) is not { } look) return;
        Vector3 target = Maths.EulerOf(look), now = Maths.EulerOf(Object.Rotation);
        target = new(lockXRotation ? now.X : target.X, lockYRotation ? now.Y : target.Y, lockZRotation ? now.Z : target.Z);
        Object.Rotation = Quaternion.Slerp(Object.Rotation, Maths.Euler(target), Math.Clamp(rotationSpeed * Time.Delta, 0, 1));
    }

    // ---- dropping ----

    public void CheckWeaponSocket() => CheckWeaponSocket(playerChar.Alive()?.Object.Get<WeaponSocket>());

    /// <summary>Drops this model if the socket now holds a different one.</summary>
    public void CheckWeaponSocket(WeaponSocket? socket)
    {
        if (!isActiveDead && socket != null && socket.FollowAnimation != this) WeaponDeadAnimation();
    }

    public void WeaponDeadAnimation()
    {
        if (isActiveDead) return;
        Fade(0, 1);
        model.Get<Hover>()?.Destroy();
        var body = model.Get<Body>() ?? model.Add(new Body());
        body.Push(new(Effects.Random.Range(0f, 1f), Effects.Random.Range(0f, 1f), Effects.Random.Range(0f, 1f)));
        isActiveDead = true;
        Run(Dissolve());
    }

    IEnumerator<Wait> Dissolve()
    {
        yield return Wait.RealSeconds(DropRest);
        Fade(1, 1);
        yield return Wait.Seconds(1);
        Object.Destroy();
    }

    /// <summary>Bobs up and down beside the player.</summary>
    sealed class Hover : Component
    {
        protected override void OnFrame() => Object.LocalPosition = new(0, 0.08f * MathF.Sin((float)Time.Now * 2.4f), 0);
    }
}
