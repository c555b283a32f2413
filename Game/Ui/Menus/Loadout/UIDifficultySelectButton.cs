using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The banner of one difficulty. It shows the description while it is selected, and chains while it is locked.</summary>
public sealed class UIDifficultySelectButton : Element
{
    const float Width = 400, Height = 700;

    readonly DifficultyLevel difficultyLevel;
    readonly Element information, lockOverlay;
    readonly Picture chains = new("chains", 330);
    readonly Text tapToContinue = Label("menu.tapToContinue", Style.Strong with { Color = Style.Flame });
    readonly Text lockConditionText = Value(Style.Strong).Wrapped(330).Aligned(TextAlign.Centre);
    readonly Element unlockEffectObject;
    readonly UiParticles sparks = new("glow", 40)
    {
        Color = Style.Flame,
        EndColor = Style.Danger.Fade(0),
        Seconds = 1.1f,
        Speed = 900,
        Gravity = 500,
        ParticleSize = new(40, 40),
    };
    readonly Picture flash = new("glow") { Color = Style.Flame, Alpha = 0 };
    readonly FeedbackPlayer unlockFeedbackPlayer;
    readonly FramedButton button = new(Art.Card) { Holdable = true };
    bool isLock;

    public UIDifficultySelectButton(DifficultyLevel level)
    {
        difficultyLevel = level;
        this.Size(Width, Height);
        string id = DifficultyConfig.GenerateId(level).ToLowerInvariant();
        information = List(16, Label($"difficulty.{id}_desc", Style.Large).Wrapped().Aligned(TextAlign.Centre).Grow(), tapToContinue.Aligned(TextAlign.Centre));
        lockOverlay = Layered(new Picture(Art.White) { Color = Style.Ink.Fade(0.62f) }.Stretch(14, 14, 14, 14),
            chains.Pin(Top, 0, 50), lockConditionText.Pin(Bottom, 0, 100)).Stretch();
        unlockEffectObject = Layered(flash.Size(900, 900).Pin(Centre), sparks.Pin(Centre)).Stretch();
        unlockFeedbackPlayer = Object.Add(new FeedbackPlayer(
            new MoveStep(share => chains.Turn = 6 * MathF.Sin(share * 40) * share, Ease.Linear) { Seconds = 0.5f },
            new MoveStep(BurstChains) { Start = 0.5f, Seconds = 0.35f },
            new MoveStep(share => flash.Alpha = share is > 0 and < 1 ? 1 - share : 0) { Start = 0.5f, Seconds = 0.7f },
            new MoveStep(share => this.Scale = new(1 + 0.08f * MathF.Sin(share * MathF.PI)), Ease.Linear) { Start = 0.5f, Seconds = 0.4f })
        { Unscaled = true });

        button.Add(new Picture($"difficulty_{level}") { PreserveAspect = true }.Size(280, 300).Pin(Top, 0, 56),
            Label($"difficulty.{id}", Style.Title).Aligned(TextAlign.Centre).Size(340, 70).Pin(Top, 0, 380), information.Stretch(32, 456, 32, 40));
        Add(button.Stretch(), lockOverlay, unlockEffectObject.Hidden());
        lockOverlay.BlocksPointer = unlockEffectObject.BlocksPointer = false;
        information.Visible = false;
        button.Object.Add(new PointerSelects(button));
        Object.Add(new UIDifficultySelectButtonSoundEventListener());
    }

    /// <summary>Raised when the banner is selected and its difficulty is unlocked.</summary>
    public event Action<DifficultyLevel>? OnDifficultySelect;
    public event Action<DifficultyLevel>? OnSubmitted;

    public DifficultyLevel DifficultyLevel => difficultyLevel;
    public Selectable Button => button;

    public bool IsLock
    {
        get => isLock;
        set
        {
            isLock = lockOverlay.Visible = value;
            lockOverlay.Alpha = 1;
            chains.Scale = Vector2.One;
            chains.Turn = 0;
        }
    }

    public void SetInteractable(bool on) => button.Interactable = on;
    public void SetUnlockConditionText(string text) => lockConditionText.Value = text;
    public void HideInformation() => information.Visible = false;

    /// <summary>Plays the unlock animation, in which the chains burst.</summary>
    public IEnumerator<Wait> PlayUnlockEffect()
    {
        lockOverlay.Visible = unlockEffectObject.Visible = true;
        unlockFeedbackPlayer.Play();
        yield return Wait.RealSeconds(0.5f);
        sparks.Play();
        yield return Wait.Until(() => !unlockFeedbackPlayer.IsPlaying);
        lockOverlay.Visible = isLock;
    }

    protected override void OnEnable()
    {
        unlockEffectObject.Visible = false;
        button.OnClick += Submit;
        button.OnLongPress += Select;
        button.OnButtonStateChange += OnStateChange;
    }

    protected override void OnDisable()
    {
        button.OnClick -= Submit;
        button.OnLongPress -= Select;
        button.OnButtonStateChange -= OnStateChange;
    }

    void BurstChains(float share)
    {
        chains.Scale = new(1 + share);
        lockOverlay.Alpha = 1 - share;
    }

    void Select() => Canvas?.Events.Select(button);

    void OnStateChange(MultiTargetButton.ButtonState before, MultiTargetButton.ButtonState now)
    {
        button.Sprite = now is MultiTargetButton.ButtonState.Selected or MultiTargetButton.ButtonState.Pressed ? Art.CardHot : Art.Card;
        if (now == MultiTargetButton.ButtonState.Selected && before != MultiTargetButton.ButtonState.Pressed)
        {
            information.Visible = !isLock;
            if (!isLock) OnDifficultySelect?.Invoke(difficultyLevel);
        }
        else if (now is MultiTargetButton.ButtonState.Normal or MultiTargetButton.ButtonState.Disabled)
        {
            HideInformation();
        }
    }

    void Submit()
    {
        if (isLock) return;
        GameAnalytics.Current.SendProgressionEvent(ProgressionStatus.Start, difficultyLevel.ToString());
        OnSubmitted?.Invoke(difficultyLevel);
    }

    /// <summary>Selects the banner on hover, so that mouse players can read the description. A click would start the run.</summary>
    sealed class PointerSelects(Selectable target) : Component, IPointerEnter
    {
        public void OnPointerEnter(UiEvent e)
        {
            if (target.IsInteractable()) target.Canvas?.Events.Select(target);
        }
    }
}
