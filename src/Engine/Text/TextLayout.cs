using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text in the places of its glyphs, ready to be drawn. Never changes but in a <see cref="DigitLayout"/>, and is shared by all who show the same text.</summary>
public class TextLayout
{
    /// <param name="Left">Where the ink of the line begins in its blob.</param>
    /// <param name="Baseline">From the top of the text.</param>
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

    /// <summary>The number of the last picture that showed it; see <see cref="TextBudget"/>.</summary>
    internal int LastDrawnFrame { get; set; }

    internal Line[] Lines { get; private protected set; }

    /// <summary>Stands for the text and how it was set.</summary>
    internal int Fingerprint { get; private protected set; }

    /// <summary>In a text field: where and in which line the cursor stands before each character, and after the last.</summary>
    public IReadOnlyList<(float X, int Line)> Carets { get; }

    /// <summary>In a text field: from where to where each character reaches.</summary>
    public IReadOnlyList<(float Left, float Right)> Extents { get; }

    /// <param name="width">Lines break here; <see cref="Element.Auto"/> for none.</param>
    public static TextLayout Of(string text, TextMode mode, float size, float lineHeight = 1.4f, float width = Element.Auto) =>
        cache.Value.Get(new Key(text, mode, size, lineHeight, width));

    /// <summary>Texts of one size under each other.</summary>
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

    /// <summary>Two generations: what wasn't asked for while a whole new one grew is dropped.</summary>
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
