namespace SoundMaker.Recipes;

/// <summary>
/// What is heard while sweets are swapped, hundreds of times an evening and often several at once:
/// short and soft, and all on the five notes D E F# A B, so that whatever meets sounds like music.
/// </summary>
internal static class BoardSounds
{
    public static readonly Group All = new("board")
    {
        { "click", Group.Soft, () => Pop("A5") * 0.5 + Wood("D6").Until(0.12) },
        { "alert", Group.Plain, () => Run(Bell, "A5 F#5 A5", 0.14).Until(0.9) },
        { "timeOut", Group.Plain, () => Run(Wood, "D6 A5 D6 A5", 0.17) + Run(Bell, "D5+F#5+A5", 1).At(0.68) },
        { "cash", Group.Plain, () => Run(Coin, "D7 A6 B6 D7", 0.06) + Bell("D6").At(0.2).Until(0.9) * 0.5 },

        { "swish", Group.Soft, "D5 E5 F#5", note => Whoosh(note.Hertz, note.Hertz * 3, 0.24) + Wood(note).Until(0.12) * 0.3 },
        { "drop", Group.Soft, "F#4 A4 D5", note => Wood(note).LowPass(2000).Until(0.16) + Knock(800) * 0.35 },
        // Only fifths and octaves up to "appearPackage": the game plays these on each note of the scale.
        // Three sweets burst one after the other.
        { "destroy", Group.Strong, "D5 A5 D6 A6", shine => Wood("D5").Until(0.32) + Knock(2600) * 0.1
            + (Pop("D5") + Pop("A5").At(0.035) * 0.7 + Pop("D6").At(0.07) * 0.5) * 0.5 + Glass(shine).Until(0.35).At(0.03) * 0.25 },
        { "appearStipedColorBomb", Group.Plain, () => Run(Glass, "A5 D6 A6", 0.06) + Run(Glass, "D7 A6 D7 A6 D7", 0.05).At(0.18) * 0.25
            + Whoosh(800, 2600, 0.3) * 0.25 },
        { "appearPackage", Group.Plain, () => Pop("D5") + Run(Bell, "D5+A5 D6", 0.08).Until(0.7) * 0.6 },
        { "wrongMatch", Group.Plain, () => Run(Wood, "A4 F#4", 0.1).LowPass(2000) },
        { "noMatch", Group.Plain, () => Run(Wood, "A5 F#5 E5 D5", 0.12) + Whoosh(1500, 500, 0.5) * 0.3 },
        { "block_destroy", Group.Plain, () => Crackle(1500, 0.18, 9) * 0.7 + Wood("D4") + Boom("D3", 0.25) * 0.5 },
        { "jump_zur", Group.Plain, () => Glide("D4", "A5", 0.3, 0.2).Fall() * 0.6 + Wood("A5").At(0.06) * 0.7 + Glass("D6").At(0.12).Until(0.5) * 0.4 },

        { "explosion", Group.Strong, () => Boom("D3", 0.6) + Run(Glass, "D5+A5 F#6", 0.06) * 0.4 + Crackle(1800, 0.3, 10) * 0.3 },
        { "explosion2", Group.Strong, () => Boom("A3", 0.45) + Run(Glass, "A5+D6", 1) * 0.4 + Crackle(2200, 0.2, 7) * 0.3 },
        { "strippedExplosion", Group.Strong, () => Whoosh(700, 4200, 0.4, 0.3) + Run(Glass, "D6 F#6 A6 D7", 0.04) * 0.5 + Boom("A3", 0.3) * 0.6 },
        { "destroyPackage", Group.Strong, () => Boom("D3", 0.5) + Run(Bell, "D5+F#5+A5", 1).Until(0.7) * 0.35 + Knock(1800) * 0.4 },
        { "colorBombExpl", Group.Strong, () =>
            (Run(Santur, "D5 F#5 A5 D6 F#6", 0.05) + Boom("D3", 0.7).At(0.22) * 0.9 + Sparkle(0.9, 16).At(0.25)).In(0.2, 0.6) },
        // Two special pieces that lean together announce themselves, one after the other.
        { "pair_striped", Group.Plain, () => Whoosh(900, 3600, 0.2, 0.3) * 0.5 + Run(Glass, "A5 D6", 0.05).Until(0.3) },
        { "pair_wrapped", Group.Plain, () => Run(Wood, "D4 D4 D5", 0.05).Until(0.35) + Boom("D3", 0.22) * 0.5 },
        { "pair_colorbomb", Group.Plain, () => Run(Santur, "D5 F#5 A5 D6", 0.03).Until(0.4) },
        { "bear_jump", Group.Plain, () => Glide("D4", "A4", 0.16, 0.08).Fall() * 0.7 + Pop("A5").At(0.08) * 0.7 + Pop("D6").At(0.15) * 0.6 },
        { "bear_land", Group.Plain, () => Pop("D5") + Wood("A4").Until(0.2) * 0.7 + Glass("D6").Until(0.3) * 0.3 },
        { "boostBomb", Group.Strong, () => Whoosh(400, 1800, 0.3, 0.9) * 0.6 + Boom("D3", 0.7).At(0.26) + Sparkle(0.5, 8).At(0.3) * 0.6 },
        { "boostColorReplace", Group.Plain, () => Run(Glass, "D5 E5 F#5 A5 B5 D6 E6 F#6 A6", 0.055) + Whoosh(600, 3200, 0.6) * 0.25 },
        { "getStarIngr", Group.Plain, () => Run(Bell, "A5 D6 A6", 0.08).Until(1) + Sparkle(0.3, 6).At(0.2) * 0.5 },

        { "star", Group.Strong, "D5 F#5 A5", note => (Bell(note) + Bell(note * 2).At(0.09) * 0.8 + Sparkle(0.4, 7).At(0.15) * 0.5).In(0.2, 0.6) },
        { "praise_1", Group.Strong, () => (Run(Santur, "A5 D6", 0.1) + Run(Bell, "D5+F#5", 1).At(0.1) * 0.5).In(0.2, 0.7) },
        { "praise_2", Group.Strong, () => (Run(Santur, "F#5 A5 D6", 0.09) + Run(Bell, "D5+A5", 1).At(0.18) * 0.6).In(0.2, 0.7) },
        { "praise_3", Group.Strong, () =>
            (Run(Santur, "D5 F#5 A5 D6", 0.08) + Run(Bell, "D5+F#5+A5", 1).At(0.24) * 0.6 + Sparkle(0.5, 8).At(0.24) * 0.5).In(0.2, 0.7) },
        { "praise_4", Group.Strong, () => (Run(Santur, "D5 E5 F#5 A5 B5 D6~ - - -", 0.07)
            + (Run(Bell, "D5+A5+F#6", 1) * 0.6 + Sparkle(0.7, 14) * 0.6 + Drum("T") * 0.7).At(0.35)).In(0.2, 0.7) },

        { "complete_1", Group.Strong, () => (Run(Santur, "A4+D5 F#5 A5 - D5+F#5+D6", 0.11) + Sparkle(0.5, 8).At(0.45) * 0.5).In(0.2, 0.7) },
        { "complete_2", Group.Strong, WinFanfare },
        { "gameOver_1", Group.Plain, () => Run(Santur, "A5 - G5 F#5 - E5 D4+A4+D5", 0.17).In(0.2, 0.7) },
        { "gameOver_2", Group.Plain, () =>
            (Run(Tanbur, "D4+F#4+A4 - - G3+Bb4+D5 - - D3+F#4+A4", 0.16) + Run(Glass, "F#5 - - D5 - - A5", 0.16) * 0.3).In(0.2, 0.7) },
    };

    /// <summary>Up through the chords of D, G and A, and home with a riz.</summary>
    private static Sound WinFanfare()
    {
        const double step = 0.15;
        return (Run(Santur, "D5 F#5 A5 B5 - G5 C#6 - A5 D6~ - - - - -", step)
            + Run(Tanbur, "D4+A4 - - G3+B4+D5 - - A3+C#5+E5 - - D3+A4+D5+F#5", step) * 0.8
            + Run(Bell, "- - - - - - - - - D5+A5+F#6", step) * 0.6
            + Beat("T - k T - k T k k T", step) * 0.7
            + Sparkle(0.9, 18).At(9 * step) * 0.5).In(0.25, 0.9);
    }
}
