using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The drawing API for renderers and interface elements. Its methods only record commands in a <see cref="DisplayList"/>.
/// At the end of the frame, the commands are drawn wherever the frame differs from the previous one.
/// </summary>
/// <remarks>
/// All positions are in the current coordinates: the object's own with y up for a renderer in the world, pixels with y down on the screen.
/// The top of a rectangle is where the top of an image goes, so in the world it is the greater y.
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

        /// <summary>The current scale relative to the final one, while an animation changes it. Otherwise 1.</summary>
        public float Growth;

        /// <summary>The number of clip and layer commands that enclose this state.</summary>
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

    /// <summary>Converts the current coordinates to pixels of the frame.</summary>
    public Matrix3x2 Transform
    {
        get => state.Matrix;
        set => state.Matrix = value;
    }

    /// <summary>The current opacity. The painter's public methods already apply it to colours.</summary>
    public float Alpha => state.Alpha;

    /// <summary>The area of the frame, in pixels, that the current clip leaves visible.</summary>
    public SKRect Visible => state.Clip;

    // ---- state

    /// <summary>Saves transform, clip, opacity and greyscale, and restores them when the scope ends: <c>using (painter.Save()) { }</c></summary>
    public Scope Save()
    {
        if (depth == states.Length) Array.Resize(ref states, depth * 2);
        states[depth] = state;
        return new Scope(this, depth++);
    }

    public void Move(float x, float y) => Concat(Matrix3x2.CreateTranslation(x, y));

    public void Scale(float x, float y) => Concat(Matrix3x2.CreateScale(x, y));

    /// <summary>Puts a transform before the current one: positions go through <paramref name="matrix"/> first.</summary>
    public void Concat(in Matrix3x2 matrix) => state.Matrix = matrix * state.Matrix;

    /// <summary>
    /// Makes everything that follows more transparent, each shape by itself. To fade overlapping shapes together, use <see cref="Layer"/>.
    /// </summary>
    public void Fade(float alpha) => state.Alpha *= alpha;

    /// <summary>Notes that an animation currently scales everything that follows by this factor. Doesn't change the transform.</summary>
    internal void MarkTemporaryScale(float by) => state.Growth *= by;

    /// <summary>Draws all sprites that follow in greyscale.</summary>
    public void UseGreyscale() => state.IsGrey = true;

    /// <summary>Restricts drawing to the rectangle. This is free unless the current coordinates are rotated.</summary>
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

    /// <summary>Only valid if the current coordinates aren't rotated.</summary>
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
    /// Draws everything that follows into one layer, which is then blended with the given opacity. So overlapping shapes don't show
    /// through each other. The cost grows with the area.
    /// </summary>
    /// <param name="still">
    /// If not 0, an ID for the layer's content: that is drawn only in the first frame with this ID, and reused while the layer fades.
    /// </param>
    public void Layer(SKRect area, float alpha, int still = 0)
    {
        alpha *= state.Alpha;
        state.Alpha = 1;
        OpenGroup(DrawCommandKind.Layer, new Box(area.Standardized, 0, SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255)), still));
    }

    /// <summary>Begins a clip or layer that lasts until the state is restored. An empty one doesn't count as a change to the frame.</summary>
    private void OpenGroup(DrawCommandKind kind, Box box)
    {
        var stroke = CreateCommand(kind, displayList.Add(box), box.Area);
        displayList.Commands.Add(stroke);
        state.EnclosingFingerprint = FingerprintOf(stroke, box);
        state.Level++;
        // A snapshot may cover pixels that the layer's current content doesn't, so add its whole area.
        if (box.SnapshotId != 0) frameDiff.Add(stroke.PixelBounds, state.EnclosingFingerprint);
    }

    private void Restore(int to)
    {
        if (depth <= to) return;
        depth = to;
        for (var level = state.Level; level > states[to].Level; level--) displayList.Commands.Add(new DrawCommand { Kind = DrawCommandKind.End });
        state = states[to];
    }

    // ---- drawing

    public void Rect(SKRect area, Color color, float radius = 0) => Fill(area, color.WithAlpha(color.A * state.Alpha), radius);

    /// <summary>Returns false if the text has to wait for a later frame. See <see cref="TextBudget"/>.</summary>
    internal bool TryReserveText(TextLayout layout, bool mayWait = true) => textBudget.TryReserve(layout, mayWait);

    /// <param name="area">Must enclose all letters with their outline and shadow.</param>
    internal void AddText(in DrawnText words, SKRect area)
    {
        var (look, style) = (new Fingerprint(), words.Style);
        look.Add((words.Layout.Fingerprint, words.Color, words.Width, words.Align, words.Scale));
        // Not the style's hash code: styles that differ only in round numbers often have the same one.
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
        // An element that fills the app window may miss its edge by a rounding error.
        pixels.Inflate(0.01f, 0.01f);
        return pixels.Contains(frameArea);
    }

    /// <summary>Drops everything recorded so far, because an opaque rectangle now covers the whole frame, as in a scene transition.</summary>
    private void DiscardEarlierCommands()
    {
        displayList.Clear();
        frameDiff.Clear();
        textBudget.Refund();
    }

    private void AddCommand<T>(DrawCommandKind kind, int index, SKRect area, in T looks) where T : unmanaged => AddCommand(CreateCommand(kind, index, area), looks);

    /// <param name="looks">Everything else that affects how the command looks, in a type without padding between its fields.</param>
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

    private DrawCommand CreateCommand(DrawCommandKind kind, int index, SKRect area)
    {
        var m = state.Matrix;
        var middle = Vector2.Transform(new Vector2(area.MidX, area.MidY), m);
        var half = (Vector2.Abs(m.X * area.Width) + Vector2.Abs(m.Y * area.Height)) / 2;
        return new DrawCommand(kind, index, m, state.IsClipped ? state.Clip : null, ClippedBounds(middle - half, middle + half));
    }

    /// <summary>The visible part of a rectangle in pixels, with a margin of one pixel for antialiased edges.</summary>
    private SKRect ClippedBounds(Vector2 low, Vector2 high) => SKRect.Intersect(new SKRect(low.X - 1, low.Y - 1, high.X + 1, high.Y + 1), state.Clip);

    public readonly ref struct Scope
    {
        private readonly Painter painter;
        private readonly int depth;

        internal Scope(Painter painter, int depth) => (this.painter, this.depth) = (painter, depth);

        public void Dispose() => painter.Restore(depth);
    }
}
