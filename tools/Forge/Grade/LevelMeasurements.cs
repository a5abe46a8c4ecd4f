using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>What the table keeps about the games of a level, as far as the road asks for it.</summary>
/// <param name="VerificationWinRate">The share of games that are won, among those that set no limit.</param>
/// <param name="UselessStreakRate">The share of games with a dead stretch.</param>
/// <param name="FarFromWinLossRate">Of the lost games, the share that was far from won.</param>
/// <param name="BombLossRate">The share of games that a time bomb ends.</param>
/// <param name="BeginnerWinRate">The same for beginners, in the levels that are for them.</param>
/// <param name="TwoStarRate">There also the share of wins that earn two stars.</param>
/// <param name="HasAllColumns">Lines that tell only about wins come from an older grading.</param>
internal sealed record LevelMeasurements(
    float VerificationWinRate, float UselessStreakRate, float FarFromWinLossRate, float BombLossRate, float? BeginnerWinRate, float? TwoStarRate, bool HasAllColumns = true)
{
    private const int VerificationWinRateColumn = 4, UselessStreakRateColumn = 11, ColumnCount = 14;

    public static LevelMeasurements FromGradedLevel(GradedLevel gradedLevel) =>
        new(gradedLevel.VerificationWinRate, gradedLevel.UselessStreakRate, gradedLevel.FarFromWinLossRate, gradedLevel.BombLossRate, gradedLevel.BeginnerWinRate, gradedLevel.TwoStarRate);

    /// <summary>Null for a line that isn't about a level of the road.</summary>
    public static LevelMeasurements? ParseTableLine(string line)
    {
        var columns = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (columns.Length < UselessStreakRateColumn) return null;
        float ReadColumn(int column) => column < columns.Length ? float.Parse(columns[column], CultureInfo.InvariantCulture) : 0;
        var isForBeginners = LevelDifficulty.IsBeginnerLevel(int.Parse(columns[0], CultureInfo.InvariantCulture));
        return new LevelMeasurements(ReadColumn(VerificationWinRateColumn), ReadColumn(UselessStreakRateColumn), ReadColumn(UselessStreakRateColumn + 1), ReadColumn(UselessStreakRateColumn + 2),
            isForBeginners ? ReadColumn(ColumnCount) : null, isForBeginners ? ReadColumn(ColumnCount + 1) : null,
            columns.Length == (isForBeginners ? ColumnCount + 2 : ColumnCount));
    }
}
