namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>A new pass allows new reshuffles.</summary>
    public void ResetNoMatchLimiter() => (noMatchRetryCount, noMatchRunning, noMatchSuppressed) = (0, false, false);

    /// <summary>No move is left: the board is shuffled.</summary>
    public void NoMatches() => throw new NotImplementedException();
}
