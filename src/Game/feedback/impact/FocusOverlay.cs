/*
 * Darkens the board with one translucent rectangle. Begin starts a pose, Release swaps it for a
 * fade-out, and Advance ages whichever runs and clears it at its end. Opacity is worked out anew
 * from age, life and releasedFrom at each read, and Fill turns it into four corners.
 */
using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>The board grows dark behind two colour bombs until they go off.</summary>
internal sealed class FocusOverlay
{
    private const float Darkness = 0.68f;

    /// <summary>
    /// Area reads this, so Begin has to set it before anything is drawn; Release and Clear keep it.
    /// </summary>
    private BoardFrame frame;
    private float age, life, releasedFrom;
    private long changedFrame;

    public bool IsOn => life > 0;

    private static float Full => Darkness * Math.Clamp(DestructionJuice.Strength, 0, 1);

    public float Opacity
    {
        get
        {
            if (age >= life) return 0;
            // Above zero, releasedFrom marks the fade-out, which starts at that opacity instead of
            // ramping up.
            if (releasedFrom > 0) return releasedFrom * Ramp.Fade(0.08f, life, age);
            return Ramp.Smooth(age / 0.07f) * Ramp.Fade(life - 0.12f, life, age) * Full;
        }
    }

    /// <param name="seconds">How long the pair poses.</param>
    public void Begin(float seconds, BoardFrame frame)
    {
        this.frame = frame;
        // A pose of 0.3 seconds gives a life of 0.45, and one of 1 second is capped at 0.55.
        Set(0.045f, seconds < 0.08f ? 0.23f : MathF.Min(seconds, 0.4f) + 0.15f, 0);
    }

    /// <summary>The pair goes off: once more quite dark, then clear.</summary>
    public void Release()
    {
        // Opacity is read before Set overwrites the state it depends on.
        if (IsOn) Set(0, 0.45f, MathF.Max(Opacity, Full));
    }

    private void Set(float age, float life, float releasedFrom)
    {
        this.age = age;
        this.life = life;
        this.releasedFrom = releasedFrom;
        changedFrame = World.Current.Clock.FrameNumber;
    }

    public void Advance(float seconds)
    {
        if (!IsOn) return;
        // The frame that called Set adds no time, so a new phase is first drawn at its starting
        // age.
        if (changedFrame != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= life || !DestructionJuice.SyncImpact) Clear();
    }

    public void Clear() => age = life = releasedFrom = 0;

    /// <summary>Far beyond the board to both sides, so that nothing beside it stays bright.</summary>
    public (Vector2 Middle, Vector2 Half) Area
    {
        get
        {
            var size = frame.High - frame.Low;
            return ((frame.Low + frame.High) / 2, new Vector2(MathF.Max(4 * size.X, 64 * frame.Cell), 1.5f * (size.Y + 0.4f * frame.Cell)));
        }
    }

    public void Fill(Mesh mesh)
    {
        var opacity = Opacity;
        if (opacity <= 0.001f) return;
        var (middle, half) = Area;
        SKColor dark = Color.Black.WithAlpha(opacity);
        var first = mesh.Add(middle - half, dark);
        mesh.Add(middle + half * new Vector2(1, -1), dark);
        mesh.Add(middle + half, dark);
        mesh.Add(middle + half * new Vector2(-1, 1), dark);
        mesh.Quad(first, first + 1, first + 2, first + 3);
    }
}
