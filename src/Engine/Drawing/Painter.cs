using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The one door to a picture. What is asked for goes into a <see cref="DisplayList"/> in the order of the calls, and is drawn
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
        public bool IsClipped;
        public float Alpha;
        public bool IsGrey;

        /// <summary>How much larger than it will stay.</summary>
        public float Growth;

        /// <summary>The number of holes and layers that this state lies in, and their fingerprint.</summary>
        public int Level;

        public Fingerprint EnclosingFingerprint;
    }

    private readonly DisplayList displayList;
    private readonly FrameDiff frameDiff;
    private readonly TextureCache textures;
    private readonly TextBudget textBudget;
    private readonly SKRect frameArea;
    private State[] states = new State[16];
    private int depth;
    private State state;

    internal Painter(DisplayList sketch, FrameDiff changes, TextureCache textures, TextBudget freshWords, Vector2 pixels)
    {
        this.displayList = sketch;
        this.frameDiff = changes;
        this.textures = textures;
        this.textBudget = freshWords;
        frameArea = new SKRect(0, 0, pixels.X, pixels.Y);
        state = new State { Matrix = Matrix3x2.Identity, Clip = frameArea, Alpha = 1, Growth = 1 };
    }

    /// <summary>From the current coordinates to pixels of the picture.</summary>
    public Matrix3x2 Transform
    {
        get => state.Matrix;
        set => state.Matrix = value;
    }

    /// <summary>What colours are to be multiplied with. Everything here does it by itself.</summary>
    public float Alpha => state.Alpha;

    /// <summary>The part of the picture, in pixels, that can still be drawn on.</summary>
    public SKRect Visible => state.Clip;

    // ---- state

    /// <summary>What is changed until the scope ends is then taken back: <c>using (painter.Save()) { ... }</c></summary>
    public Scope Save()
    {
        if (depth == states.Length) Array.Resize(ref states, depth * 2);
        states[depth] = state;
        return new Scope(this, depth++);
    }

    public void Move(float x, float y) => Concat(Matrix3x2.CreateTranslation(x, y));

    public void Scale(float x, float y) => Concat(Matrix3x2.CreateScale(x, y));

    /// <summary>Goes over to the coordinates that <paramref name="matrix"/> leads out of.</summary>
    public void Concat(in Matrix3x2 matrix) => state.Matrix = matrix * state.Matrix;

    /// <summary>Makes all that follows more transparent, each thing by itself.</summary>
    public void Fade(float alpha) => state.Alpha *= alpha;

    /// <summary>All that follows is in motion, and so many times as large as it will stay. The coordinates know that already.</summary>
    internal void MarkTemporaryScale(float by) => state.Growth *= by;

    /// <summary>Sprites that follow lose their colours.</summary>
    public void UseGreyscale() => state.IsGrey = true;

    /// <summary>Lets only the rectangle be drawn on. Upright rectangles cost nothing.</summary>
    public void Clip(SKRect area)
    {
        if (state.Matrix is not { M12: 0, M21: 0 })
        {
            OpenGroup(DrawCommandKind.Clip, new Box(area.Standardized, 0, default));
            return;
        }
        state.Clip = SKRect.Intersect(state.Clip, ToPixelRect(area));
        state.IsClipped = true;
    }

    /// <summary>An area in pixels, where the coordinates aren't turned.</summary>
    private SKRect ToPixelRect(SKRect area)
    {
        var (a, b) = (Vector2.Transform(new(area.Left, area.Top), state.Matrix), Vector2.Transform(new(area.Right, area.Bottom), state.Matrix));
        return new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    public void Clip(SKRect area, float radius)
    {
        Clip(area);
        if (radius > 0) OpenGroup(DrawCommandKind.Clip, new Box(area.Standardized, radius, default));
    }

    /// <summary>
    /// Draws all that follows as one picture that is then laid over with some transparency, so that its parts don't shine
    /// through each other. Costs in proportion to the area.
    /// </summary>
    /// <param name="still">Not 0: what this number had on its first picture stays there as long as it fades.</param>
    public void Layer(SKRect area, float alpha, int still = 0)
    {
        alpha *= state.Alpha;
        state.Alpha = 1;
        OpenGroup(DrawCommandKind.Layer, new Box(area.Standardized, 0, SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255)), still));
    }

    /// <summary>Something begins that holds until its scope ends. It changes the picture only where something is drawn in it.</summary>
    private void OpenGroup(DrawCommandKind kind, Box box)
    {
        var stroke = CreateCommand(kind, displayList.Add(box), box.Area);
        displayList.Commands.Add(stroke);
        state.EnclosingFingerprint = FingerprintOf(stroke, box);
        state.Level++;
        // It also shows where its things have been.
        if (box.SnapshotId != 0) frameDiff.Add(stroke.PixelBounds, state.EnclosingFingerprint);
    }

    private void Restore(int to)
    {
        if (depth <= to) return;
        depth = to;
        for (var level = state.Level; level > states[to].Level; level--) displayList.Commands.Add(new DrawCommand { Kind = DrawCommandKind.End });
        state = states[to];
    }

    // ---- strokes

    public void Rect(SKRect area, Color color, float radius = 0) => Fill(area, color.WithAlpha(color.A * state.Alpha), radius);

    /// <summary>False: the words have to wait for a later picture.</summary>
    internal bool TryReserveText(TextLayout layout, bool mayWait = true) => textBudget.TryReserve(layout, mayWait);

    /// <param name="area">No letter reaches beyond it.</param>
    internal void AddText(in DrawnText words, SKRect area)
    {
        var (look, style) = (new Fingerprint(), words.Style);
        look.Add((words.Layout.Fingerprint, words.Color, words.Width, words.Align, words.Scale));
        // Not by its hash code: styles that differ in round numbers often share that.
        look.Add((style.Outline, style.ShadowDistance, style.OutlineColor, style.BottomColor ?? words.Color));
        var settled = state.Growth == 1 ? 0 : PixelsPerUnit / state.Growth;
        var index = displayList.Add(words with { Area = area, Fingerprint = look.Value, FinalScale = settled });
        AddCommand(DrawCommandKind.Text, index, area, (look.Value, words.Alpha, settled > 0 ? 1 : 0));
    }

    private float PixelsPerUnit => new Vector2(state.Matrix.M11, state.Matrix.M12).Length();

    private void Fill(SKRect area, Color color, float radius)
    {
        if (color.A >= 1 && radius == 0 && state.Level == 0 && CoversFrame(area)) DiscardEarlierCommands();
        var box = new Box(area.Standardized, radius, color);
        AddCommand(DrawCommandKind.Box, displayList.Add(box), area, box);
    }

    private bool CoversFrame(SKRect area)
    {
        if (state.Clip != frameArea || state.Matrix is not { M12: 0, M21: 0 }) return false;
        var pixels = ToPixelRect(area);
        // What is laid out over the whole window may miss its edge by a rounding.
        pixels.Inflate(0.01f, 0.01f);
        return pixels.Contains(frameArea);
    }

    /// <summary>Nothing of what came before will be seen: a curtain has fallen.</summary>
    private void DiscardEarlierCommands()
    {
        displayList.Clear();
        frameDiff.Clear();
        textBudget.Refund();
    }

    private void AddCommand<T>(DrawCommandKind kind, int index, SKRect area, in T looks) where T : unmanaged => AddCommand(CreateCommand(kind, index, area), looks);

    /// <param name="looks">All that it depends on besides its place, as a value without gaps between its fields.</param>
    private void AddCommand<T>(in DrawCommand stroke, in T looks) where T : unmanaged
    {
        if (stroke.PixelBounds.IsEmpty) return;
        var print = FingerprintOf(stroke, looks);
        displayList.Commands.Add(stroke with { Fingerprint = print.Value });
        frameDiff.Add(stroke.PixelBounds, print);
    }

    private Fingerprint FingerprintOf<T>(in DrawCommand stroke, in T looks) where T : unmanaged
    {
        var print = state.EnclosingFingerprint;
        print.Add((stroke.Kind, stroke.Clip.HasValue ? 1 : 0, stroke.Transform, stroke.Clip ?? default));
        print.Add(looks);
        return print;
    }

    /// <summary>A stroke over an area in the current coordinates.</summary>
    private DrawCommand CreateCommand(DrawCommandKind kind, int index, SKRect area)
    {
        var m = state.Matrix;
        var middle = Vector2.Transform(new Vector2(area.MidX, area.MidY), m);
        var half = (Vector2.Abs(m.X * area.Width) + Vector2.Abs(m.Y * area.Height)) / 2;
        return new DrawCommand(kind, index, m, state.IsClipped ? state.Clip : null, ClippedBounds(middle - half, middle + half));
    }

    /// <summary>What can be drawn on between two corners in pixels, with one more all round for soft edges.</summary>
    private SKRect ClippedBounds(Vector2 low, Vector2 high) => SKRect.Intersect(new SKRect(low.X - 1, low.Y - 1, high.X + 1, high.Y + 1), state.Clip);

    public readonly ref struct Scope
    {
        private readonly Painter painter;
        private readonly int depth;

        internal Scope(Painter painter, int depth) => (this.painter, this.depth) = (painter, depth);

        public void Dispose() => painter.Restore(depth);
    }
}
