namespace SoundMaker;

/// <summary>
/// The one place to turn by ear. A group's loudness is in LUFS, as the game plays it; all else is in decibels: 0 leaves it as it is,
/// 3 is clearly louder, -3 clearly softer. Music and effects as a whole have their volumes in the game's <c>Audio</c>.
/// </summary>
internal static class SoundLevels
{
    /// <summary>
    /// What comes in swarms, what answers every touch, what tells something, sweets that burst, highlights, and the greatest of all.
    /// With all that belongs to it a match comes to -20.
    /// </summary>
    public const double VerySoft = -30, Soft = -26, Normal = -24, Match = -22, Strong = -20, VeryStrong = -16;

    /// <summary>Music counts as a whole, effects by their loudest moment.</summary>
    public const double Music = -20;

    /// <summary>The parts of the game, by their folders.</summary>
    public static readonly Dictionary<string, double> FolderDecibels = new()
    {
        ["board"] = 0,
        ["gift"] = 0,
        ["main"] = 0,
        ["rescue"] = 0,
        ["festival"] = 0,
        ["puzzles"] = 0,
        ["football"] = 0,
    };

    /// <summary>The instruments, wherever they play together with others.</summary>
    public const double
        Santur = 0,
        Tanbur = 0,
        Oud = 0,
        Bass = 0,
        Ney = 0,
        Kamancheh = 0,
        StringPad = 0,
        Xylophone = 0,
        Glass = 0,
        Bell = 0,
        Coin = 0;

    /// <summary>The strokes on the drums, by the letters that <see cref="Instruments.Drum"/> knows.</summary>
    public static readonly Dictionary<string, double> DrumStrokeDecibels = new()
    {
        ["T"] = 0,
        ["t"] = 0,
        ["k"] = 0,
        ["c"] = 0,
        ["j"] = 0,
        ["s"] = 0,
        ["p"] = 0,
    };
}
