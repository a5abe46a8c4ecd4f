namespace Tarnvik.Common;

/// <summary>The five notes that effects share with the music, as factors of a pitch. Whatever climbs over them stays in tune.</summary>
public static class Notes
{
    private static readonly float[] notes = [1, 1.122f, 1.26f, 1.498f, 1.682f];

    public static float Pitch(int step) => notes[step % notes.Length] * (1 << step / notes.Length);
}
