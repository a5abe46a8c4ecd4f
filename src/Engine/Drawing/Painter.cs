using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The one door to a picture. What is asked for goes into a <see cref="Sketch"/> in the order of the calls, and is drawn
/// wherever that differs from the sketch before.
/// </summary>
/// <remarks>
/// Places are in the current coordinates: the object's own, y up, for a renderer in the world; pixels, y down, on the screen.
/// A rectangle's top is where a picture's top goes, so in the world it is the greater y.
/// </remarks>
public sealed partial class Painter
{
    private struct State
    {
        public Matrix3x2 Matrix;
        public SKRect Clip;
        public bool Clipped;
        public float Alpha;
        public bool Grey;

        /// <summary>How much larger than it will stay.</summary>
        public float Growth;

        /// <summary>The number of holes and layers that this state lies in, and their fingerprint.</summary>
        public int Level;

        public Fingerprint Within;
    }

    private readonly Sketch sketch;
    private readonly Changes changes;
    private readonly Textures textures;
    private readonly FreshWords freshWords;
    private readonly SKRect whole;
    private State[] states = new State[16];
    private int depth;
    private State now;

    internal Painter(Sketch sketch, Changes changes, Textures textures, FreshWords freshWords, Vector2 pixels)
    {
        this.sketch = sketch;
        this.changes = changes;
        this.textures = textures;
        this.freshWords = freshWords;
        whole = new SKRect(0, 0, pixels.X, pixels.Y);
        now = new State { Matrix = Matrix3x2.Identity, Clip = whole, Alpha = 1, Growth = 1 };
    }

    /// <summary>From the current coordinates to pixels of the picture.</summary>
    public Matrix3x2 Transform
    {
        get => now.Matrix;
        set => now.Matrix = value;
    }

    /// <summary>What colours are to be multiplied with. Everything here does it by itself.</summary>
    public float Alpha => now.Alpha;

    /// <summary>The part of the picture, in pixels, that can still be drawn on.</summary>
    public SKRect Visible => now.Clip;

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

    /// <summary>All that follows is in motion, and so many times as large as it will stay. The coordinates know that already.</summary>
    internal void Grow(float by) => now.Growth *= by;

    /// <summary>Sprites that follow lose their colours.</summary>
    public void Bleach() => now.Grey = true;

    /// <summary>Lets only the rectangle be drawn on. Upright rectangles cost nothing.</summary>
    public void Clip(SKRect area)
    {
        if (now.Matrix is not { M12: 0, M21: 0 })
        {
            Open(StrokeKind.Hole, new Box(area.Standardized, 0, default));
            return;
        }
        now.Clip = SKRect.Intersect(now.Clip, Upright(area));
        now.Clipped = true;
    }

    /// <summary>An area in pixels, where the coordinates aren't turned.</summary>
    private SKRect Upright(SKRect area)
    {
        var (a, b) = (Vector2.Transform(new(area.Left, area.Top), now.Matrix), Vector2.Transform(new(area.Right, area.Bottom), now.Matrix));
        return new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    public void Clip(SKRect area, float radius)
    {
        Clip(area);
        if (radius > 0) Open(StrokeKind.Hole, new Box(area.Standardized, radius, default));
    }

    /// <summary>
    /// Draws all that follows as one picture that is then laid over with some transparency, so that its parts don't shine
    /// through each other. Costs in proportion to the area.
    /// </summary>
    /// <param name="still">Not 0: what this number had on its first picture stays there as long as it fades.</param>
    public void Layer(SKRect area, float alpha, int still = 0)
    {
        alpha *= now.Alpha;
        now.Alpha = 1;
        Open(StrokeKind.Layer, new Box(area.Standardized, 0, SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255)), still));
    }

    /// <summary>Something begins that holds until its scope ends. It changes the picture only where something is drawn in it.</summary>
    private void Open(StrokeKind kind, Box box)
    {
        var stroke = Here(kind, sketch.Add(box), box.Area);
        sketch.Strokes.Add(stroke);
        now.Within = PrintOf(stroke, box);
        now.Level++;
        // It also shows where its things have been.
        if (box.Still != 0) changes.Note(stroke.Reach, now.Within);
    }

    private void Restore(int to)
    {
        if (depth <= to) return;
        depth = to;
        for (var level = now.Level; level > states[to].Level; level--) sketch.Strokes.Add(new Stroke { Kind = StrokeKind.End });
        now = states[to];
    }

    // ---- strokes

    public void Rect(SKRect area, Color color, float radius = 0) => Fill(area, color.WithAlpha(color.A * now.Alpha), radius);

    /// <summary>False: the words have to wait for a later picture.</summary>
    internal bool Takes(TextLayout layout, bool mayWait = true) => freshWords.Take(layout, mayWait);

    /// <param name="area">No letter reaches beyond it.</param>
    internal void Write(in Words words, SKRect area)
    {
        var (look, style) = (new Fingerprint(), words.Style);
        look.Add((words.Layout.Print, words.Color, words.Width, words.Align, words.Scale));
        // Not by its hash code: styles that differ in round numbers often share that.
        look.Add((style.Outline, style.Drop, style.OutlineColor, style.Foot ?? words.Color));
        var settled = now.Growth == 1 ? 0 : PixelsPerUnit / now.Growth;
        var index = sketch.Add(words with { Area = area, Print = look.Value, Settled = settled });
        Put(StrokeKind.Words, index, area, (look.Value, words.Alpha, settled > 0 ? 1 : 0));
    }

    private float PixelsPerUnit => new Vector2(now.Matrix.M11, now.Matrix.M12).Length();

    private void Fill(SKRect area, Color color, float radius)
    {
        if (color.A >= 1 && radius == 0 && now.Level == 0 && HidesAll(area)) Forget();
        var box = new Box(area.Standardized, radius, color);
        Put(StrokeKind.Box, sketch.Add(box), area, box);
    }

    private bool HidesAll(SKRect area)
    {
        if (now.Clip != whole || now.Matrix is not { M12: 0, M21: 0 }) return false;
        var pixels = Upright(area);
        // What is laid out over the whole window may miss its edge by a rounding.
        pixels.Inflate(0.01f, 0.01f);
        return pixels.Contains(whole);
    }

    /// <summary>Nothing of what came before will be seen: a curtain has fallen.</summary>
    private void Forget()
    {
        sketch.Clear();
        changes.Clear();
        freshWords.Forget();
    }

    private void Put<T>(StrokeKind kind, int index, SKRect area, in T looks) where T : unmanaged => Put(Here(kind, index, area), looks);

    /// <param name="looks">All that it depends on besides its place, as a value without gaps between its fields.</param>
    private void Put<T>(in Stroke stroke, in T looks) where T : unmanaged
    {
        if (stroke.Reach.IsEmpty) return;
        var print = PrintOf(stroke, looks);
        sketch.Strokes.Add(stroke with { Print = print.Value });
        changes.Note(stroke.Reach, print);
    }

    private Fingerprint PrintOf<T>(in Stroke stroke, in T looks) where T : unmanaged
    {
        var print = now.Within;
        print.Add((stroke.Kind, stroke.Clip.HasValue ? 1 : 0, stroke.Place, stroke.Clip ?? default));
        print.Add(looks);
        return print;
    }

    /// <summary>A stroke over an area in the current coordinates.</summary>
    private Stroke Here(StrokeKind kind, int index, SKRect area)
    {
        var m = now.Matrix;
        var middle = Vector2.Transform(new Vector2(area.MidX, area.MidY), m);
        var half = (Vector2.Abs(m.X * area.Width) + Vector2.Abs(m.Y * area.Height)) / 2;
        return new Stroke(kind, index, m, now.Clipped ? now.Clip : null, Seen(middle - half, middle + half));
    }

    /// <summary>What can be drawn on between two corners in pixels, with one more all round for soft edges.</summary>
    private SKRect Seen(Vector2 low, Vector2 high) => SKRect.Intersect(new SKRect(low.X - 1, low.Y - 1, high.X + 1, high.Y + 1), now.Clip);

    public readonly ref struct Scope
    {
        private readonly Painter painter;
        private readonly int depth;

        internal Scope(Painter painter, int depth) => (this.painter, this.depth) = (painter, depth);

        public void Dispose() => painter.Restore(depth);
    }
}
