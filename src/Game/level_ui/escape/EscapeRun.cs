using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>One flight: the clock, the hearts and the jumps. It sits on its view and ends with it.</summary>
internal sealed class EscapeRun(LevelManager manager, EscapeView view, EscapeTimes times) : Component, IUpdate
{
    /// <summary>From a full bar to its jump.</summary>
    private const float RunUp = 1.3f;

    private float timeRemaining;
    private int stepsClimbed;
    private bool isLost;

    /// <summary>The last heart is in: nothing can take the escape away any more.</summary>
    public Signal Earned { get; } = new();

    /// <summary>The hero is through the door (true), or caught.</summary>
    public Signal<bool> Ended { get; } = new();

    public int Hearts { get; private set; }

    public bool IsDecided => isLost || Hearts == EscapeRules.Hearts;

    /// <summary>What a bar can't take goes into the next.</summary>
    public void AddHeart()
    {
        if (IsDecided) return;
        view.ShowHearts(++Hearts);
        if (IsDecided) Earned.Raise();
    }

    public void Update()
    {
        if (IsDecided || !manager.Now.ClockRuns) return;
        var seconds = World.Current.Clock.DeltaTime;
        timeRemaining -= seconds;
        view.ShowTime(timeRemaining, times.Seconds);
        view.Liquid.Rise(seconds, EscapeView.FearPoint(stepsClimbed), EscapeView.HitPoint(stepsClimbed));
        if (timeRemaining <= 0) bakht_marhale();
    }

    protected override void OnCreated()
    {
        StartTimer(times.Seconds);
        view.Liquid.onReachedMax.Add(bakht_marhale);
        view.Liquid.onFear.Add(play_tars_animation);
        view.Liquid.onLose.Add(bakht_marhale);
        view.Liquid.StartMiniGameByStageTime(times.Seconds, times.LiquidDelay);
    }

    protected override void OnStart() => Run(Climb());

    private void StartTimer(float startTime)
    {
        timeRemaining = startTime;
        view.ShowTime(timeRemaining, times.Seconds);
    }

    private void play_tars_animation()
    {
        if (!view.Hero.IsJumping) view.Hero.TakeFright();
    }

    private void bakht_marhale()
    {
        if (IsDecided) return;
        isLost = true;
        StopAll();
        view.Liquid.StopMiniGame();
        view.Hero.Show("lose");
        Ended.Raise(false);
    }

    private IEnumerator Climb()
    {
        for (var step = 1; step <= EscapeRules.Steps; step++)
        {
            while (Hearts < step * EscapeRules.HeartsForStep) yield return null;
            view.Raise(step);
            yield return Wait.Seconds(RunUp);
            stepsClimbed = step;
            Audio.Play("jump_zur");
            yield return view.JumpTo(step);
            view.Liquid.ResetFearForNewStep();
        }
        Audio.Play("jump_zur");
        yield return view.JumpToDoor();
        view.Hero.Show("win");
        yield return Wait.Seconds(0.4f);
        Ended.Raise(true);
    }
}
