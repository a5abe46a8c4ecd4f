namespace Tarnvik.LevelUi;

/// <summary>
/// Plays the mascot's animations on the image to which this component is added. While idle, the mascot blinks and looks around at random times.
/// </summary>
public sealed class MascotFlipbook(MascotFlipbook.Sequence[] sequences) : Component, IUpdate
{
    /// <summary>The index of the frame in the animation "stress_loop" in which the mascot looks down.</summary>
    public const int LookDownFrameIndex = 10;

    /// <summary>
    /// After a payment, the mascot cheers for <c>PaidCheerSeconds</c> plus <c>PaidSmileSeconds</c>. The added time makes the mascot's smile last longer.
    /// </summary>
    private const float PaidCheerSeconds = 0.55f, PaidSmileSeconds = 0.2f;
    private const int CheerFrameCount = 37, FirstSmileFrame = 15, LastSmileFrame = 27;

    private static readonly (float Least, float Most) blinkInterval = (4.5f, 11), glanceInterval = (5, 12);

    private readonly RandomStream visualRandom = new(World.Current.EffectsRandom.NextULong());
    private Sequence? active;
    private bool holdingFinal;
    private float elapsed, playback = 1, paidSmileExtraPerFrame88;
    private double clock, nextBlink, nextGlance;

    public sealed record Sequence(string name, Sprite[] frames, float[] durations, bool loop);

    /// <summary>The mascot's mood: "idle", "stress", "look_down", "defeat", "victory" or "victory_hold".</summary>
    public string State { get; private set; } = "idle";

    /// <summary>The part of the animation that is playing: "rest", "blink", "glance", "cheer", "enter", "loop", "once", "static" or "finished".</summary>
    public string Phase { get; private set; } = "rest";

    public bool Paused { get; set; }
    public Signal onVictoryFinished { get; } = new();

    public bool IsCheering => Phase == "cheer";

    private bool IsResting => State == "idle" && Phase == "rest";

    /// <summary>Starts the animation for a mood, such as "stress". Unknown moods are ignored.</summary>
    public void Play(string command)
    {
        switch (command)
        {
            case "idle": SetIdle(); break;
            case "stress": SetStress(); break;
            case "look_down": SetLookDown(); break;
            case "defeat": Lose(); break;
            case "victory" or "victory_once": PlayVictoryOnce(); break;
            case "victory_hold" or "victory_image": SetVictoryImage(); break;
            case "encourage": Cheer(); break;
            case "paid_encourage": PlayPaymentCheer(); break;
        }
    }

    public void SetIdle() => Change("idle");
    public void SetStress() => Change("stress");
    public void SetLookDown() => Change("look_down");
    public void PlayVictoryOnce() => Change("victory");
    public void SetVictoryImage() => Change("victory_hold");
    public void Lose() => Change("defeat");

    public void Cheer()
    {
        if (State == "idle" && Phase != "cheer") Begin("encourage", "cheer");
    }

    /// <summary>Plays an animation once, then returns to the idle mood. Returns false if there is no animation with this name.</summary>
    public bool PlaySequenceOnce(string name)
    {
        if (!Array.Exists(sequences, sequence => sequence.name == name)) return false;
        SetIdle();
        return Begin(name, name == "idle_rest" ? "rest" : "cheer");
    }

    protected override void OnStart()
    {
        if (active == null) SetIdle();
    }

    public void Update()
    {
        if (Paused) return;
        var seconds = World.Current.Clock.RealDeltaTime;
        clock += seconds;
        if (active == null || holdingFinal) return;

        elapsed += seconds * playback;
        var totalSeconds = GetSequenceSeconds();
        if (elapsed >= totalSeconds && !TryRepeatSequence(totalSeconds)) return;

        var frameIndex = 0;
        for (var left = elapsed; frameIndex < active.frames.Length - 1 && left >= Hold(frameIndex); frameIndex++) left -= Hold(frameIndex);
        ShowFrame(frameIndex);
    }

    /// <summary>Called at the end of an animation. Returns true if the same animation starts again, or false if another one or a still image follows.</summary>
    private bool TryRepeatSequence(float totalSeconds)
    {
        if (IsResting && clock >= nextBlink && Begin("idle_blink", "blink")) return false;
        if (IsResting && clock >= nextGlance && Begin("idle_glance", "glance")) return false;
        if (!active!.loop || IsCheering)
        {
            OnSequenceEnded();
            return false;
        }
        elapsed %= totalSeconds;
        if (IsResting) playback = PickBreathSpeed();
        return true;
    }

    private void OnSequenceEnded()
    {
        if (State == "victory")
        {
            Phase = "finished";
            FreezeAtFrame(active!.frames.Length - 1);
            onVictoryFinished.Raise();
        }
        else if (State != "idle") Begin($"{State}_loop", "loop");
        else
        {
            if (Phase == "blink") nextBlink = PickTimeWithin(blinkInterval);
            if (Phase == "glance") nextGlance = PickTimeWithin(glanceInterval);
            Begin("idle_rest", "rest");
        }
    }

    private void Change(string state)
    {
        if (State == state && active != null) return;
        State = state;
        switch (state)
        {
            case "idle":
                nextBlink = PickTimeWithin(blinkInterval);
                nextGlance = PickTimeWithin(glanceInterval);
                Begin("idle_rest", "rest");
                break;
            case "look_down":
                if (Begin("stress_loop", "static")) FreezeAtFrame(Math.Min(active!.frames.Length - 1, LookDownFrameIndex));
                break;
            case "victory_hold":
                if (Begin("victory_hold", "static")) FreezeAtFrame(visualRandom.NextInRange(0, active!.frames.Length));
                break;
            case "defeat": Begin("defeat_loop", "loop"); break;
            case "victory": Begin("victory_once", "once"); break;
            default: Begin($"{state}_enter", "enter"); break;
        }
    }

    private void PlayPaymentCheer()
    {
        SetIdle();
        if (!Begin("encourage", "cheer")) return;
        playback = GetSequenceSeconds() / PaidCheerSeconds;
        if (active!.frames.Length == CheerFrameCount) paidSmileExtraPerFrame88 = playback * PaidSmileSeconds / (LastSmileFrame - FirstSmileFrame + 1);
    }

    private bool Begin(string name, string phase)
    {
        foreach (var sequence in sequences)
        {
            if (sequence.name != name) continue;
            active = sequence;
            Phase = phase;
            holdingFinal = false;
            elapsed = paidSmileExtraPerFrame88 = 0;
            playback = name == "idle_rest" ? PickBreathSpeed() : 1;
            ShowFrame(0);
            return true;
        }
        Log.Warning($"Missing mascot sequence: {name}");
        return false;
    }

    private float PickBreathSpeed() => visualRandom.NextInRange(0.9f, 1.1f);

    private double PickTimeWithin((float Least, float Most) interval) => clock + visualRandom.NextInRange(interval.Least, interval.Most);

    private float Hold(int frameIndex) =>
        active!.durations[frameIndex] + (frameIndex is >= FirstSmileFrame and <= LastSmileFrame ? paidSmileExtraPerFrame88 : 0);

    private float GetSequenceSeconds()
    {
        var totalSeconds = 0f;
        for (var frameIndex = 0; frameIndex < active!.frames.Length; frameIndex++) totalSeconds += Hold(frameIndex);
        return totalSeconds;
    }

    private void FreezeAtFrame(int frameIndex)
    {
        holdingFinal = true;
        ShowFrame(frameIndex);
    }

    private void ShowFrame(int frameIndex) => ((Image)Object).Sprite = active!.frames[frameIndex];
}
