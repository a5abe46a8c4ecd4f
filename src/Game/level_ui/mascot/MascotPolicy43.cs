namespace Tarnvik.LevelUi;

public enum MascotOutcome43
{
    None,
    Win,
    Loss,
}

/// <summary>How the mascot feels about an attempt.</summary>
public sealed class MascotPolicy43
{
    /// <summary>Decided once for each attempt.</summary>
    public MascotOutcome43 Outcome { get; private set; }

    public void ResetAttempt() => Outcome = MascotOutcome43.None;

    public void ObserveResult(bool won, bool lost)
    {
        if (Outcome == MascotOutcome43.None && (won || lost)) Outcome = won ? MascotOutcome43.Win : MascotOutcome43.Loss;
    }

    /// <summary>The command for the portrait beside the board.</summary>
    public string HudState(bool targetsRemain, bool timed, int remaining, int stressMoves, int stressSeconds, bool offerIsOpen)
    {
        if (Outcome == MascotOutcome43.Win) return "victory";
        if (Outcome == MascotOutcome43.Loss || offerIsOpen) return "look_down";
        return targetsRemain && remaining <= (timed ? stressSeconds : stressMoves) ? "stress" : "idle";
    }

    public bool CanCheer(bool playing, bool paused, string state) => Outcome == MascotOutcome43.None && playing && !paused && state == "idle";
}
