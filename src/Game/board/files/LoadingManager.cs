using System.Globalization;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Makes levels ready for play.</summary>
public static class LoadingManager
{
    private const string FileNamePrefix = "Level_";

    /// <summary>From here on levels are not on the map: escapes, and those for trying things out.</summary>
    public const int FirstOffMapLevel = 10_000;

    /// <summary>From this many won cup levels on, old levels are played with fewer moves.</summary>
    private const int CupWinsBeforeReduction = 2;

    /// <summary>A fresh copy of the level, checked, with the server's and the cup's moves and its goals.</summary>
    /// <exception cref="LevelException">There is no such level, or it can't be played.</exception>
    public static LevelData LoadForPlay(int number, InitialMovesResolver? moves = null)
    {
        var level = LoadlLevel(number);
        if (LevelValidator.FindError(level) is { } fault) throw new LevelException($"Level {number}, {fault}");
        MechanicValidation.ThrowIfInvalid(MechanicValidation.ValidateLevel(level));

        level.brenmarAssetLimit = level.limit;
        if (moves != null) (level.limit, level.brenmarConfigRevision) = moves(number, level.limit, level.limitType == LIMIT.MOVES);
        level.brenmarConfiguredLimit = level.limit;
        // New levels of the road are played as they were made.
        var isNew = number > Player.HighestLevel && number < FirstOffMapLevel;
        if (!isNew && level.limitType == LIMIT.MOVES && Player.CupStep >= CupWinsBeforeReduction) level.limit -= GetCupMoveReduction(level.limit);
        level.InitTargetObjects();
        return level;
    }

    /// <summary>The level as its file has it.</summary>
    public static LevelData LoadlLevel(int number)
    {
        var text = World.Current.Assets.Text($"Levels/{FileNamePrefix}{number}") ?? throw new LevelException($"Level {number}: there is no such level");
        var level = LevelText.Parse(text, number);
        foreach (var board in level.fields) board.ConvertToLayered();
        return level;
    }

    public static int GetCupMoveReduction(int moves) => moves switch
    {
        >= 35 => 9,
        >= 28 => 7,
        >= 22 => 5,
        >= 16 => 3,
        _ => 0,
    };

    public static List<int> GetAllLevelNumbers() =>
    [
        .. World.Current.Assets.ListTexts("Levels")
            .Where(static name => name.StartsWith(FileNamePrefix, StringComparison.Ordinal))
            .Select(ParseLevelNumber)
            .Where(static number => number > 0).Distinct().Order(),
    ];

    private static int ParseLevelNumber(string file) =>
        int.TryParse(file.AsSpan(FileNamePrefix.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static int GetLastLevelNum() => GetAllLevelNumbers().LastOrDefault(static number => number < FirstOffMapLevel);
}
