using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>The drawing API for renderers and interface elements. Its methods only record commands, which are drawn at the end of the frame.</summary>
/// <remarks>
/// Positions are usually relative to the object that draws. For renderers, y points up, so a rectangle's Top has a larger value than its Bottom.
/// For interface elements, y points down.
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

        /// <summary>The current scale as a fraction of the scale at the end of the animation. 1 if no animation changes the scale.</summary>
        public float AnimationScale;

        /// <summary>
        /// The number of clip and layer commands that still need an End command. Rectangular clips without rotation are stored in <see cref="Clip"/> instead.
        /// </summary>
        public int OpenGroupCount;

        public AppearanceHash EnclosingGroupsHash;
    }

    private readonly DisplayList displayList;
    private readonly FrameChangeDetector changeDetector;
    private readonly TextureCache textures;
    private readonly PerFrameTextLimiter perFrameTextLimiter;
    private readonly SKRect frameArea;
    private State[] savedStates = new State[16];
    private int savedStateCount;
    private State state;

    internal Painter(DisplayList displayList, FrameChangeDetector changeDetector, TextureCache textures, PerFrameTextLimiter perFrameTextLimiter,
        Vector2 frameSize)
    {
        this.displayList = displayList;
        this.changeDetector = changeDetector;
        this.textures = textures;
        this.perFrameTextLimiter = perFrameTextLimiter;
        frameArea = new SKRect(0, 0, frameSize.X, frameSize.Y);
        state = new State { Matrix = Matrix3x2.Identity, Clip = frameArea, Alpha = 1, AnimationScale = 1 };
    }

    /// <summary>The drawing methods use this matrix to convert their coordinates into pixels of the frame.</summary>
    public Matrix3x2 Transform
    {
        get => state.Matrix;
        set => state.Matrix = value;
    }

    /// <summary>The current opacity, which the painter's public methods already apply to all colours.</summary>
    public float Alpha => state.Alpha;

    /// <summary>The area of the frame, in pixels, that the current clip leaves visible. Rotated clips are ignored.</summary>
    public SKRect VisiblePixelArea => state.Clip;

    // ---- transform, clip, opacity and layers

    /// <summary>Saves transform, clip, opacity and greyscale, and restores them when the scope ends: <c>using (painter.Save()) { }</c></summary>
    public SavedStateScope Save()
    {
        if (savedStateCount == savedStates.Length) Array.Resize(ref savedStates, savedStateCount * 2);
        savedStates[savedStateCount] = state;
        return new SavedStateScope(this, savedStateCount++);
    }

    public void Translate(float x, float y) => PrependTransform(Matrix3x2.CreateTranslation(x, y));

    public void Scale(float x, float y) => PrependTransform(Matrix3x2.CreateScale(x, y));

    /// <summary>Adds a transform before the current one: positions are converted by <paramref name="matrix"/> first.</summary>
    public void PrependTransform(in Matrix3x2 matrix) => state.Matrix = matrix * state.Matrix;

    /// <summary>
    /// Makes everything drawn after this call more transparent, each shape by itself. To fade overlapping shapes together, use <see cref="BeginLayer"/>.
    /// </summary>
    public void MultiplyAlpha(float alpha) => state.Alpha *= alpha;

    /// <summary>
    /// Call this with the current scale of a window animation. Text is then drawn once and scaled as an image, because redrawing it at each size is slow.
    /// </summary>
    internal void MultiplyAnimationScale(float factor) => state.AnimationScale *= factor;

    /// <summary>Draws all sprites after this call in greyscale. Other shapes keep their colours.</summary>
    public void UseGreyscale() => state.IsGrey = true;

    /// <summary>Restricts drawing to the rectangle. This costs almost no time unless the current transform contains a rotation.</summary>
    public void Clip(SKRect area)
    {
        if (state.Matrix is not { M12: 0, M21: 0 })
        {
            BeginClipOrLayer(DrawCommandKind.Clip, new Box(area.Standardized, 0, default));
            return;
        }
        state.Clip = SKRect.Intersect(state.Clip, ToPixelRect(area));
        state.IsClipped = true;
    }

    /// <summary>Only valid if the current transform contains no rotation.</summary>
    private SKRect ToPixelRect(SKRect area)
    {
        var (a, b) = (Vector2.Transform(new(area.Left, area.Top), state.Matrix), Vector2.Transform(new(area.Right, area.Bottom), state.Matrix));
        return new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    public void Clip(SKRect area, float radius)
    {
        Clip(area);
        if (radius > 0) BeginClipOrLayer(DrawCommandKind.Clip, new Box(area.Standardized, radius, default));
    }

    /// <summary>
    /// Fades everything drawn after this call as a whole, so that overlapping shapes don't show through each other. The cost grows with the area.
    /// </summary>
    /// <param name="snapshotId">If not 0, the layer's content is drawn only in the first frame with this ID, and reused while the layer fades.</param>
    public void BeginLayer(SKRect area, float alpha, int snapshotId = 0)
    {
        alpha *= state.Alpha;
        state.Alpha = 1;
        BeginClipOrLayer(DrawCommandKind.Layer, new Box(area.Standardized, 0, SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255)), snapshotId));
    }

    /// <summary>Begins a clip or layer, which lasts until the scope of <see cref="Save"/> ends.</summary>
    private void BeginClipOrLayer(DrawCommandKind kind, Box box)
    {
        var command = CreateCommand(kind, displayList.Add(box), box.Area);
        displayList.Commands.Add(command);
        state.EnclosingGroupsHash = ComputeAppearanceHash(command, box);
        state.OpenGroupCount++;
        // A layer with a LayerSnapshotId shows a cached image, which may cover more pixels than the layer's current content. So count the layer's whole area as
        // drawn.
        if (box.LayerSnapshotId != 0) changeDetector.AddCommand(command.PixelBounds, state.EnclosingGroupsHash);
    }

    private void RestoreState(int stateIndex)
    {
        if (savedStateCount <= stateIndex) return;
        savedStateCount = stateIndex;
        for (var level = state.OpenGroupCount; level > savedStates[stateIndex].OpenGroupCount; level--)
            displayList.Commands.Add(new DrawCommand { Kind = DrawCommandKind.End });
        state = savedStates[stateIndex];
    }

    // ---- drawing

    public void DrawRect(SKRect area, Color color, float cornerRadius = 0) => FillRect(area, color.WithAlpha(color.A * state.Alpha), cornerRadius);

    /// <summary>Returns false if the text has to wait for a later frame. See <see cref="PerFrameTextLimiter"/>.</summary>
    internal bool TryAddTextToFrame(TextLayout layout, bool canDelayText = true) => perFrameTextLimiter.TryAddTextToFrame(layout, canDelayText);

    /// <param name="area">Must enclose all letters with their outline and shadow.</param>
    internal void AddText(in TextDrawData text, SKRect area)
    {
        var (textHash, style) = (new AppearanceHash(), text.Style);
        textHash.Add((text.Layout.LayoutHash, text.Color, text.AlignmentWidth, text.Align, text.Scale));
        // Don't use the style's hash code: it is often the same for different styles whose sizes are round numbers.
        textHash.Add((style.OutlineWidth, style.ShadowDistance, style.OutlineColor, style.GradientBottomColor ?? text.Color));
        var scaleAtAnimationEnd = state.AnimationScale == 1 ? 0 : PixelsPerUnit / state.AnimationScale;
        var index = displayList.Add(text with { Area = area, AppearanceHash = textHash.Value, ScaleAtAnimationEnd = scaleAtAnimationEnd });
        AddCommand(DrawCommandKind.Text, index, area, (textHash.Value, text.Alpha, scaleAtAnimationEnd > 0 ? 1 : 0));
    }

    private float PixelsPerUnit => new Vector2(state.Matrix.M11, state.Matrix.M12).Length();

    private void FillRect(SKRect area, Color color, float radius)
    {
        if (color.A >= 1 && radius == 0 && state.OpenGroupCount == 0 && CoversFrame(area)) DiscardCoveredCommands();
        var box = new Box(area.Standardized, radius, color);
        AddCommand(DrawCommandKind.Box, displayList.Add(box), area, box);
    }

    private bool CoversFrame(SKRect area)
    {
        if (state.Clip != frameArea || state.Matrix is not { M12: 0, M21: 0 }) return false;
        var coveredArea = ToPixelRect(area);
        // An element that fills the app window may end just inside its edges because of a rounding error, so enlarge the area a little.
        coveredArea.Inflate(0.01f, 0.01f);
        return coveredArea.Contains(frameArea);
    }

    /// <summary>Drops everything recorded so far, because an opaque rectangle now covers the whole frame, as in a scene transition.</summary>
    private void DiscardCoveredCommands()
    {
        displayList.Clear();
        changeDetector.ClearCurrentFrameTiles();
        perFrameTextLimiter.IgnoreCoveredTexts();
    }

    private void AddCommand<T>(DrawCommandKind kind, int index, SKRect area, in T appearanceData) where T : unmanaged =>
        AddCommand(CreateCommand(kind, index, area), appearanceData);

    /// <param name="appearanceData">Everything that affects what the command draws, except the transform and the clip. The type must have no padding, as all
    /// bytes are hashed.</param>
    private void AddCommand<T>(in DrawCommand command, in T appearanceData) where T : unmanaged
    {
        if (command.PixelBounds.IsEmpty) return;
        var hash = ComputeAppearanceHash(command, appearanceData);
        displayList.Commands.Add(command with { AppearanceHash = hash.Value });
        changeDetector.AddCommand(command.PixelBounds, hash);
    }

    private AppearanceHash ComputeAppearanceHash<T>(in DrawCommand command, in T appearanceData) where T : unmanaged
    {
        var hash = state.EnclosingGroupsHash;
        hash.Add((command.Kind, command.Clip.HasValue ? 1 : 0, command.Transform, command.Clip ?? default));
        hash.Add(appearanceData);
        return hash;
    }

    private DrawCommand CreateCommand(DrawCommandKind kind, int index, SKRect area)
    {
        var m = state.Matrix;
        var centre = Vector2.Transform(new Vector2(area.MidX, area.MidY), m);
        var halfSize = (Vector2.Abs(m.X * area.Width) + Vector2.Abs(m.Y * area.Height)) / 2;
        return new DrawCommand(kind, index, m, state.IsClipped ? state.Clip : null, GetClippedBounds(centre - halfSize, centre + halfSize));
    }

    /// <summary>The visible part of a rectangle in pixels, with a margin of one pixel for antialiased edges.</summary>
    private SKRect GetClippedBounds(Vector2 low, Vector2 high) => SKRect.Intersect(new SKRect(low.X - 1, low.Y - 1, high.X + 1, high.Y + 1), state.Clip);

    public readonly ref struct SavedStateScope
    {
        private readonly Painter painter;
        private readonly int stateIndex;

        internal SavedStateScope(Painter painter, int stateIndex) => (this.painter, this.stateIndex) = (painter, stateIndex);

        public void Dispose() => painter.RestoreState(stateIndex);
    }
}
