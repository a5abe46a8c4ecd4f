namespace SoundMaker.Recipes;

/// <summary>
/// The sounds of the board. They use the notes D, E, F#, A and B, which sound good together. Only the tunes at the end of a level contain other notes.
/// </summary>
internal static class BoardSounds
{
    public static readonly SoundGroup All = new("board")
    {
        { "click", SoundLevels.Soft, () => Pop("A5") * 0.4 + Xylophone("D6").EndingAt(0.12) * 0.5 + WoodBlock("D6") * 0.7 },
        { "alert", SoundLevels.Normal, () => Melody(Bell, "A5 F#5 A5", 0.14).EndingAt(0.9) },
        { "timeOut", SoundLevels.Normal, () => Melody(Xylophone, "D6 A5 D6 A5", 0.17) + Melody(Bell, "D5+F#5+A5", 1).DelayedBy(0.68) },
        { "cash", SoundLevels.Normal, () => Melody(CoinClink, "D7 A6 B6 D7", 0.06) + Bell("D6").DelayedBy(0.2).EndingAt(0.9) * 0.5 },

        { "swish", SoundLevels.Soft - 2, "D5 E5 F#5",
            note => Whoosh(note.Hertz, note.Hertz * 3, 0.24) + Xylophone(note).EndingAt(0.12) * 0.2 + DrumSound("s") * 0.5 },
        { "touch", SoundLevels.Soft - 2, () => Xylophone("A4").EndingAt(0.09) * 0.5 + WoodBlock("D5") * 0.4 + Knock(900) * 0.5 },
        { "drop", SoundLevels.VerySoft, "F#4 A4 B4 D5 E5 F#5", note => Xylophone(note).EndingAt(0.16) * 0.7 + WoodBlock(note) * 0.5 + Knock(600) * 0.4 },
        // The game plays the following sounds, up to "appearPackage", at different pitches. Use only octaves and fifths, because they fit the music at each of
        // these pitches. "destroy" sounds like three sweets that burst one after another.
        { "destroy", SoundLevels.Match, "A5 D6 A6 D7", shine => (Xylophone("D4") * 0.5 + Xylophone("D5") * 0.6).EndingAt(0.32) + Crackle(4200, 0.1, 7) * 0.25
            + (Pop("D5") * 0.7 + Pop("A5").DelayedBy(0.035) * 0.7 + Pop("D6").DelayedBy(0.07) * 0.5) * 0.5 + Glass(shine).EndingAt(0.35)
                .DelayedBy(0.036) * 0.3 },
        { "appearStipedColorBomb", SoundLevels.Normal, () => Melody(Glass, "A5 D6 A6", 0.06) + Melody(Glass, "D7 A6 D7 A6 D7", 0.05).DelayedBy(0.18) * 0.25
            + Whoosh(800, 2600, 0.3) * 0.25 },
        { "appearPackage", SoundLevels.Normal, () => Pop("D5") + Melody(Bell, "D5+A5 D6", 0.08).EndingAt(0.7) * 0.6 },
        { "wrongMatch", SoundLevels.Normal, () => Melody(Xylophone, "A4 F#4", 0.1).LowPass(2000) },
        { "noMatch", SoundLevels.Normal, () => Melody(Xylophone, "A5 F#5 E5 D5", 0.12) + Whoosh(1500, 500, 0.5) * 0.3 },
        { "block_destroy", SoundLevels.Normal, () => Crackle(1500, 0.18, 9) * 0.7 + Xylophone("D4") + Boom("D3", 0.25) * 0.5 },
        { "jump_zur", SoundLevels.Normal,
            () => Glide("D4", "A5", 0.3, 0.2).WithDecay() * 0.6 + Xylophone("A5").DelayedBy(0.06) * 0.7 + Glass("D6").DelayedBy(0.12).EndingAt(0.5) * 0.4 },

        // The game raises the pitch of these sounds in a chain of explosions. Shifted chords would clash, so only use noise and drums.
        { "explosion", SoundLevels.Strong, () => Boom("D3", 0.6) + Crackle(3000, 0.2, 12) * 0.4 + SplashCymbal(0.6) * 0.5 },
        { "explosion2", SoundLevels.Strong, () => Boom("A3", 0.45) + Crackle(3600, 0.15, 9) * 0.4 + SplashCymbal(0.4) * 0.5 },
        { "strippedExplosion", SoundLevels.Strong,
            () => Whoosh(700, 4200, 0.4, 0.3) + Crackle(4500, 0.2, 12) * 0.3 + Boom("A3", 0.3) * 0.6 + SplashCymbal(0.5) * 0.5 },
        { "destroyPackage", SoundLevels.Strong, () => Boom("D3", 0.5) + Crackle(2400, 0.12, 9) * 0.5 + SplashCymbal(0.3) * 0.4 },
        { "colorBombExpl", SoundLevels.VeryStrong, () =>
            (Whoosh(500, 5000, 0.5, 0.35) * 0.7 + (Boom("D3", 0.9) + BigDrum("D2", 1.4) * 0.7 + SplashCymbal(1.2) * 0.6 + BellTree(1.3) * 0.8).DelayedBy(0.12)
                + Crackle(3800, 0.5, 22).DelayedBy(0.14) * 0.4).WithReverb(0.2, 0.6) },
        // The sounds of special pieces. When the player swaps two special pieces, their two sounds are played one after the other.
        { "pair_striped", SoundLevels.Normal, () => Whoosh(900, 3600, 0.2, 0.3) * 0.5 + Melody(Glass, "A5 D6", 0.05).EndingAt(0.3) },
        { "pair_wrapped", SoundLevels.Normal, () => Melody(Xylophone, "D4 D4 D5", 0.05).EndingAt(0.35) + Boom("D3", 0.22) * 0.5 },
        { "pair_colorbomb", SoundLevels.Normal, () => Melody(Dulcimer, "D5 F#5 A5 D6", 0.03).EndingAt(0.4) },
        { "bear_jump", SoundLevels.Normal,
            () => Glide("D4", "A4", 0.16, 0.08).WithDecay() * 0.7 + Pop("A5").DelayedBy(0.08) * 0.7 + Pop("D6").DelayedBy(0.15) * 0.6 },
        { "bear_land", SoundLevels.Normal, () => Pop("D5") + Xylophone("A4").EndingAt(0.2) * 0.7 + Glass("D6").EndingAt(0.3) * 0.3 },
        { "boostBomb", SoundLevels.Strong, () => Whoosh(400, 1800, 0.3, 0.9) * 0.6 + Boom("D3", 0.7).DelayedBy(0.26) + Sparkle(0.5, 8).DelayedBy(0.3) * 0.6 },
        { "boostColorReplace", SoundLevels.Normal, () => Melody(Glass, "D5 E5 F#5 A5 B5 D6 E6 F#6 A6", 0.055) + Whoosh(600, 3200, 0.6) * 0.25 },
        { "getStarIngr", SoundLevels.Normal, () => Melody(Bell, "A5 D6 A6", 0.08).EndingAt(1) + Sparkle(0.3, 6).DelayedBy(0.2) * 0.5 },

        { "star", SoundLevels.Strong, "D5 F#5 A5",
            note => (Bell(note) + Bell(note * 2).DelayedBy(0.09) * 0.8 + Sparkle(0.4, 7).DelayedBy(0.15) * 0.5).WithReverb(0.2, 0.6) },
        { "praise_1", SoundLevels.Strong, () => (Melody(Dulcimer, "A5 D6", 0.1) + Melody(Bell, "D5+F#5", 1).DelayedBy(0.1) * 0.5).WithReverb(0.2, 0.7) },
        { "praise_2", SoundLevels.Strong, () => (Melody(Dulcimer, "F#5 A5 D6", 0.09) + Melody(Bell, "D5+A5", 1).DelayedBy(0.18) * 0.6).WithReverb(0.2, 0.7) },
        { "praise_3", SoundLevels.Strong, () =>
            (Melody(Dulcimer, "D5 F#5 A5 D6", 0.08) + Melody(Bell, "D5+F#5+A5", 1).DelayedBy(0.24) * 0.6 + Sparkle(0.5, 8).DelayedBy(0.24) * 0.5)
                .WithReverb(0.2, 0.7) },
        { "praise_4", SoundLevels.Strong + 1, () => (Melody(Dulcimer, "D5 E5 F#5 A5 B5 D6~ - - -", 0.07)
            + (Melody(Bell, "D5+A5+F#6", 1) * 0.6 + Sparkle(0.7, 14) * 0.6 + DrumSound("T") * 0.7).DelayedBy(0.35)).WithReverb(0.2, 0.7) },

        { "complete_1", SoundLevels.Strong,
            () => (Melody(Dulcimer, "A4+D5 F#5 A5 - D5+F#5+D6", 0.11) + Sparkle(0.5, 8).DelayedBy(0.45) * 0.5).WithReverb(0.2, 0.7) },
        { "complete_2", SoundLevels.VeryStrong + 1, CreateWinFanfare },
        { "gameOver_1", SoundLevels.Normal, () => Melody(Dulcimer, "A5 - G5 F#5 - E5 D4+A4+D5", 0.17).WithReverb(0.2, 0.7) },
        { "gameOver_2", SoundLevels.Normal, () =>
            (Melody(Lute, "D4+F#4+A4 - - G3+Bb4+D5 - - D3+F#4+A4", 0.16) + Melody(Glass, "F#5 - - D5 - - A5", 0.16) * 0.3).WithReverb(0.25, 1.2) },
    };

    /// <summary>The fanfare after a won level: a melody over the chords D, G and A, which ends on a long, quickly repeated note.</summary>
    private static Sound CreateWinFanfare()
    {
        const double step = 0.15;
        return (Melody(Dulcimer, "D5 F#5 A5 B5 - G5 C#6 - A5 D6~ - - - - -", step)
            + Melody(Lute, "D4+A4 - - G3+B4+D5 - - A3+C#5+E5 - - D3+A4+D5+F#5", step) * 0.8
            + Melody(Bell, "- - - - - - - - - D5+A5+F#6", step) * 0.6
            + DrumRhythm("T - k T - k T k k T", step) * 0.7
            + SustainedMelody(Bass, "D3 - - G2 - - A2 - - D3", step) * 0.35
            + (Sparkle(0.9, 18) * 0.5 + BellTree(1.4)).DelayedBy(9 * step)).WithReverb(0.25, 0.9);
    }
}
