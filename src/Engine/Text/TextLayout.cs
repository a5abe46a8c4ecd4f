using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text with the positions of its glyphs, ready to be drawn. Most layouts are cached and shared, so their glyphs must not change.</summary>
public class TextLayout
{
    /// <param name="Left">The x position at which the visible letters start within <paramref name="Glyphs"/>.</param>
    /// <param name="Baseline">The distance from the top of the whole text to the baseline of this line.</param>
    internal readonly record struct TextLine(SKTextBlob? Glyphs, float Left, float Width, float Baseline);

    private static readonly PerWorldValue<Cache> layoutCache = new(() => new Cache());

    internal TextLayout(float fontSize, TextLine[] lines, float height, (float, int)[]? cursorPositions, (float, float)[]? characterEdges)
    {
        FontSize = fontSize;
        Lines = lines;
        CursorPositions = cursorPositions ?? [];
        CharacterEdges = characterEdges ?? [];
        var width = 0f;
        foreach (var line in lines) width = MathF.Max(width, line.Width);
        Size = (width, height);
    }

    public float FontSize { get; private protected set; }

    public Point Size { get; private protected set; }

    /// <summary>The number of the last frame that drew this text. <see cref="PerFrameTextLimiter"/> may delay text that wasn't drawn recently.</summary>
    internal int LastDrawnFrame { get; set; }

    internal TextLine[] Lines { get; private protected set; }

    /// <summary>A hash of the text and its layout settings.</summary>
    internal int LayoutHash { get; private protected set; }

    /// <summary>For text fields only: the position and line of the cursor before each character, and after the last one.</summary>
    public IReadOnlyList<(float X, int Line)> CursorPositions { get; }

    /// <summary>For text fields only: the left and right edge of each character.</summary>
    public IReadOnlyList<(float Left, float Right)> CharacterEdges { get; }

    /// <param name="maxWidth">The width at which lines wrap. <see cref="Element.AutoSize"/> for no wrapping.</param>
    public static TextLayout GetOrCreate(string text, TextMode mode, float fontSize, float lineHeight = 1.4f, float maxWidth = Element.AutoSize) =>
        layoutCache.Value.GetOrCreate(new LayoutSettings(text, mode, fontSize, lineHeight, maxWidth));

    /// <summary>Joins layouts of the same font size into one, from top to bottom.</summary>
    internal static TextLayout JoinVertically(IReadOnlyList<TextLayout> parts)
    {
        var lines = new List<TextLine>();
        var (height, hash) = (0f, 0);
        foreach (var part in parts)
        {
            foreach (var line in part.Lines) lines.Add(line with { Baseline = height + line.Baseline });
            height += part.Size.Y;
            hash = HashCode.Combine(hash, part.LayoutHash);
        }
        return new TextLayout(parts[0].FontSize, [.. lines], height, null, null) { LayoutHash = hash };
    }

    internal readonly record struct LayoutSettings(string Text, TextMode Mode, float FontSize, float LineHeight, float MaxWidth);

    /// <summary>
    /// Caches recently used text layouts in two generations. When the recent generation is full, the older one is discarded, and the recent one takes its
    /// place.
    /// </summary>
    private sealed class Cache
    {
        private const int LayoutsPerGeneration = 400;

        private Dictionary<LayoutSettings, TextLayout> recentLayouts = [];
        private Dictionary<LayoutSettings, TextLayout> olderLayouts = [];

        public TextLayout GetOrCreate(LayoutSettings key)
        {
            if (recentLayouts.TryGetValue(key, out var layout)) return layout;
            if (!olderLayouts.TryGetValue(key, out layout))
            {
                layout = Typesetter.CreateLayout(key);
                layout.LayoutHash = HashCode.Combine(key.Text, key.Mode, key.FontSize, key.LineHeight, key.MaxWidth);
            }
            if (recentLayouts.Count >= LayoutsPerGeneration) (recentLayouts, olderLayouts) = ([], recentLayouts);
            return recentLayouts[key] = layout;
        }
    }
}
