namespace Tarnvik.LevelUi;

public enum MascotOutcome43
{
    None,
    Win,
    Loss,
}

/// <summary>Decides which mood the mascot shows during an attempt at a level.</summary>
public sealed class MascotPolicy43
{
    /// <summary>The result of the attempt. Once it is set, it doesn't change until the next attempt.</summary>
    public MascotOutcome43 Outcome { get; private set; }

    public void ResetAttempt() => Outcome = MascotOutcome43.None;

    public void ObserveResult(bool isWon, bool isLost)
    {
        if (Outcome == MascotOutcome43.None && (isWon || isLost)) Outcome = isWon ? MascotOutcome43.Win : MascotOutcome43.Loss;
    }

    /// <summary>Returns the mood that the mascot above the board shows, such as "stress".</summary>
    public string HudState(bool targetsRemain, bool isTimed, int remainingMovesOrSeconds, int stressMoves, int stressSeconds, bool offerIsOpen)
    {
        if (Outcome == MascotOutcome43.Win) return "victory";
        if (Outcome == MascotOutcome43.Loss || offerIsOpen) return "look_down";
        return targetsRemain && remainingMovesOrSeconds <= (isTimed ? stressSeconds : stressMoves) ? "stress" : "idle";
    }

    public bool CanCheer(bool isPlaying, bool isPaused, string state) => Outcome == MascotOutcome43.None && isPlaying && !isPaused && state == "idle";
}
