/*
 * Runs one escape from its first frame to its outcome. Update drains the clock and raises the
 * syrup, while the ClimbSteps coroutine waits for the hearts that AddHeart counts and turns them
 * into jumps. A run ends in bakht_marhale, which raises EscapeEnded with false, or at the end of
 * the coroutine, which raises it with true. IsOutcomeDecided keeps the two apart: a loss blocks
 * further hearts, and the last heart blocks a loss.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>One flight: the clock, the hearts and the jumps. It sits on its view and ends with it.</summary>
internal sealed class EscapeLevelRun(LevelManager manager, EscapeLevelView view, EscapeLevelTimes times) : Component, IUpdate
{
    /// <summary>From a full bar to its jump.</summary>
    private const float SecondsBeforeJump = 1.3f;

    private float timeRemaining;
    private int climbedStepCount;
    private bool isLost;

    /// <summary>The last heart is in: nothing can take the escape away any more.</summary>
    public Signal RewardEarned { get; } = new();

    /// <summary>The hero is through the door (true), or caught.</summary>
    public Signal<bool> EscapeEnded { get; } = new();

    public int CollectedHearts { get; private set; }

    public bool IsOutcomeDecided => isLost || CollectedHearts == EscapeLevelRules.HeartsToEscape;

    /// <summary>What a bar can't take goes into the next.</summary>
    public void AddHeart()
    {
        // Without this check, hearts after the fiftieth would push the count past the exact match
        // in IsOutcomeDecided and reopen the outcome.
        if (IsOutcomeDecided) return;
        view.ShowHeartCount(++CollectedHearts);
        if (IsOutcomeDecided) RewardEarned.Raise();
    }

    public void Update()
    {
        if (IsOutcomeDecided || !manager.PlayState.IsClockRunning) return;
        var seconds = World.Current.Clock.DeltaTime;
        timeRemaining -= seconds;
        view.ShowRemainingTime(timeRemaining, times.TotalSeconds);
        view.RisingLiquid.AdvanceRise(seconds, EscapeLevelView.GetFrightHeight(climbedStepCount), EscapeLevelView.GetCatchHeight(climbedStepCount));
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

    protected override void OnStart() => RunCoroutine(ClimbSteps());

    private void StartTimer(float startTime)
    {
        timeRemaining = startTime;
        view.ShowRemainingTime(timeRemaining, times.TotalSeconds);
    }

    private void play_tars_animation()
    {
        // A fright cancels the hero's current animation, so during a jump it would leave him
        // hanging in the air.
        if (!view.Hero.IsJumping) view.Hero.PlayFrightAnimation();
    }

    private void bakht_marhale()
    {
        if (IsOutcomeDecided) return;
        isLost = true;
        // Ends the climb, whose next jump would otherwise replace the "lose" pose.
        StopCoroutines();
        view.RisingLiquid.StopMiniGame();
        view.Hero.ShowPose("lose");
        EscapeEnded.Raise(false);
    }

    private IEnumerator ClimbSteps()
    {
        // Hearts carry over between steps. With 23 hearts, steps 1 and 2 pass without waiting for
        // more, and step 3 waits for 30.
        for (var step = 1; step <= EscapeLevelRules.StepCount; step++)
        {
            while (CollectedHearts < step * EscapeLevelRules.HeartsPerStep) yield return null;
            view.ShowPlatform(step);
            yield return Wait.Seconds(SecondsBeforeJump);
            // Set before the jump, so that the syrup is already measured against the new step
            // while the hero is in the air.
            climbedStepCount = step;
            Audio.Play("jump_zur");
            yield return view.JumpToStep(step);
            view.RisingLiquid.ResetFearForNewStep();
        }
        Audio.Play("jump_zur");
        yield return view.JumpToDoor();
        view.Hero.ShowPose("win");
        yield return Wait.Seconds(0.4f);
        EscapeEnded.Raise(true);
    }
}
