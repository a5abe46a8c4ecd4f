using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>What the table keeps about the games of a level, as far as the road asks for it.</summary>
/// <param name="CheckWinShare">The share of games that are won, among those that set no limit.</param>
/// <param name="DeadStretchShare">The share of games with a dead stretch.</param>
/// <param name="FarLossShare">Of the lost games, the share that was far from won.</param>
/// <param name="BombLossShare">The share of games that a time bomb ends.</param>
/// <param name="BeginnerWinShare">The same for beginners, in the levels that are for them.</param>
/// <param name="TwoStarShare">There also the share of wins that earn two stars.</param>
/// <param name="IsComplete">Lines that tell only about wins come from an older grading.</param>
internal sealed record LevelMeasurements(
    float CheckWinShare, float DeadStretchShare, float FarLossShare, float BombLossShare, float? BeginnerWinShare, float? TwoStarShare, bool IsComplete = true)
{
    private const int CheckWinShareColumn = 4, DeadStretchColumn = 11, ColumnCount = 14;

    public static LevelMeasurements FromGraded(GradedLevel graded) =>
        new(graded.CheckWinShare, graded.DeadStretchShare, graded.FarLossShare, graded.BombLossShare, graded.BeginnerWinShare, graded.TwoStarShare);

    /// <summary>Null for a line that isn't about a level of the road.</summary>
    public static LevelMeasurements? ParseLine(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length < DeadStretchColumn) return null;
        float At(int column) => column < words.Length ? float.Parse(words[column], CultureInfo.InvariantCulture) : 0;
        var isForBeginners = LevelDifficulty.IsForBeginners(int.Parse(words[0], CultureInfo.InvariantCulture));
        return new LevelMeasurements(At(CheckWinShareColumn), At(DeadStretchColumn), At(DeadStretchColumn + 1), At(DeadStretchColumn + 2),
            isForBeginners ? At(ColumnCount) : null, isForBeginners ? At(ColumnCount + 1) : null,
            words.Length == (isForBeginners ? ColumnCount + 2 : ColumnCount));
    }
}
