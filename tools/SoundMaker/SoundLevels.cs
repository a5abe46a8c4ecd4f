namespace SoundMaker;

/// <summary>
/// The volumes of all sounds. Change them here if something is too loud or too soft. The first constants are loudness in LUFS. All other values are in
/// decibels: 0 changes nothing, 3 is clearly louder, and -3 clearly softer. The volumes of the music and of all effects together are in the game's class
/// <c>Audio</c>.
/// </summary>
internal static class SoundLevels
{
    /// <summary>
    /// The loudness of effects, in LUFS. VerySoft is for sounds that are played many times at once, Soft for touches, Normal for messages, Match for bursting
    /// sweets, Strong for highlights, and VeryStrong for the greatest moments. All sounds of a match together have a loudness of -20.
    /// </summary>
    public const double VerySoft = -30, Soft = -26, Normal = -24, Match = -22, Strong = -20, VeryStrong = -16;

    /// <summary>
    /// The loudness of music, in LUFS. It is measured over the whole piece of music. The loudness of an effect is only measured at its loudest moment.
    /// </summary>
    public const double Music = -20;

    /// <summary>A gain for all sounds of one part of the game, in decibels. The keys are the folders of the sounds.</summary>
    public static readonly Dictionary<string, double> GainDecibelsByFolder = new()
    {
        ["board"] = 0,
        ["gift"] = 0,
        ["main"] = 0,
        ["rescue"] = 0,
        ["festival"] = 0,
        ["puzzles"] = 0,
        ["football"] = 0,
    };

    /// <summary>The gain of each instrument, in decibels. It only changes the balance between instruments that play together.</summary>
    public const double
        Santur = 0,
        Lute = 0,
        BassLute = 0,
        Bass = 0,
        Ney = 0,
        Fiddle = 0,
        StringOrchestra = 0,
        Xylophone = 0,
        Glass = 0,
        Bell = 0,
        Coin = 0;

    /// <summary>The gain of each drum stroke, in decibels. <see cref="Instruments.Drum"/> explains the letters.</summary>
    public static readonly Dictionary<string, double> GainDecibelsByDrumStroke = new()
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
