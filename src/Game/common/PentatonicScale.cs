namespace Tarnvik.Common;

/// <summary>Pitch factors of a five-note scale. Sounds that rise along this scale stay in tune with the background music.</summary>
public static class PentatonicScale
{
    private static readonly float[] pitchFactors = [1, 1.122f, 1.26f, 1.498f, 1.682f];

    /// <summary>Returns the pitch for one sound in a rising series. After the highest note, the series cycles through the three highest notes.</summary>
    public static float GetRisingPitch(int noteIndex, int highestNoteIndex) =>
        Pitch(noteIndex <= highestNoteIndex ? noteIndex : highestNoteIndex - noteIndex % 3);

    public static float Pitch(int noteIndex) => pitchFactors[noteIndex % pitchFactors.Length] * (1 << noteIndex / pitchFactors.Length);
}
