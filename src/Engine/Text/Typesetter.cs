using System.Text.RegularExpressions;
using SkiaSharp;
using Topten.RichTextKit;

namespace Tarnvik.Engine;

/// <summary>Computes the position of each glyph of a text.</summary>
internal static partial class Typesetter
{
    /// <summary>
    /// How far the middle of words and of digits is above the baseline, as a fraction of the font size. Used to centre them vertically.
    /// </summary>
    private const float WordsMiddle = 0.27f;
    private const float DigitsMiddle = 0.34f;

    private static readonly WorldLocal<TextBlock> textBlock = new(() => new TextBlock());

    public static TextLayout Set(TextLayout.Key key) => key.Mode switch
    {
        TextMode.Shaped => SetShaped(key),
        TextMode.Persian when IsDigitsOnly(key) => SetDigits(key),
        _ => SetPersian(key),
    };

    /// <summary>Digits need no shaping, so scores and clocks, which change often, take a faster path.</summary>
    private static bool IsDigitsOnly(in TextLayout.Key key)
    {
        if (!float.IsNaN(key.Width) || key.Text.Length == 0) return false;
        foreach (var one in key.Text)
        {
            if (!char.IsDigit(one) && one != ':') return false;
        }
        return true;
    }

    private static TextLayout SetDigits(in TextLayout.Key key)
    {
        var (text, size, x) = (key.Text, key.Size, 0f);
        using var builder = new SKTextBlobBuilder();
        var run = builder.AllocatePositionedRun(Fonts.Current.Font(Fonts.Current.TypefaceFor(text[0]), size), text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            run.Positions[i] = new SKPoint(x, 0);
            x += Advance(text[i], size, out _, out run.Glyphs[i]);
        }
        return new TextLayout(size, [new(builder.Build(), 0, x, Baseline(0, key, text))], key.LineHeight * size, null, null);
    }

    private static float Baseline(int line, in TextLayout.Key key, string text) =>
        ((line + 0.5f) * key.LineHeight + (text.Any(char.IsLetter) ? WordsMiddle : DigitsMiddle)) * key.Size;

    private static TextLayout SetPersian(TextLayout.Key key)
    {
        var typed = key.Mode == TextMode.Typed;
        var text = typed ? key.Text : PersianText.ForDrawing(key.Text);
        var block = textBlock.Value;
        block.Clear();
        block.FontMapper = Fonts.Current;
        // With a left-to-right direction, a Persian sentence after a Latin name would be drawn in the wrong order.
        block.BaseDirection = TextDirection.RTL;
        block.Alignment = TextAlignment.Left;
        block.MaxWidth = float.IsNaN(key.Width) ? null : MathF.Max(key.Width, 1);
        var at = 0;
        foreach (var word in LatinWithDigits().EnumerateMatches(text))
        {
            Add(at, word.Index, "");
            Add(word.Index, at = word.Index + word.Length, Fonts.LatinFamily);
        }
        Add(at, text.Length, "");

        var lines = new TextLayout.Line[Math.Max(block.Lines.Count, 1)];
        lines[0] = new(null, 0, 0, Baseline(0, key, text));
        for (var i = 0; i < block.Lines.Count; i++) lines[i] = ToLine(block.Lines[i], Baseline(i, key, text));
        var height = lines.Length * key.LineHeight * key.Size;
        return typed
            ? new TextLayout(key.Size, lines, height, Carets(block, text), Extents(block, text))
            : new TextLayout(key.Size, lines, height, null, null);

        void Add(int from, int to, string family) => block.AddText(text[from..to], new Style { FontSize = key.Size, FontFamily = family });
    }

    /// <summary>Codes and names such as "PV42". They are drawn in the Latin font, as the main one would show their digits as Persian ones.</summary>
    [GeneratedRegex("[A-Za-z]+[0-9][A-Za-z0-9]*|[0-9]+[A-Za-z][A-Za-z0-9]*")]
    private static partial Regex LatinWithDigits();

    private static TextLayout.Line ToLine(TextLine line, float baseline)
    {
        using var builder = new SKTextBlobBuilder();
        float left = float.MaxValue, right = float.MinValue;
        foreach (var run in line.Runs)
        {
            // Spaces at the end of a wrapped line don't count towards its width.
            if (run.RunKind != FontRunKind.Normal || run.Glyphs.Length == 0) continue;
            left = MathF.Min(left, run.XCoord);
            right = MathF.Max(right, run.XCoord + run.Width);
            var buffer = builder.AllocatePositionedRun(Fonts.Current.Font(run.Typeface, run.Style.FontSize), run.Glyphs.Length);
            for (var i = 0; i < run.Glyphs.Length; i++)
            {
                buffer.Glyphs[i] = run.Glyphs[i];
                var place = run.GlyphPositions[i];
                buffer.Positions[i] = new SKPoint(place.X, place.Y - line.YCoord - line.BaseLine);
            }
        }
        return left > right ? new(null, 0, 0, baseline) : new(builder.Build(), left, right - left, baseline);
    }

    private static (float, int)[] Carets(TextBlock block, string text)
    {
        var carets = new (float, int)[text.Length + 1];
        var stops = block.CaretIndicies;
        for (int i = 0, point = 0, stop = 0; i <= text.Length; i++)
        {
            // Within a character of several code points, use the next valid cursor position.
            // GetCaretInfo can fail for the positions in between, if a word that is too long for a line breaks there.
            while (stop < stops.Count - 1 && stops[stop] < point) stop++;
            var caret = block.GetCaretInfo(new CaretPosition(stops[stop]));
            carets[i] = (caret.CaretXCoord, Math.Max(caret.LineIndex, 0));
            // RichTextKit counts a surrogate pair as one character.
            if (i == text.Length || !char.IsHighSurrogate(text[i])) point++;
        }
        return carets;
    }

    private static (float, float)[] Extents(TextBlock block, string text)
    {
        var points = new (float, float)[text.Length + 1];
        foreach (var run in block.FontRuns)
        {
            for (var i = run.Start; i < Math.Min(run.End, points.Length); i++)
            {
                var (a, b) = (run.GetXCoordOfCodePointIndex(i), run.GetXCoordOfCodePointIndex(i + 1));
                points[i] = (MathF.Min(a, b), MathF.Max(a, b));
            }
        }
        var extents = new (float, float)[text.Length];
        for (int i = 0, point = 0; i < text.Length; i++)
        {
            extents[i] = points[point];
            if (!char.IsHighSurrogate(text[i])) point++;
        }
        return extents;
    }

    private static TextLayout SetShaped(TextLayout.Key key)
    {
        var texts = new List<string>();
        foreach (var part in key.Text.Split('\n')) Break(part, key, texts);
        var lines = new TextLayout.Line[texts.Count];
        for (var i = 0; i < lines.Length; i++) lines[i] = LayOutInOrder(texts[i], key.Size, Baseline(i, key, key.Text));
        return new TextLayout(key.Size, lines, lines.Length * key.LineHeight * key.Size, null, null);
    }

    /// <summary>Wraps shaped text. In drawing order, a Persian sentence starts at its right end, so the lines are filled from there.</summary>
    private static void Break(string text, in TextLayout.Key key, List<string> lines)
    {
        if (float.IsNaN(key.Width) || Measure(text, key.Size) <= key.Width)
        {
            lines.Add(text);
            return;
        }
        var fromRight = text.Any(PersianText.IsPersian);
        var words = text.Split(' ');
        if (fromRight) Array.Reverse(words);
        var line = "";
        foreach (var word in words)
        {
            var longer = line.Length == 0 ? word : fromRight ? word + " " + line : line + " " + word;
            if (line.Length > 0 && Measure(longer, key.Size) > key.Width)
            {
                lines.Add(line);
                longer = word;
            }
            line = longer;
        }
        lines.Add(line);
    }

    private static float Measure(string text, float size)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes()) width += Advance(rune.Value, size, out _, out _);
        return width;
    }

    private static float Advance(int character, float size, out SKFont font, out ushort glyph)
    {
        font = Fonts.Current.Font(Fonts.Current.TypefaceFor(character), size);
        glyph = font.GetGlyph(character);
        var width = 0f;
        font.GetGlyphWidths(new ReadOnlySpan<ushort>(in glyph), new Span<float>(ref width), []);
        return width;
    }

    private static TextLayout.Line LayOutInOrder(string text, float size, float baseline)
    {
        using var builder = new SKTextBlobBuilder();
        var x = 0f;
        foreach (var rune in text.EnumerateRunes())
        {
            var width = Advance(rune.Value, size, out var font, out var glyph);
            if (!System.Text.Rune.IsWhiteSpace(rune))
            {
                var buffer = builder.AllocatePositionedRun(font, 1);
                buffer.Glyphs[0] = glyph;
                buffer.Positions[0] = new SKPoint(x, 0);
            }
            x += width;
        }
        return new(x > 0 ? builder.Build() : null, 0, x, baseline);
    }
}
