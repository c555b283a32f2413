using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Moves, rotates, scales, shakes and tints one element for each button state. It also runs while the game is paused.</summary>
public sealed class UITweening(Element? _rectTransform, Graphic? _graphic = null) : Component
{
    Sequence? _currentSequence;
    Tween? restart;

    public TweenBehaviourBlock TweenBehaviourBlock { get; set; } = TweenBehaviourBlock.DefaultBlock;

    /// <summary>Plays the animation of a state, optionally together with a second animation.</summary>
    public void Play(MultiTargetButton.ButtonState state, UITweenBehaviourSO? joinBehaviour = null)
    {
        ResetSequence();    // every animation starts from the resting values
        if (TweenBehaviourBlock.Of(state) is not { } recipe) return;
        var sequence = Build(recipe);
        if (joinBehaviour != null) sequence.Join(Build(joinBehaviour));
        _currentSequence = sequence;
        if ((recipe.WantsRestart ? recipe : joinBehaviour is { WantsRestart: true } ? joinBehaviour : null) is { } again)
        {
            sequence.Then(() => PlayAgain(sequence, again.LoopInterval));
        }
        sequence.Play();
    }

    /// <summary>Rewinds the element to its resting values and discards the animation.</summary>
    public void ResetSequence()
    {
        restart?.Stop();
        restart = null;
        _currentSequence?.Rewind();
        _currentSequence = null;
    }

    /// <summary>Rewinds the element to its resting values but keeps the animation.</summary>
    public void ResetToDefault() => _currentSequence?.Rewind();

    /// <summary>Plays the sequence backwards and restarts it after the interval. Resetting the sequence cancels the restart.</summary>
    void PlayAgain(Sequence sequence, float interval)
    {
        if (restart is { IsRunning: true }) return;    // the backwards play has just finished
        sequence.PlayBackwards();
        restart = World.Tweens.Start(this, interval, static _ => { }).Unscaled().WhileInactive().Then(sequence.Restart);
    }

    Sequence Build(UITweenBehaviourSO recipe)
    {
        var sequence = World.Tweens.Sequence(this);
        if (_rectTransform is { } rect) AddMovement(sequence, recipe, rect);
        if (_graphic is { } graphic && recipe.IsDoColor)
        {
            Vector4 from = graphic.Color, to = recipe.DoColorArg.ToColor ?? Color.White;
            sequence.Join(graphic.Animate(recipe.DoColorArg.Duration, t => graphic.Color = Vector4.Lerp(from, to, t)));
        }

        if (recipe.IsLoop) Loop(sequence, recipe.LoopCount, recipe.LoopType);
        if (recipe.IsSetEase) sequence.Ease(recipe.EaseType);
        sequence.Unscaled().WhileInactive();
        return sequence;
    }

    static void AddMovement(Sequence sequence, UITweenBehaviourSO recipe, Element rect)
    {
        if (recipe.IsDoAnchorPos)
        {
            var arg = recipe.DoAnchorPosArg;
            var from = rect.AnchoredPosition;
            var move = rect.Animate(arg.Duration, t =>
            {
                var at = from + arg.PositionOffset * t;
                rect.AnchoredPosition = arg.Snapping ? Vector2.Round(at) : at;
            });
            if (arg.LoopCount != 0) Loop(move, arg.LoopCount, arg.LoopType).Ease(arg.LoopEase);
            sequence.Join(move);
        }

        if (recipe.IsDoRotate)
        {
            float from = rect.Turn, way = MathF.IEEERemainder(recipe.DoRotateArg.AngleOffset, 360);
            sequence.Join(rect.Animate(recipe.DoRotateArg.Duration, t => rect.Turn = from + way * t));
        }

        if (recipe.IsDoScale)
        {
            var from = rect.Scale;
            float times = recipe.DoScaleArg.ScaleMultiplier;
            sequence.Join(rect.Animate(recipe.DoScaleArg.Duration, t => rect.Scale = from * float.Lerp(1, times, t)));
        }

        if (recipe.IsDoShake)
        {
            var arg = recipe.DoShakeArg;
            sequence.Join(rect.Shake(new(arg.Duration, arg.Strength, arg.Vibrato, arg.Randomness, Snapping: false, arg.FadeOut, arg.ShakeMode)));
        }
    }

    static Tween Loop(Tween tween, int count, LoopType type) =>
        type == LoopType.Incremental ? tween.LoopOnwards(count) : tween.Loop(count, backAndForth: type == LoopType.BackAndForth);
}

/// <summary>A feedback player that belongs to one state of a button.</summary>
public sealed class UIFeedback(MultiTargetButton.ButtonState _state, FeedbackPlayer _feedback) : Component
{
    public MultiTargetButton.ButtonState State => _state;

    public void Play(bool forward) => _feedback.Play(forward);
    public void ResetToStart() => _feedback.ResetToInitialValues();
}
