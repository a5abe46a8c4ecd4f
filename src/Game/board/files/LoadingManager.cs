using System.Globalization;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Makes levels ready for play.</summary>
public static class LoadingManager
{
    private const string LevelFileNamePrefix = "Level_";

    /// <summary>From here on levels are not on the map: escapes, and those for trying things out.</summary>
    public const int FirstOffMapLevel = 10_000;

    /// <summary>From this many won cup levels on, old levels are played with fewer moves.</summary>
    private const int CupWinsBeforeMoveReduction = 2;

    /// <summary>A fresh copy of the level, checked, with the server's and the cup's moves and its goals.</summary>
    /// <exception cref="InvalidLevelException">There is no such level, or it can't be played.</exception>
    public static LevelData LoadForPlay(int levelNumber, InitialMovesResolver? resolveInitialMoves = null)
    {
        var level = LoadlLevel(levelNumber);
        if (LevelValidator.FindError(level) is { } error) throw new InvalidLevelException($"Level {levelNumber}, {error}");
        MechanicValidation.ThrowIfInvalid(MechanicValidation.ValidateLevel(level));

        level.brenmarAssetLimit = level.limit;
        if (resolveInitialMoves != null) (level.limit, level.brenmarConfigRevision) = resolveInitialMoves(levelNumber, level.limit, level.limitType == LIMIT.MOVES);
        level.brenmarConfiguredLimit = level.limit;
        // New levels of the road are played as they were made.
        var isNewLevel = levelNumber > Player.HighestLevel && levelNumber < FirstOffMapLevel;
        if (!isNewLevel && level.limitType == LIMIT.MOVES && Player.CupRound >= CupWinsBeforeMoveReduction) level.limit -= GetCupMoveReduction(level.limit);
        level.InitTargetObjects();
        return level;
    }

    /// <summary>The level as its file has it.</summary>
    public static LevelData LoadlLevel(int levelNumber)
    {
        var text = World.Current.Assets.FindText($"Levels/{LevelFileNamePrefix}{levelNumber}") ?? throw new InvalidLevelException($"Level {levelNumber}: there is no such level");
        var level = LevelFileFormat.Parse(text, levelNumber);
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
        .. World.Current.Assets.ListTextNames("Levels")
            .Where(static name => name.StartsWith(LevelFileNamePrefix, StringComparison.Ordinal))
            .Select(ParseLevelNumber)
            .Where(static levelNumber => levelNumber > 0).Distinct().Order(),
    ];

    private static int ParseLevelNumber(string fileName) =>
        int.TryParse(fileName.AsSpan(LevelFileNamePrefix.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var levelNumber) ? levelNumber : 0;

    public static int GetLastLevelNum() => GetAllLevelNumbers().LastOrDefault(static levelNumber => levelNumber < FirstOffMapLevel);
}
