using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>What the table keeps about the games of a level, as far as the road asks for it.</summary>
/// <param name="WonInOthers">The share of games that are won, among those that set no limit.</param>
/// <param name="Dead">The share of games with a dead stretch.</param>
/// <param name="Far">Of the lost games, the share that was far from won.</param>
/// <param name="Exploded">The share of games that a time bomb ends.</param>
/// <param name="WonByBeginners">The same for beginners, in the levels that are for them.</param>
/// <param name="WithTwoStars">There also the share of wins that earn two stars.</param>
/// <param name="IsWhole">Lines that tell only about wins come from an older grading.</param>
internal sealed record Measured(
    float WonInOthers, float Dead, float Far, float Exploded, float? WonByBeginners, float? WithTwoStars, bool IsWhole = true)
{
    private const int ColumnOfOthers = 4, ColumnOfDead = 11, Columns = 14;

    public static Measured Of(Graded graded) =>
        new(graded.WonInOthers, graded.Dead, graded.Far, graded.Exploded, graded.WonByBeginners, graded.WithTwoStars);

    /// <summary>Null for a line that isn't about a level of the road.</summary>
    public static Measured? Read(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length < ColumnOfDead) return null;
        float At(int column) => column < words.Length ? float.Parse(words[column], CultureInfo.InvariantCulture) : 0;
        var isForBeginners = Marks.IsForBeginners(int.Parse(words[0], CultureInfo.InvariantCulture));
        return new Measured(At(ColumnOfOthers), At(ColumnOfDead), At(ColumnOfDead + 1), At(ColumnOfDead + 2),
            isForBeginners ? At(Columns) : null, isForBeginners ? At(Columns + 1) : null,
            words.Length == (isForBeginners ? Columns + 2 : Columns));
    }
}
