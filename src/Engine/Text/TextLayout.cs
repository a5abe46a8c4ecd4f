using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A text with the positions of its glyphs, ready to be drawn. Cached, and shared by everything that shows the same text.
/// Its content never changes, except in a <see cref="DigitLayout"/>.
/// </summary>
public class TextLayout
{
    /// <param name="Left">Where the visible glyphs start within the blob.</param>
    /// <param name="Baseline">The distance from the top of the whole text.</param>
    internal readonly record struct Line(SKTextBlob? Blob, float Left, float Width, float Baseline);

    private static readonly WorldLocal<Cache> cache = new(() => new Cache());

    internal TextLayout(float size, Line[] lines, float height, (float, int)[]? carets, (float, float)[]? extents)
    {
        FontSize = size;
        Lines = lines;
        Carets = carets ?? [];
        Extents = extents ?? [];
        var width = 0f;
        foreach (var line in lines) width = MathF.Max(width, line.Width);
        Size = (width, height);
    }

    public float FontSize { get; private protected set; }

    public Point Size { get; private protected set; }

    /// <summary>The last frame that showed this text. See <see cref="TextBudget"/>.</summary>
    internal int LastDrawnFrame { get; set; }

    internal Line[] Lines { get; private protected set; }

    /// <summary>A hash of the text and its layout settings.</summary>
    internal int Fingerprint { get; private protected set; }

    /// <summary>For text fields only: the position and line of the cursor before each character, and after the last one.</summary>
    public IReadOnlyList<(float X, int Line)> Carets { get; }

    /// <summary>For text fields only: the left and right edge of each character.</summary>
    public IReadOnlyList<(float Left, float Right)> Extents { get; }

    /// <param name="width">The width at which lines wrap. <see cref="Element.Auto"/> for no wrapping.</param>
    public static TextLayout Of(string text, TextMode mode, float size, float lineHeight = 1.4f, float width = Element.Auto) =>
        cache.Value.Get(new Key(text, mode, size, lineHeight, width));

    /// <summary>Joins texts of the same font size into one, each below the previous one.</summary>
    internal static TextLayout StackVertically(IReadOnlyList<TextLayout> parts)
    {
        var lines = new List<Line>();
        var (height, print) = (0f, 0);
        foreach (var part in parts)
        {
            foreach (var line in part.Lines) lines.Add(line with { Baseline = height + line.Baseline });
            height += part.Size.Y;
            print = HashCode.Combine(print, part.Fingerprint);
        }
        return new TextLayout(parts[0].FontSize, [.. lines], height, null, null) { Fingerprint = print };
    }

    internal readonly record struct Key(string Text, TextMode Mode, float Size, float LineHeight, float Width);

    /// <summary>
    /// Keeps two generations. When the young one is full, it replaces the old one, which drops all layouts that weren't used in the meantime.
    /// </summary>
    private sealed class Cache
    {
        private const int Generation = 400;

        private Dictionary<Key, TextLayout> young = [];
        private Dictionary<Key, TextLayout> old = [];

        public TextLayout Get(Key key)
        {
            if (young.TryGetValue(key, out var layout)) return layout;
            if (!old.TryGetValue(key, out layout))
            {
                layout = Typesetter.Set(key);
                layout.Fingerprint = HashCode.Combine(key.Text, key.Mode, key.Size, key.LineHeight, key.Width);
            }
            if (young.Count >= Generation) (young, old) = ([], young);
            return young[key] = layout;
        }
    }
}
