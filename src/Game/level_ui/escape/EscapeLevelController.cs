using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Controls an escape level: counts the time and the collected hearts, and makes the hero jump.</summary>
internal sealed class EscapeLevelController(LevelManager manager, EscapeLevelView view, EscapeLevelTimeLimits times) : Component, IUpdate
{
    /// <summary>The time between collecting the last heart for a step and the hero's jump onto that step.</summary>
    private const float SecondsBeforeHeroJump = 1.3f;

    private float timeRemaining;
    private int climbedStepCount;
    private bool isLost;

    /// <summary>Raised when the player has collected the last heart for the escape. From then on, the escape can't be lost.</summary>
    public Signal RewardEarned { get; } = new();

    /// <summary>Raised with true when the hero has reached the door, and with false when the player has lost.</summary>
    public Signal<bool> EscapeEnded { get; } = new();

    public int CollectedHeartCount { get; private set; }

    public bool IsOutcomeDecided => isLost || CollectedHeartCount == EscapeLevelRules.HeartsToEscape;

    /// <summary>
    /// Counts a heart that the player has collected. If the hero already has enough hearts for the next jump, the heart counts towards the jump after it.
    /// </summary>
    public void AddCollectedHeart()
    {
        if (IsOutcomeDecided) return;
        view.ShowHeartCount(++CollectedHeartCount);
        if (IsOutcomeDecided) RewardEarned.Raise();
    }

    public void Update()
    {
        if (IsOutcomeDecided || !manager.AllowedPlayerActions.IsLevelTimerRunning) return;
        var seconds = World.Current.Clock.DeltaTime;
        timeRemaining -= seconds;
        view.ShowRemainingTime(timeRemaining, times.TotalSeconds);
        view.RisingLiquid.AdvanceRise(
            seconds, EscapeLevelView.GetLiquidYThatScaresHero(climbedStepCount), EscapeLevelView.GetLiquidYThatCatchesHero(climbedStepCount));
        if (timeRemaining <= 0) bakht_marhale();
    }

    protected override void OnCreated()
    {
        StartTimer(times.TotalSeconds);
        view.RisingLiquid.onReachedMax.Add(bakht_marhale);
        view.RisingLiquid.onFear.Add(play_tars_animation);
        view.RisingLiquid.onLose.Add(bakht_marhale);
        view.RisingLiquid.StartMiniGameByStageTime(times.TotalSeconds, times.LiquidDelaySeconds);
    }

    protected override void OnStart() => RunCoroutine(AnimateHeroClimb());

    private void StartTimer(float startTime)
    {
        timeRemaining = startTime;
        view.ShowRemainingTime(timeRemaining, times.TotalSeconds);
    }

    private void play_tars_animation()
    {
        if (!view.Hero.IsJumping) view.Hero.PlayFrightAnimation();
    }

    private void bakht_marhale()
    {
        if (IsOutcomeDecided) return;
        isLost = true;
        StopCoroutines();
        view.RisingLiquid.StopMiniGame();
        view.Hero.ShowPose("lose");
        EscapeEnded.Raise(false);
    }

    private IEnumerator AnimateHeroClimb()
    {
        for (var step = 1; step <= EscapeLevelRules.StairStepCount; step++)
        {
            while (CollectedHeartCount < step * EscapeLevelRules.HeartsPerStep) yield return null;
            view.ShowPlatform(step);
            yield return Wait.Seconds(SecondsBeforeHeroJump);
            climbedStepCount = step;
            Audio.Play("jump_zur");
            yield return view.MoveHeroToStep(step);
            view.RisingLiquid.ResetFearForNewStep();
        }
        Audio.Play("jump_zur");
        yield return view.MoveHeroToDoor();
        view.Hero.ShowPose("win");
        yield return Wait.Seconds(0.4f);
        EscapeEnded.Raise(true);
    }
}
