using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>Darkens the board behind two combined colour bombs until they explode.</summary>
internal sealed class BoardDimmer
{
    private const float DefaultMaxOpacity = 0.68f;

    private BoardBounds boardBounds;
    private float age, duration, fadeOutStartOpacity;
    private long startFrameNumber;

    public bool IsActive => duration > 0;

    private static float MaxOpacity => DefaultMaxOpacity * Math.Clamp(DestructionJuice.Strength, 0, 1);

    public float Opacity
    {
        get
        {
            if (age >= duration) return 0;
            if (fadeOutStartOpacity > 0) return fadeOutStartOpacity * Interpolation.SmoothStepDown(0.08f, duration, age);
            return Interpolation.SmoothStep(age / 0.07f) * Interpolation.SmoothStepDown(duration - 0.12f, duration, age) * MaxOpacity;
        }
    }

    /// <param name="seconds">How long the two colour bombs are shown before they explode.</param>
    public void Begin(float seconds, BoardBounds boardBounds)
    {
        this.boardBounds = boardBounds;
        Restart(0.045f, seconds < 0.08f ? 0.23f : MathF.Min(seconds, 0.4f) + 0.15f, 0);
    }

    /// <summary>
    /// Fades out the dark overlay on the board when the colour bombs explode. The fade starts at full darkness, even if the overlay was lighter before.
    /// </summary>
    public void FadeOutDimming()
    {
        if (IsActive) Restart(0, 0.45f, MathF.Max(Opacity, MaxOpacity));
    }

    private void Restart(float age, float duration, float fadeOutStartOpacity)
    {
        this.age = age;
        this.duration = duration;
        this.fadeOutStartOpacity = fadeOutStartOpacity;
        startFrameNumber = World.Current.Clock.FrameNumber;
    }

    public void Advance(float seconds)
    {
        if (!IsActive) return;
        if (startFrameNumber != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= duration || !DestructionJuice.SyncImpact) Clear();
    }

    public void Clear() => age = duration = fadeOutStartOpacity = 0;

    /// <summary>The centre and half the size of the darkened area, which extends far beyond the board.</summary>
    public (Vector2 Middle, Vector2 Half) Area
    {
        get
        {
            var size = boardBounds.Max - boardBounds.Min;
            return ((boardBounds.Min + boardBounds.Max) / 2,
                new Vector2(MathF.Max(4 * size.X, 64 * boardBounds.CellSize), 1.5f * (size.Y + 0.4f * boardBounds.CellSize)));
        }
    }

    public void Fill(Mesh mesh)
    {
        var opacity = Opacity;
        if (opacity <= 0.001f) return;
        var (middle, half) = Area;
        SKColor dark = Color.Black.WithAlpha(opacity);
        var first = mesh.AddVertex(middle - half, dark);
        mesh.AddVertex(middle + half * new Vector2(1, -1), dark);
        mesh.AddVertex(middle + half, dark);
        mesh.AddVertex(middle + half * new Vector2(-1, 1), dark);
        mesh.AddQuad(first, first + 1, first + 2, first + 3);
    }
}
