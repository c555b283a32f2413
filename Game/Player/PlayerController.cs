using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Player;

/// <summary>Moves the player relative to the camera and handles the dash.</summary>
public sealed class PlayerController : Component
{
    const float GRAVITY = -9.81f, ROTATE_SPEED = 40;

    static readonly int animatorBlend = Animator.Hash("Blend"), animationDead = Animator.Hash("Dead"), animationCheer = Animator.Hash("Cheer");

    PlayerCharacter? playerCharacter;
    CharacterController? controller;
    Animator? animator;
    InputManager? input;
    UIMobileJoystick? joystick;
    SceneObject? cameraTransform;
    LavaTrap[] lava = [];
    Vector2 movementInput;
    Vector2 turningTo;    // the direction of a key that is pressed while the opposite one is still down
    Vector3 moveDirection, currentDirection, dashTargetPosition;
    float dashTimer, currentDashCoolDownTimer, dashCharge, dashMaxCharge, dashSpeed, invulTime, verticalVelocity, blendAnimation, beforeBlend;
    bool isDashing, isInverseDirection, isStopMovement, isInit, wasStandingStill;

    public float smoothSpeed { get; init; } = 20;
    /// <summary>The speed in metres per second when the MOVEMENT_SPEED stat is 0.</summary>
    public float baseSpeed { get; init; } = 10;

    public bool IsDashing => isDashing;
    public bool IsMoving => movementInput.LengthSquared() > 1e-10f;
    public bool IsStopMovement => isStopMovement;
    public float DashCharge => dashCharge;
    public float DashMaxCharge => dashMaxCharge;
    /// <summary>Functions that modify the movement speed, applied in list order.</summary>
    public List<Func<float, float>> ModifierMovementSpeed { get; } = [];

    public bool IsPlayerStandingStill() => movementInput.LengthSquared() < 0.01f;
    public void SetInverseDirection(bool on) => isInverseDirection = on;

    public void SetStopMovement(bool on)
    {
        isStopMovement = on;
        currentDirection = Vector3.Zero;    // Prevents sliding when movement resumes.
        blendAnimation = beforeBlend = 0;
        animator?.Set(animatorBlend, 0);
    }

    protected override void OnCreate()
    {
        controller = Object.Get<CharacterController>();
        if (controller != null) controller.IsHazard = IsInLava;
        input = CoreGameManager.hasInstance ? GameCore.InputManager : null;
    }

    protected override void OnEnable()
    {
        if (input != null)
        {
            input.EnableGameplayActions(isSetByPlayerController: true);
            input.OnPauseAction += HandlePauseAction;
            input.OnMoveAction += HandleMoveAction;
            input.OnDashAction += HandleDashAction;
            input.OnUseSkillAction += HandleUseSkillAction;
        }

        ActionManager.OnPauseButtonClick += OnClickPauseButton;
        ActionManager.OnPerformDashButton += PerformDashAction;
        ActionManager.OnPerformSkillButton += PerformSkillAction;
    }

    protected override void OnFrame()
    {
        if (!isInit || isStopMovement || playerCharacter is not { isDie: false }) return;
        RechargeDash();
        if (isDashing) Dash(); else Move();
        if (MathF.Abs(beforeBlend - blendAnimation) > 0.01f) animator?.Set(animatorBlend, beforeBlend = blendAnimation);
        NotifyStandingStill();
    }

    protected override void OnDisable()
    {
        if (input != null)
        {
            input.OnPauseAction -= HandlePauseAction;
            input.OnMoveAction -= HandleMoveAction;
            input.OnDashAction -= HandleDashAction;
            input.OnUseSkillAction -= HandleUseSkillAction;
            input.DisableGameplayActions(isSetByPlayerController: true);
        }

        ActionManager.OnPauseButtonClick -= OnClickPauseButton;
        ActionManager.OnPerformDashButton -= PerformDashAction;
        ActionManager.OnPerformSkillButton -= PerformSkillAction;
        if (playerCharacter != null) playerCharacter.OnSetStat -= OnPlayerSetStat;
        EndDash();
        isInit = false;
    }

    /// <summary>Resets the movement and dash state for a new chamber or after a revival.</summary>
    public IEnumerator<Wait> Initialize(PlayerCharacter player, Animator? animator)
    {
        if (playerCharacter != null) playerCharacter.OnSetStat -= OnPlayerSetStat;
        playerCharacter = player;
        this.animator = animator;
        player.OnSetStat += OnPlayerSetStat;
        cameraTransform = World.Single<Drawables>().Camera?.Object;
        lava = [.. World.FindAll<LavaTrap>()];
        EndDash();
        wasStandingStill = false;
        isInverseDirection = false;
        movementInput = Vector2.Zero;
        currentDirection = Vector3.Zero;
        verticalVelocity = 0;
        dashMaxCharge = CalculateDashMaxCharge();
        dashCharge = 1;
        currentDashCoolDownTimer = CalculateDashCooldown();
        PlayerHud.PrepareDash(dashCharge, dashMaxCharge, currentDashCoolDownTimer);
        ModifierMovementSpeed.Clear();
        joystick = PlayerHud.Joystick;
        isInit = true;
        yield return Wait.Frame;
    }

    // ---- input handlers ----

    public void HandlePauseAction(InputContext context)
    {
        if (context.IsPerformed && StopForPause()) GameCore.PauseManager.Pause();
    }

    /// <summary>Stops movement when the on-screen pause button is clicked. The button pauses the game itself.</summary>
    public void OnClickPauseButton() => StopForPause();

    public void HandleMoveAction(InputContext context)
    {
        if (context.Phase == InputPhase.Performed) movementInput = context.Value;
        else if (context.Phase == InputPhase.Canceled) movementInput = Vector2.Zero;

        bool isReversal = context.IsPerformed && context.Value == default && context.Device?.IsDown(context.Control) == true;
        turningTo = isReversal ? -context.Before : default;
    }

    public void HandleDashAction(InputContext context)
    {
        if (context.IsPerformed) World.Post(PerformDashAction);    // After all keys of this frame, so that a direction pressed with it counts.
    }

    public void HandleUseSkillAction(InputContext context)
    {
        if (context.IsPerformed) PerformSkillAction();
    }

    public void PerformSkillAction() => GodTrailsManager.PlayGodSkill();

    bool StopForPause()
    {
        if (GameCore.GameplaySceneManager is { GameplayStage: not GameplayStage.START_GAME }) return false;
        moveDirection = Vector3.Zero;
        movementInput = Vector2.Zero;
        return true;
    }

    // ---- walking ----

    /// <summary>Converts the movement input to a direction on the ground, as seen by the camera. Its length is that of the input.</summary>
    public Vector3 CalculateMovementDirection()
    {
        // Only the camera's yaw counts: its tilt must not shorten the way up and down the screen.
        var view = Maths.Turn(Maths.Yaw(cameraTransform.Alive()?.Forward ?? Vector3.UnitZ));
        var direction = Vector3.Transform(new Vector3(movementInput.X, 0, movementInput.Y), view);
        return isInverseDirection ? -direction : direction;
    }

    public float CalculateMovementSpeed()
    {
        float movementSpeed = MathF.Max(-90, playerCharacter?.GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) ?? 0);
        float speed = baseSpeed * (1 + movementSpeed / 100);
        foreach (var modify in ModifierMovementSpeed) speed = modify(speed);
        return speed;
    }

    void Move()
    {
        // Poll the input, so that a release cannot be missed and movement starts in the same frame as the key press.
        var push = joystick?.Direction ?? Vector2.Zero;
        if (input != null) movementInput = push != Vector2.Zero && input.TakesMovement ? push : input.MoveInput;
        float speed = CalculateMovementSpeed();
        moveDirection = Maths.Normalize(CalculateMovementDirection()) * speed;

        verticalVelocity += GRAVITY * Time.Delta;
        if (controller is { IsGrounded: true } && verticalVelocity < 0) verticalVelocity = 0;
        moveDirection.Y = verticalVelocity;

        blendAnimation = Maths.MoveTowards(blendAnimation, IsMoving ? 0.5f : 0, Time.Delta * speed * 0.5f);
        currentDirection = Vector3.Lerp(currentDirection, moveDirection, Math.Clamp(smoothSpeed * Time.Delta, 0, 1));
        controller?.Move(currentDirection * Time.Delta);
        if (Maths.LookAlong(Maths.Flat(moveDirection)) is { } ahead)
        {
            Object.Rotation = Quaternion.Slerp(Object.Rotation, ahead, Math.Clamp(Time.Delta * ROTATE_SPEED, 0, 1));
        }
    }

    bool IsInLava(Vector3 at)
    {
        foreach (var trap in lava) if (trap.IsLive && trap.Distance(at) < 0) return true;    // PERF: asked several times a frame
        return false;
    }

    void NotifyStandingStill()
    {
        bool isStandingStill = IsPlayerStandingStill();
        if (isStandingStill == wasStandingStill) return;
        wasStandingStill = isStandingStill;
        if (isStandingStill) ActionManager.OnPlayerStandStill?.Invoke(this);
        else ActionManager.OnPlayerStartMoving?.Invoke(this);
    }

    // ---- dashing ----

    /// <summary>Dashes ahead when there is a charge and ground to land on.</summary>
    public void PerformDashAction()
    {
        if (!isInit || isStopMovement || isDashing || dashCharge <= 0 || playerCharacter is not { isDie: false } player) return;
        // The player dashes where the keys point now, even if he has not turned there yet.
        if (movementInput == default) movementInput = turningTo;
        if (Maths.LookAlong(CalculateMovementDirection()) is { } ahead) Object.Rotation = ahead;

        float seconds = MathF.Max(0.05f, player.GetFinalStatClampedValue(CharacterStatType.DASH_DURATION));
        float range = player.GetFinalStatClampedValue(CharacterStatType.DASH_RANGE);
        if (FindLanding(range) is not { } landing) return;

        isDashing = true;
        dashTargetPosition = landing;
        dashTimer = seconds;
        dashSpeed = range / seconds;
        invulTime = seconds + (GameCore.DifficultyLevel == DifficultyLevel.Normal ? 0.2f : 0.1f);
        dashCharge--;
        GameCore.PlayerData.ResultGameData.PlayerDashCount++;
        PlayerHud.ShowDashCharges(dashCharge);
        player.ActivateInvulnerabilityForSecond(new(invulTime, isShowPopupText: true, isBossIgnore: false));
        ActionManager.OnPlayerDashPerform?.Invoke(this);
        if (controller != null) controller.Enabled = false;    // Without its collider, nothing can hit the dashing player.
    }

    /// <summary>Returns the dash cooldown: a fixed second plus up to 4 seconds, which the DASH_COOLDOWN stat reduces.</summary>
    public float CalculateDashCooldown() =>
        4 / (1 + MathF.Max(0, playerCharacter?.GetFinalStatClampedValue(CharacterStatType.DASH_COOLDOWN) ?? 0) / 15) + 1;

    /// <summary>Returns where a dash lands: at full range, else at the farthest walkable point before it, else where the path is blocked. Null
    /// prevents the dash.</summary>
    Vector3? FindLanding(float range)
    {
        var navigation = World.Navigation;
        int walkable = navigation.Area("Walkable");
        var from = Object.Position;
        var ahead = Object.Forward;
        var target = from + ahead * range;
        if (navigation.Nearest(target, 1, out var found, walkable)) return found;
        for (int i = 0, steps = Maths.WholePart(range); i <= steps; i++)
        {
            if (navigation.Nearest(target - ahead * i, 2, out found, walkable)) return found;
        }

        return navigation.Reaches(from, target, out var stop, walkable) ? null : stop;
    }

    void Dash()
    {
        Object.Position = Maths.MoveTowards(Object.Position, dashTargetPosition, dashSpeed * Time.Delta);
        blendAnimation = Math.Clamp(blendAnimation + Time.Delta * CalculateMovementSpeed(), 0.5f, 1);
        dashTimer -= Time.Delta;
        if (dashTimer > 0) return;
        EndDash();
        ActionManager.OnPlayerDashComplete?.Invoke(this);
    }

    /// <summary>Ends the dash. It is also called when the player is deactivated during one.</summary>
    void EndDash()
    {
        isDashing = false;
        if (controller != null) controller.Enabled = true;
        playerCharacter?.dashTriggerDamage.Stop();
    }

    void RechargeDash()
    {
        if (dashCharge >= dashMaxCharge)
        {
            PlayerHud.ShowDashCooldown(0);
            return;
        }

        currentDashCoolDownTimer -= Time.Delta;
        if (currentDashCoolDownTimer <= 0)
        {
            currentDashCoolDownTimer = CalculateDashCooldown();
            PlayerHud.ShowDashCharges(++dashCharge);
        }

        PlayerHud.ShowDashCooldown(currentDashCoolDownTimer);
    }

    float CalculateDashMaxCharge() => playerCharacter?.GetFinalStatClampedValue(CharacterStatType.DASH_CHARGE) ?? 0;

    void OnPlayerSetStat(CharacterStatType type, float value)
    {
        if (type != CharacterStatType.DASH_CHARGE) return;
        dashMaxCharge = CalculateDashMaxCharge();
        PlayerHud.ShowMaxDashCharges(dashMaxCharge);
    }

    /// <summary>Plays the death animation.</summary>
    public void PlayDeadAnim()
    {
        if (animator?.HasState(animationDead) == true) animator.Play(animationDead, fade: 0.08f);
        else Log.Warning("Dead animation does not exist in the animator.");
    }

    public void PlayCheerAnim() => animator?.Play(animationCheer, fade: 0.3f);
}
