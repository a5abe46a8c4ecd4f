namespace SoundMaker.Recipes;

/// <summary>
/// What is heard while sweets are swapped, hundreds of times an evening and often several at once:
/// short and soft, and all on the five notes D E F# A B, so that whatever meets sounds like music.
/// </summary>
internal static class BoardSounds
{
    public static readonly Group All = new("board")
    {
        { "click", Balance.Soft, () => Pop("A5") * 0.4 + Wood("D6").Until(0.12) * 0.5 + Block("D6") * 0.7 },
        { "alert", Balance.Plain, () => Run(Bell, "A5 F#5 A5", 0.14).Until(0.9) },
        { "timeOut", Balance.Plain, () => Run(Wood, "D6 A5 D6 A5", 0.17) + Run(Bell, "D5+F#5+A5", 1).At(0.68) },
        { "cash", Balance.Plain, () => Run(Coin, "D7 A6 B6 D7", 0.06) + Bell("D6").At(0.2).Until(0.9) * 0.5 },

        { "swish", Balance.Soft - 2, "D5 E5 F#5", note => Whoosh(note.Hertz, note.Hertz * 3, 0.24) + Wood(note).Until(0.12) * 0.2 + Drum("s") * 0.5 },
        { "touch", Balance.Soft - 2, () => Wood("A4").Until(0.09) * 0.5 + Block("D5") * 0.4 + Knock(900) * 0.5 },
        { "drop", Balance.Swarm, "F#4 A4 B4 D5 E5 F#5", note => Wood(note).Until(0.16) * 0.7 + Block(note) * 0.5 + Knock(600) * 0.4 },
        // Only fifths and octaves up to "appearPackage": the game plays these on each note of the scale.
        // Three sweets burst one after the other.
        { "destroy", Balance.Match, "A5 D6 A6 D7", shine => (Wood("D4") * 0.5 + Wood("D5") * 0.6).Until(0.32) + Crackle(4200, 0.1, 7) * 0.25
            + (Pop("D5") * 0.7 + Pop("A5").At(0.035) * 0.7 + Pop("D6").At(0.07) * 0.5) * 0.5 + Glass(shine).Until(0.35).At(0.036) * 0.3 },
        { "appearStipedColorBomb", Balance.Plain, () => Run(Glass, "A5 D6 A6", 0.06) + Run(Glass, "D7 A6 D7 A6 D7", 0.05).At(0.18) * 0.25
            + Whoosh(800, 2600, 0.3) * 0.25 },
        { "appearPackage", Balance.Plain, () => Pop("D5") + Run(Bell, "D5+A5 D6", 0.08).Until(0.7) * 0.6 },
        { "wrongMatch", Balance.Plain, () => Run(Wood, "A4 F#4", 0.1).LowPass(2000) },
        { "noMatch", Balance.Plain, () => Run(Wood, "A5 F#5 E5 D5", 0.12) + Whoosh(1500, 500, 0.5) * 0.3 },
        { "block_destroy", Balance.Plain, () => Crackle(1500, 0.18, 9) * 0.7 + Wood("D4") + Boom("D3", 0.25) * 0.5 },
        { "jump_zur", Balance.Plain, () => Glide("D4", "A5", 0.3, 0.2).Fall() * 0.6 + Wood("A5").At(0.06) * 0.7 + Glass("D6").At(0.12).Until(0.5) * 0.4 },

        // The game shifts the pitch of these in a chain: noise and drums only, as two chords would rub.
        { "explosion", Balance.Strong, () => Boom("D3", 0.6) + Crackle(3000, 0.2, 12) * 0.4 + Spray(0.6) * 0.5 },
        { "explosion2", Balance.Strong, () => Boom("A3", 0.45) + Crackle(3600, 0.15, 9) * 0.4 + Spray(0.4) * 0.5 },
        { "strippedExplosion", Balance.Strong, () => Whoosh(700, 4200, 0.4, 0.3) + Crackle(4500, 0.2, 12) * 0.3 + Boom("A3", 0.3) * 0.6 + Spray(0.5) * 0.5 },
        { "destroyPackage", Balance.Strong, () => Boom("D3", 0.5) + Crackle(2400, 0.12, 9) * 0.5 + Spray(0.3) * 0.4 },
        { "colorBombExpl", Balance.Great, () =>
            (Whoosh(500, 5000, 0.5, 0.35) * 0.7 + (Boom("D3", 0.9) + BigDrum("D2", 1.4) * 0.7 + Spray(1.2) * 0.6 + Glitter(1.3) * 0.8).At(0.12)
                + Crackle(3800, 0.5, 22).At(0.14) * 0.4).In(0.2, 0.6) },
        // Two special pieces that lean together announce themselves, one after the other.
        { "pair_striped", Balance.Plain, () => Whoosh(900, 3600, 0.2, 0.3) * 0.5 + Run(Glass, "A5 D6", 0.05).Until(0.3) },
        { "pair_wrapped", Balance.Plain, () => Run(Wood, "D4 D4 D5", 0.05).Until(0.35) + Boom("D3", 0.22) * 0.5 },
        { "pair_colorbomb", Balance.Plain, () => Run(Santur, "D5 F#5 A5 D6", 0.03).Until(0.4) },
        { "bear_jump", Balance.Plain, () => Glide("D4", "A4", 0.16, 0.08).Fall() * 0.7 + Pop("A5").At(0.08) * 0.7 + Pop("D6").At(0.15) * 0.6 },
        { "bear_land", Balance.Plain, () => Pop("D5") + Wood("A4").Until(0.2) * 0.7 + Glass("D6").Until(0.3) * 0.3 },
        { "boostBomb", Balance.Strong, () => Whoosh(400, 1800, 0.3, 0.9) * 0.6 + Boom("D3", 0.7).At(0.26) + Sparkle(0.5, 8).At(0.3) * 0.6 },
        { "boostColorReplace", Balance.Plain, () => Run(Glass, "D5 E5 F#5 A5 B5 D6 E6 F#6 A6", 0.055) + Whoosh(600, 3200, 0.6) * 0.25 },
        { "getStarIngr", Balance.Plain, () => Run(Bell, "A5 D6 A6", 0.08).Until(1) + Sparkle(0.3, 6).At(0.2) * 0.5 },

        { "star", Balance.Strong, "D5 F#5 A5", note => (Bell(note) + Bell(note * 2).At(0.09) * 0.8 + Sparkle(0.4, 7).At(0.15) * 0.5).In(0.2, 0.6) },
        { "praise_1", Balance.Strong, () => (Run(Santur, "A5 D6", 0.1) + Run(Bell, "D5+F#5", 1).At(0.1) * 0.5).In(0.2, 0.7) },
        { "praise_2", Balance.Strong, () => (Run(Santur, "F#5 A5 D6", 0.09) + Run(Bell, "D5+A5", 1).At(0.18) * 0.6).In(0.2, 0.7) },
        { "praise_3", Balance.Strong, () =>
            (Run(Santur, "D5 F#5 A5 D6", 0.08) + Run(Bell, "D5+F#5+A5", 1).At(0.24) * 0.6 + Sparkle(0.5, 8).At(0.24) * 0.5).In(0.2, 0.7) },
        { "praise_4", Balance.Strong + 1, () => (Run(Santur, "D5 E5 F#5 A5 B5 D6~ - - -", 0.07)
            + (Run(Bell, "D5+A5+F#6", 1) * 0.6 + Sparkle(0.7, 14) * 0.6 + Drum("T") * 0.7).At(0.35)).In(0.2, 0.7) },

        { "complete_1", Balance.Strong, () => (Run(Santur, "A4+D5 F#5 A5 - D5+F#5+D6", 0.11) + Sparkle(0.5, 8).At(0.45) * 0.5).In(0.2, 0.7) },
        { "complete_2", Balance.Great + 1, WinFanfare },
        { "gameOver_1", Balance.Plain, () => Run(Santur, "A5 - G5 F#5 - E5 D4+A4+D5", 0.17).In(0.2, 0.7) },
        { "gameOver_2", Balance.Plain, () =>
            (Run(Tanbur, "D4+F#4+A4 - - G3+Bb4+D5 - - D3+F#4+A4", 0.16) + Run(Glass, "F#5 - - D5 - - A5", 0.16) * 0.3).In(0.25, 1.2) },
    };

    /// <summary>Up through the chords of D, G and A, and home with a riz.</summary>
    private static Sound WinFanfare()
    {
        const double step = 0.15;
        return (Run(Santur, "D5 F#5 A5 B5 - G5 C#6 - A5 D6~ - - - - -", step)
            + Run(Tanbur, "D4+A4 - - G3+B4+D5 - - A3+C#5+E5 - - D3+A4+D5+F#5", step) * 0.8
            + Run(Bell, "- - - - - - - - - D5+A5+F#6", step) * 0.6
            + Beat("T - k T - k T k k T", step) * 0.7
            + Sing(Bass, "D3 - - G2 - - A2 - - D3", step) * 0.35
            + (Sparkle(0.9, 18) * 0.5 + Glitter(1.4)).At(9 * step)).In(0.25, 0.9);
    }
}
