using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Measurements that show whether a level is boring or discouraging.</summary>
/// <param name="VerificationWinRate">The share of wins in an extra series of simulated games, which verifies the level's move or time limit.</param>
/// <param name="BoredPlayerRate">The share of games in which several moves in a row achieve nothing.</param>
/// <param name="ShareOfLossesFarFromWin">The share of lost games in which the player was far from a win.</param>
/// <param name="ShareOfGamesLostToBombs">The share of games that are lost because a time bomb explodes.</param>
/// <param name="BeginnerWinRate">The share of games that a beginner wins. Null except in the first levels.</param>
/// <param name="TwoStarRate">The share of wins that earn at least two stars. Null except in the first levels.</param>
/// <param name="HasAllColumns">False if the measurements were saved by an older version of this program, and some values are missing.</param>
internal sealed record LevelMeasurements(
    float VerificationWinRate, float BoredPlayerRate, float ShareOfLossesFarFromWin, float ShareOfGamesLostToBombs, float? BeginnerWinRate, float? TwoStarRate,
    bool HasAllColumns = true)
{
    private const int VerificationWinRateColumn = 4, BoredPlayerRateColumn = 11, ColumnCount = 14;

    public static LevelMeasurements FromGradedLevel(DifficultyGradedLevel gradedLevel) =>
        new(gradedLevel.VerificationWinRate, gradedLevel.BoredPlayerRate, gradedLevel.ShareOfLossesFarFromWin, gradedLevel.ShareOfGamesLostToBombs,
            gradedLevel.BeginnerWinRate, gradedLevel.TwoStarRate);

    /// <summary>Reads a level's measurements from its line in the table. Returns null if the line has none, for example because the level is invalid.</summary>
    public static LevelMeasurements? ParseTableLine(string line)
    {
        var columns = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (columns.Length < BoredPlayerRateColumn) return null;
        float ReadColumn(int column) => column < columns.Length ? float.Parse(columns[column], CultureInfo.InvariantCulture) : 0;
        var isForBeginners = LevelDifficultyPlan.IsBeginnerLevel(int.Parse(columns[0], CultureInfo.InvariantCulture));
        return new LevelMeasurements(
            ReadColumn(VerificationWinRateColumn), ReadColumn(BoredPlayerRateColumn), ReadColumn(BoredPlayerRateColumn + 1),
            ReadColumn(BoredPlayerRateColumn + 2),
            isForBeginners ? ReadColumn(ColumnCount) : null, isForBeginners ? ReadColumn(ColumnCount + 1) : null,
            columns.Length == (isForBeginners ? ColumnCount + 2 : ColumnCount));
    }
}
