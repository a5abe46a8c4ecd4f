/*
 * Composes two tunes as text and renders them to sound. Each method first sets out phrases of
 * melody and the chord names that belong to them, then adds rests and drum bars, and finally
 * strings these together, part by part, in a StereoMix whose Render gives the result. The order of
 * the phrases in chords is the plan of the tune, and rests hold the place of phrases in which a
 * part is silent. MusicTracks states the length of each tune in steps separately, so adding or
 * removing bars here means changing the count there.
 */
using static SoundMaker.Recipes.AccompanimentWriter;

namespace SoundMaker.Recipes;

/// <summary>The music of the main page, the map and the festival. Its melodies stand out more than those of the levels.</summary>
internal static class MusicOutsideLevels
{
    /// <summary>A walking tune for the main page and the map, with a part in a Persian mode.</summary>
    public static Sound[] CreateMapTune(double stepSeconds)
    {
        // Words between two bar lines make up six steps, with "-" taking a step of its own. Here
        // answer and garden have 16 bars and the other melodies eight, and each has one chord a
        // bar under the matching name. With home counted twice, chords has 72 bars, or 432 steps,
        // which is 86.4 s at the 0.2 s a step that MusicTracks passes. The space at the end of
        // each chord string matters: without it, "A7" and the following "D" would join into "A7D".
        const string
            open = "F#5 - E5 F#5 G5 - | A5 - - F#5 - - | G5 - F#5 G5 A5 - | B5 - - G5 - - |"
                + "A5 - G5 F#5 E5 - | F#5 - E5 D5 - - | E5 - F#5 G5 F#5 E5 | E5~ - - - - - |",
            close = "F#5 - E5 F#5 G5 - | A5 - - D6 - - | B5 - A5 B5 G5 - | G5/F#5 - - E5 - - |"
                + "A5 - G5 F#5 E5 - | F#5 - E5 D5 E5 F#5 | G5 - E5 C#5 - E5 | D5~ - - - - - |",
            answer = "B4 - A4 B4 D5 - | E5 - D5 B4 - - | A4 - B4 A4 F#4 - | A4 - - - - - |"
                + "G4 - F#4 G4 B4 - | D5 - B4 G4 - - | A4 - G4 A4 C#5 - | E5 - - - - - |"
                + "B4 - A4 B4 D5 - | E5 - D5 C#5 - - | D5 - C#5 D5 F#5 - | F#5 - E5 D5 - - |"
                + "E5 - D5 E5 G5 - | G5 - E5 C#5 - - | D5 - - A4 - - | D5 - - - - - |",
            // This part is in a Persian mode, so its B flats (Bb) are intended.
            mode = "A5 - Bb5 A5 G5 - | A5~ - - - - - | Bb5 - A5 Bb5 D6 - | C#6 - Bb5 A5 - - |"
                + "G5 - A5 Bb5 A5 G5 | F#5 - G5 A5 - - | G5 - F#5 E5 F#5 G5 | A5~ - - - - - |",
            garden = "D5 - C#5 B4 - - | C#5 - - A4 - - | B4 - C#5 D5 - G5 | F#5 - - D5 - - |"
                + "E5 - F#5 G5 - E5 | F#5 - D5 B4 - - | D5 - E5 D5 B4 G4 | A4 - - - - - |"
                + "D5 - C#5 B4 - F#5 | F#5 - E5 C#5 - - | D5 - E5 G5 - B5 | A5 - - F#5 - - |"
                + "G5 - F#5 E5 - G5 | E5 - D5 C#5 - E5 | D5 - E5 F#5 - A5 | D5 - - - - - |",
            home = "B5 - A5 B5 D6 - | C#6 - B5 A5 - - | A5 - F#5 A5 D6 - | D6 - C#6 B5 - - |"
                + "G5 - A5 B5 A5 G5 | A5 - G5 E5 - C#5 | D5 - F#5 A5 F#5 D5 | D5~ - - - - - |",
            openChords = "D D G Em A7 D Em A7 ", closeChords = "D D G Em A7 Bm A7 D ",
            answerChords = "G G D D Em Em A7 A7 G A7 D Bm Em A7 D D ", modeChords = "A A Gm A Gm D Em A7 ",
            gardenChords = "Bm F#m G D Em Bm G A7 Bm F#m G D Em A7 D D ", homeChords = "G A7 D Bm Em A7 D D ",
            chords = openChords + closeChords + answerChords + modeChords + gardenChords + homeChords + homeChords;
        // Both beats come to eight bars, the first as two bars four times, the second as four bars
        // twice, so that they can be exchanged phrase by phrase.
        string rest = WriteRests(6),
            lightBeat = RepeatLine(4, "T - - c+j - - | t - c+j - c - |"),
            walkingBeat = RepeatLine(2, "T - k+j t k+j - | T - k+j t k+j c | T - k+j t k+j - | T c k+j t k+j k |");

        // The lead passes between the parts: the dulcimer plays open and close, then rests while
        // the lute has answer. In garden, the reed flute and a lute at half the pitch, an octave
        // lower, take over. The drums follow the same plan in nine phrases: light for open,
        // walking for close and answer, light again for mode and garden, and walking for both
        // rounds of home. When a phrase moves, its rests, chords and drums must move along.
        return new StereoMix
        {
            { Melody(Dulcimer, open + close + rest + rest + mode + rest + rest + home + home, stepSeconds, beat: 3), 1, -0.25 },
            { Melody(Lute, rest + rest + answer + rest + rest + rest + rest + rest + home, stepSeconds, beat: 3), 0.9, 0.3 },
            { Melody(note => Lute(note * 0.5), rest + rest + rest + rest + mode + garden + home, stepSeconds, beat: 3), 0.6, 0.3 },
            { SustainedMelody(ReedFlute, rest + rest + rest + rest + rest + garden, stepSeconds, beat: 3), 0.6, -0.2 },
            { SustainedMelody(Fiddle,
                RepeatLine(4, rest) + WriteChords(modeChords, "3 - - - - -") + rest + rest + WriteChords(openChords + closeChords, "3 - - - - -"), stepSeconds),
                0.17, 0.1 },
            { Melody(Lute, WriteChords(chords, "- - 12 3 12 -", "- - 23 1 23 4"), stepSeconds, beat: 3), 0.4, 0.45 },
            { Melody(Dulcimer, rest + rest + WriteChords(answerChords, "1 2 3 4 3 2", "1 3 2 4 5 4"), stepSeconds, beat: 3), 0.4, -0.5 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 0 - -", "0 - - 1 - 0"), stepSeconds), 0.4, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - - - -", "0 - - 1 - -"), stepSeconds), 0.5, 0 },
            { DrumRhythm(lightBeat + RepeatLine(3, walkingBeat) + RepeatLine(3, lightBeat) + RepeatLine(2, walkingBeat), stepSeconds), 0.6, 0.1 },
        }.Render(0.3, 1.3);
    }

    /// <summary>A lively round dance with clapping hands, for the festival (an event on the map).</summary>
    public static Sound[] CreateFestivalTune(double stepSeconds)
    {
        // All three melodies have eight bars, and chords lines up seven such phrases: 56 bars, or
        // 336 steps. In mode, the Gm chords fall on bars with a B flat in the melody, such as the
        // second, "Bb5 - A5 G5 - -", so melody and chords should be edited together.
        const string
            dance = "D5 - D5 E5 F#5 - | A5 - F#5 E5 D5 - | B5 - B5 A5 G5 - | A5 - - E5 - - |"
                + "F#5 - F#5 G5 A5 - | B5 - A5 G5 - - | G5 - F#5 E5 C#5 - | D5 - - D5 - - |",
            turn = "D6 - D6 C#6 B5 - | C#6 - A5 F#5 - - | B5 - B5 A5 G5 - | A5 - F#5 D5 - - |"
                + "G5 - G5 F#5 E5 - | E5 - F#5 G5 E5 C#5 | D5 - F#5 A5 - - | D6~ - - - - - |",
            mode = "A5 - A5 Bb5 A5 - | Bb5 - A5 G5 - - | C#6 - C#6 D6 C#6 - | D6 - C#6 Bb5 - - |"
                + "A5 - A5 Bb5 C#6 - | D6 - C#6 Bb5 A5 - | G5 - F#5 E5 F#5 G5 | A5~ - - - - - |",
            danceChords = "D D G A7 D G A7 D ", turnChords = "Bm F#m G D Em A7 D D ", modeChords = "A Gm A Gm A Gm Em A7 ",
            chords = danceChords + danceChords + turnChords + danceChords + modeChords + turnChords + danceChords;
        // Two bars played four times fill a phrase of eight bars, as long as each melody above.
        string rest = WriteRests(6),
            danceBeat = RepeatLine(4, "T+j - k T+p k j | T+j - k T+p k k |"),
            clappingBeat = RepeatLine(4, "T+p - k p k - | T+p - k p j p |");

        // In the fourth phrase the dulcimer rests and the lute plays dance at full pitch;
        // elsewhere a lute doubles the tune an octave lower. The bell sounds only in the two
        // turns. The clapping beat comes after four phrases of the dance beat, which puts it under
        // mode.
        return new StereoMix
        {
            { Melody(Dulcimer, dance + dance + turn + rest + mode + turn + dance, stepSeconds, beat: 3), 1, -0.25 },
            { Melody(note => Lute(note * 0.5), rest + dance + turn + rest + mode + turn + dance, stepSeconds, beat: 3), 0.7, 0.3 },
            { Melody(Lute, rest + rest + rest + dance, stepSeconds, beat: 3), 1, 0.3 },
            { Melody(Bell, rest + rest + turn + rest + rest + turn, stepSeconds, beat: 3), 0.2, 0 },
            { SustainedMelody(Fiddle, rest + rest + WriteChords(turnChords, "3 - - - - -") + rest + WriteChords(modeChords + turnChords, "3 - - - - -"),
                stepSeconds), 0.17, 0.1 },
            { Melody(Lute, WriteChords(chords, "- - 123 1 123 -", "- - 234 - 234 1"), stepSeconds, beat: 3), 0.35, 0.5 },
            { SustainedMelody(BassLute, WriteChords(chords, "0 - - 1 - -", "0 - 0 1 - -"), stepSeconds), 0.45, 0 },
            { SustainedMelody(Bass, WriteChords(chords, "0 - - 1 - -"), stepSeconds), 0.5, 0 },
            { DrumRhythm(RepeatLine(4, danceBeat) + clappingBeat + RepeatLine(2, danceBeat), stepSeconds), 0.5, 0.1 },
        }.Render(0.25, 1.1);
    }
}
