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

    public void ObserveResult(bool isWon, bool isLost)
    {
        if (Outcome == MascotOutcome43.None && (isWon || isLost)) Outcome = isWon ? MascotOutcome43.Win : MascotOutcome43.Loss;
    }

    /// <summary>The command for the portrait beside the board.</summary>
    public string HudState(bool targetsRemain, bool isTimed, int remainingMovesOrSeconds, int stressMoves, int stressSeconds, bool offerIsOpen)
    {
        if (Outcome == MascotOutcome43.Win) return "victory";
        if (Outcome == MascotOutcome43.Loss || offerIsOpen) return "look_down";
        return targetsRemain && remainingMovesOrSeconds <= (isTimed ? stressSeconds : stressMoves) ? "stress" : "idle";
    }

    public bool CanCheer(bool isPlaying, bool isPaused, string state) => Outcome == MascotOutcome43.None && isPlaying && !isPaused && state == "idle";
}
