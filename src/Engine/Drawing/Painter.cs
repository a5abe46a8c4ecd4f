using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The one door to a picture. Sprites of one sheet are gathered and drawn together; whatever else is asked for
/// comes after them, so the order on the picture is always the order of the calls.
/// </summary>
/// <remarks>
/// Places are in the current coordinates: the object's own, y up, for a renderer in the world; pixels, y down, on the screen.
/// A rectangle's top is where a picture's top goes, so in the world it is the greater y.
/// </remarks>
public sealed unsafe partial class Painter : IDisposable
{
    internal static readonly SKSamplingOptions Sampling = new(SKFilterMode.Linear, SKMipmapMode.None);
    internal static readonly SKSamplingOptions Averaged = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

    private struct State
    {
        public Matrix3x2 Matrix;
        public SKRect Clip;
        public bool Clipped;
        public float Alpha;
        public bool Grey;

        /// <summary>Saves on the canvas that this state stands on: round clips and layers.</summary>
        public int Level;
    }

    private readonly SKPaint plain = new();
    private readonly SKPaint single = new();
    private readonly SKPaint shape = new() { IsAntialias = true };
    private readonly SKPaint layer = new();
    private readonly SKRoundRect round = new();

    private readonly SKColorFilter grey = SKColorFilter.CreateColorMatrix(
    [
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0, 0, 0, 1, 0,
    ]);

    private SKCanvas canvas = null!;
    private Textures textures = null!;
    private State[] states = new State[16];
    private int depth;
    private State now;
    private SKRect? applied;
    private Fingerprint print;

    /// <summary>Nothing is drawn, only its fingerprint is taken.</summary>
    private bool dry;

    /// <summary>From the current coordinates to pixels of the picture.</summary>
    public Matrix3x2 Transform
    {
        get => now.Matrix;
        set => now.Matrix = value;
    }

    /// <summary>What colours are to be multiplied with. Everything here does it by itself; only users of <see cref="Canvas"/> must.</summary>
    public float Alpha => now.Alpha;

    /// <summary>The part of the picture, in pixels, that can still be drawn on.</summary>
    public SKRect Visible => now.Clip;

    /// <summary>Of all that was drawn since the beginning of the picture.</summary>
    internal ulong Print => print.Value;

    /// <summary>
    /// The canvas in the current coordinates, for what the painter can't do itself, such as text.
    /// Ask for it again after other calls, and leave its saves balanced. Only after <see cref="IsWanted{T}"/>.
    /// </summary>
    internal SKCanvas Canvas
    {
        get
        {
            Flush();
            ApplyClip();
            var m = now.Matrix;
            canvas.SetMatrix(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
            return canvas;
        }
    }

    internal void Begin(SKCanvas canvas, Textures textures, Vector2 size)
    {
        this.canvas = canvas;
        Begin(textures, size, canvas.SaveCount);
    }

    /// <summary>Until the end nothing is drawn: all that is wanted is the <see cref="Print"/>.</summary>
    internal void BeginDry(Textures textures, Vector2 size)
    {
        Begin(textures, size, 0);
        dry = true;
    }

    private void Begin(Textures textures, Vector2 size, int level)
    {
        this.textures = textures;
        depth = 0;
        applied = null;
        print = default;
        now = new State { Matrix = Matrix3x2.Identity, Clip = new SKRect(0, 0, size.X, size.Y), Alpha = 1, Level = level };
    }

    internal void End()
    {
        Restore(0);
        if (dry)
        {
            dry = false;
            return;
        }
        Flush();
        canvas.RestoreToCount(now.Level);
        canvas.ResetMatrix();
    }

    // ---- state

    /// <summary>What is changed until the scope ends is then taken back: <c>using (painter.Save()) { ... }</c></summary>
    public Scope Save()
    {
        if (depth == states.Length) Array.Resize(ref states, depth * 2);
        states[depth] = now;
        return new Scope(this, depth++);
    }

    public void Move(float x, float y) => Concat(Matrix3x2.CreateTranslation(x, y));

    public void Scale(float x, float y) => Concat(Matrix3x2.CreateScale(x, y));

    /// <summary>Goes over to the coordinates that <paramref name="matrix"/> leads out of.</summary>
    public void Concat(in Matrix3x2 matrix) => now.Matrix = matrix * now.Matrix;

    /// <summary>Makes all that follows more transparent, each thing by itself.</summary>
    public void Fade(float alpha) => now.Alpha *= alpha;

    /// <summary>Sprites that follow lose their colours.</summary>
    public void Bleach() => now.Grey = true;

    /// <summary>Lets only the rectangle be drawn on. Upright rectangles cost nothing.</summary>
    public void Clip(SKRect area)
    {
        if (now.Matrix is not { M12: 0, M21: 0 })
        {
            if (!Begins(area)) return;
            Canvas.Save();
            canvas.ClipRect(area.Standardized, SKClipOperation.Intersect, antialias: true);
            Stand();
            return;
        }
        var (a, b) = (Vector2.Transform(new(area.Left, area.Top), now.Matrix), Vector2.Transform(new(area.Right, area.Bottom), now.Matrix));
        var pixels = new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
        now.Clip = SKRect.Intersect(now.Clip, pixels);
        now.Clipped = true;
    }

    public void Clip(SKRect area, float radius)
    {
        Clip(area);
        if (radius <= 0 || !Begins((area, radius))) return;
        Canvas.Save();
        round.SetRect(area.Standardized, radius, radius);
        canvas.ClipRoundRect(round, SKClipOperation.Intersect, antialias: true);
        Stand();
    }

    /// <summary>
    /// Draws all that follows as one picture that is then laid over with some transparency, so that its parts don't shine
    /// through each other. Costs in proportion to the area.
    /// </summary>
    public void Layer(SKRect area, float alpha)
    {
        alpha *= now.Alpha;
        now.Alpha = 1;
        if (!Begins((area, alpha))) return;
        layer.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255));
        Canvas.SaveLayer(area.Standardized, layer);
        Stand();
    }

    /// <summary>Something begins that holds until its scope ends; false when it needn't be drawn.</summary>
    private bool Begins<T>(in T what) where T : unmanaged
    {
        if (IsWanted(what)) return true;
        now.Level++;
        return false;
    }

    private void Stand()
    {
        now.Level = canvas.SaveCount;
        applied = null;
    }

    private void Restore(int to)
    {
        if (depth <= to) return;
        depth = to;
        if (states[to].Level != now.Level)
        {
            print.Add(to);
            if (!dry)
            {
                Flush();
                canvas.RestoreToCount(states[to].Level);
                applied = null;
            }
        }
        now = states[to];
    }

    private void ApplyClip() => ApplyClip(now.Clipped ? now.Clip : null);

    private void ApplyClip(SKRect? wanted)
    {
        if (wanted != applied)
        {
            canvas.RestoreToCount(now.Level);
            canvas.ResetMatrix();
            if (wanted is { } clip)
            {
                canvas.Save();
                canvas.ClipRect(clip);
            }
            applied = wanted;
        }
        else canvas.ResetMatrix();
    }

    /// <summary>Takes the fingerprint of something at the current place; false when it needn't be drawn.</summary>
    /// <param name="what">All that its looks depend on, as a value without gaps between its fields.</param>
    internal bool IsWanted<T>(in T what) where T : unmanaged
    {
        print.Add(now.Matrix);
        print.Add(now.Clip);
        print.Add(what);
        return !dry;
    }

    // ---- shapes

    public void Rect(SKRect area, Color color, float radius = 0)
    {
        color = color.WithAlpha(color.A * now.Alpha);
        if (!IsWanted((area, color, radius))) return;
        shape.Color = color;
        if (radius > 0) Canvas.DrawRoundRect(area.Standardized, radius, radius, shape);
        else Canvas.DrawRect(area.Standardized, shape);
    }

    public void Dispose()
    {
        plain.Dispose();
        single.Dispose();
        shape.Dispose();
        layer.Dispose();
        round.Dispose();
        grey.Dispose();
    }

    public readonly ref struct Scope
    {
        private readonly Painter painter;
        private readonly int depth;

        internal Scope(Painter painter, int depth) => (this.painter, this.depth) = (painter, depth);

        public void Dispose() => painter.Restore(depth);
    }
}
