using System.Globalization;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Loads levels and prepares them for play.</summary>
public static class LoadingManager
{
    private const string LevelFileNamePrefix = "Level_";

    /// <summary>Levels with this number or a higher one aren't on the map. They are used for escapes (special timed levels) and for tests.</summary>
    public const int FirstOffMapLevel = 10_000;

    /// <summary>In the cup, the player repeats old levels. From this cup round on, old levels have fewer moves.</summary>
    private const int FirstCupRoundWithFewerMoves = 2;

    /// <summary>Loads and checks a level, and sets its number of moves and its goals. Each call returns a new object.</summary>
    /// <exception cref="InvalidLevelException">The level doesn't exist or can't be played.</exception>
    public static LevelData LoadForPlay(int levelNumber, InitialMovesResolver? resolveInitialMoves = null)
    {
        var level = LoadlLevel(levelNumber);
        if (LevelValidator.FindError(level) is { } error) throw new InvalidLevelException($"Level {levelNumber}, {error}");
        MechanicValidation.ThrowIfInvalid(MechanicValidation.ValidateLevel(level));

        level.brenmarAssetLimit = level.limit;
        if (resolveInitialMoves != null)
            (level.limit, level.brenmarConfigRevision) = resolveInitialMoves(levelNumber, level.limit, level.limitType == LIMIT.MOVES);
        level.brenmarConfiguredLimit = level.limit;
        // Levels that the player hasn't won yet keep their full number of moves.
        var isNewLevel = levelNumber > Player.HighestLevel && levelNumber < FirstOffMapLevel;
        if (!isNewLevel && level.limitType == LIMIT.MOVES && Player.CupRound >= FirstCupRoundWithFewerMoves) level.limit -= GetCupMoveReduction(level.limit);
        level.InitTargetObjects();
        return level;
    }

    /// <summary>Loads a level as its file describes it, without checking whether it can be played and without preparing it for play.</summary>
    public static LevelData LoadlLevel(int levelNumber)
    {
        var text = World.Current.Assets.FindText($"Levels/{LevelFileNamePrefix}{levelNumber}")
            ?? throw new InvalidLevelException($"Level {levelNumber} doesn't exist");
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
