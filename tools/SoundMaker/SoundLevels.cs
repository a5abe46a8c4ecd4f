namespace SoundMaker;

/// <summary>How loud each sound is compared with the others. The game's class <c>Audio</c> sets the overall volumes of music and of effects.</summary>
internal static class SoundLevels
{
    /// <summary>
    /// The loudness of each kind of effect, in LUFS. VerySoft is for sounds that are played many times at once, Soft for touches, Normal for messages, Match
    /// for bursting sweets, Strong for highlights, and VeryStrong for the greatest moments.
    /// </summary>
    public const double VerySoft = -30, Soft = -26, Normal = -24, Match = -22, Strong = -20, VeryStrong = -16;

    /// <summary>The loudness of music, in LUFS, measured over the whole piece. Effects that don't loop are measured only at their loudest moment.</summary>
    public const double MusicLoudness = -20;

    /// <summary>The gain that is added to all sounds in a folder, in decibels. A change of 3 decibels is clearly audible.</summary>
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

    /// <summary>The gain of each instrument, in decibels. It changes the balance between the instruments, but not the loudness of the finished sound.</summary>
    public const double
        Dulcimer = 0,
        Lute = 0,
        BassLute = 0,
        Bass = 0,
        ReedFlute = 0,
        Fiddle = 0,
        StringOrchestra = 0,
        Xylophone = 0,
        Glass = 0,
        Bell = 0,
        CoinClink = 0;

    /// <summary>The gain of each drum stroke, in decibels. <see cref="Instruments.DrumSound"/> explains the letters.</summary>
    public static readonly Dictionary<string, double> GainDecibelsByDrumLetter = new()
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
