namespace Tarnvik.Board;

/// <summary>How high sweets sound in a cascade: wave by wave they climb the scale, and the next move begins below again.</summary>
internal sealed class CascadeTune(int top)
{
    private const double Together = 0.05, Wave = 0.15, Over = 1.5;

    /// <summary>Moves begin on so many notes in turn: one alone would be heard a thousand times an evening.</summary>
    private const int Starts = 3;

    private double last = double.NegativeInfinity, waveBegan;
    private int step, move;

    /// <summary>Null for what happens together with the last: the ear takes it for one.</summary>
    public float? Next()
    {
        var (now, thisMove) = (World.Current.Clock.Time, LevelManager.THIS.Live()?.moveID ?? 0);
        if (now - last < Together) return null;
        if (thisMove != move || now - last > Over) (step, waveBegan) = (thisMove % Starts, now);
        else if (now - waveBegan >= Wave) (step, waveBegan) = (step + 1, now);
        (last, move) = (now, thisMove);
        return Notes.Climb(step, top);
    }
}
