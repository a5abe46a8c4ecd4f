namespace Tarnvik.Common;

/// <summary>The five notes that effects share with the music, as factors of a pitch. Whatever climbs over them stays in tune.</summary>
public static class PentatonicScale
{
    private static readonly float[] notes = [1, 1.122f, 1.26f, 1.498f, 1.682f];

    /// <summary>The pitch of a row of sounds that climbs. A long one dances on the highest notes.</summary>
    public static float RisingPitch(int step, int top) => Pitch(step <= top ? step : top - step % 3);

    public static float Pitch(int step) => notes[step % notes.Length] * (1 << step / notes.Length);
}
