using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>One flight: the clock, the hearts and the jumps. It sits on its view and ends with it.</summary>
internal sealed class EscapeRun(LevelManager manager, EscapeView view, EscapeTimes times) : Component, IUpdate
{
    /// <summary>From a full bar to its jump.</summary>
    private const float JumpDelaySeconds = 1.3f;

    private float timeRemaining;
    private int stepsClimbed;
    private bool isLost;

    /// <summary>The last heart is in: nothing can take the escape away any more.</summary>
    public Signal RewardEarned { get; } = new();

    /// <summary>The hero is through the door (true), or caught.</summary>
    public Signal<bool> Ended { get; } = new();

    public int CollectedHearts { get; private set; }

    public bool IsDecided => isLost || CollectedHearts == EscapeRules.HeartsToEscape;

    /// <summary>What a bar can't take goes into the next.</summary>
    public void AddHeart()
    {
        if (IsDecided) return;
        view.ShowHearts(++CollectedHearts);
        if (IsDecided) RewardEarned.Raise();
    }

    public void Update()
    {
        if (IsDecided || !manager.PlayState.IsClockRunning) return;
        var seconds = World.Current.Clock.DeltaTime;
        timeRemaining -= seconds;
        view.ShowTime(timeRemaining, times.TotalSeconds);
        view.Liquid.Rise(seconds, EscapeView.FearY(stepsClimbed), EscapeView.CatchY(stepsClimbed));
        if (timeRemaining <= 0) bakht_marhale();
    }

    protected override void OnCreated()
    {
        StartTimer(times.TotalSeconds);
        view.Liquid.onReachedMax.Add(bakht_marhale);
        view.Liquid.onFear.Add(play_tars_animation);
        view.Liquid.onLose.Add(bakht_marhale);
        view.Liquid.StartMiniGameByStageTime(times.TotalSeconds, times.LiquidDelaySeconds);
    }

    protected override void OnStart() => RunCoroutine(ClimbSteps());

    private void StartTimer(float startTime)
    {
        timeRemaining = startTime;
        view.ShowTime(timeRemaining, times.TotalSeconds);
    }

    private void play_tars_animation()
    {
        if (!view.Hero.IsJumping) view.Hero.PlayFright();
    }

    private void bakht_marhale()
    {
        if (IsDecided) return;
        isLost = true;
        StopCoroutines();
        view.Liquid.StopMiniGame();
        view.Hero.ShowPose("lose");
        Ended.Raise(false);
    }

    private IEnumerator ClimbSteps()
    {
        for (var step = 1; step <= EscapeRules.StepCount; step++)
        {
            while (CollectedHearts < step * EscapeRules.HeartsPerStep) yield return null;
            view.ShowPlatform(step);
            yield return Wait.Seconds(JumpDelaySeconds);
            stepsClimbed = step;
            Audio.Play("jump_zur");
            yield return view.JumpTo(step);
            view.Liquid.ResetFearForNewStep();
        }
        Audio.Play("jump_zur");
        yield return view.JumpToDoor();
        view.Hero.ShowPose("win");
        yield return Wait.Seconds(0.4f);
        Ended.Raise(true);
    }
}
