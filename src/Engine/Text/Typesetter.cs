using System.Text.RegularExpressions;
using SkiaSharp;
using Topten.RichTextKit;

namespace Tarnvik.Engine;

/// <summary>Computes the position of each glyph of a text.</summary>
internal static partial class Typesetter
{
    /// <summary>How far the middle of a word or of a digit is above the baseline, as a fraction of the font size. Used to centre text vertically.</summary>
    private const float WordCentreAboveBaseline = 0.27f;
    private const float DigitCentreAboveBaseline = 0.34f;

    private static readonly PerWorldValue<TextBlock> reusedTextBlock = new(() => new TextBlock());

    public static TextLayout CreateLayout(TextLayout.LayoutSettings settings) => settings.Mode switch
    {
        TextMode.Shaped => LayOutLeftToRightText(settings),
        TextMode.Persian when IsDigitsOnly(settings) => LayOutDigits(settings),
        _ => LayOutPersianText(settings),
    };

    /// <summary>True for text that consists of digits and colons and doesn't wrap, such as a clock. Such text is laid out by a faster method.</summary>
    private static bool IsDigitsOnly(in TextLayout.LayoutSettings settings)
    {
        if (!float.IsNaN(settings.MaxWidth) || settings.Text.Length == 0) return false;
        foreach (var symbol in settings.Text)
        {
            if (!char.IsDigit(symbol) && symbol != ':') return false;
        }
        return true;
    }

    private static TextLayout LayOutDigits(in TextLayout.LayoutSettings settings)
    {
        var (text, fontSize, x) = (settings.Text, settings.FontSize, 0f);
        using var builder = new SKTextBlobBuilder();
        var run = builder.AllocatePositionedRun(Fonts.Current.GetFont(Fonts.Current.GetTypefaceFor(text[0]), fontSize), text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            run.Positions[i] = new SKPoint(x, 0);
            x += GetCharacterWidth(text[i], fontSize, out _, out run.Glyphs[i]);
        }
        return new TextLayout(fontSize, [new(builder.Build(), 0, x, CalculateBaseline(0, settings, text))], settings.LineHeight * fontSize, null, null);
    }

    private static float CalculateBaseline(int lineIndex, in TextLayout.LayoutSettings settings, string text) =>
        ((lineIndex + 0.5f) * settings.LineHeight + (text.Any(char.IsLetter) ? WordCentreAboveBaseline : DigitCentreAboveBaseline)) * settings.FontSize;

    private static TextLayout LayOutPersianText(TextLayout.LayoutSettings settings)
    {
        var typed = settings.Mode == TextMode.Typed;
        var text = typed ? settings.Text : PersianText.PrepareForDisplay(settings.Text);
        var block = reusedTextBlock.Value;
        block.Clear();
        block.FontMapper = Fonts.Current;
        // Text with Latin letters but no Persian ones runs from left to right. All other text runs from right to left, even if it begins with a Latin name.
        block.BaseDirection = text.Any(char.IsAsciiLetter) && !text.Any(PersianText.IsPersianLetter) ? TextDirection.LTR : TextDirection.RTL;
        block.Alignment = TextAlignment.Left;
        block.MaxWidth = float.IsNaN(settings.MaxWidth) ? null : MathF.Max(settings.MaxWidth, 1);
        var at = 0;
        foreach (var word in LatinWithDigitsPattern().EnumerateMatches(text))
        {
            Add(at, word.Index, "");
            Add(word.Index, at = word.Index + word.Length, Fonts.LatinFontFamily);
        }
        Add(at, text.Length, "");

        var lines = new TextLayout.TextLine[Math.Max(block.Lines.Count, 1)];
        lines[0] = new(null, 0, 0, CalculateBaseline(0, settings, text));
        for (var i = 0; i < block.Lines.Count; i++) lines[i] = PositionGlyphs(block.Lines[i], CalculateBaseline(i, settings, text));
        var height = lines.Length * settings.LineHeight * settings.FontSize;
        return typed
            ? new TextLayout(settings.FontSize, lines, height, FindCursorPositions(block, text), FindCharacterEdges(block, text))
            : new TextLayout(settings.FontSize, lines, height, null, null);

        void Add(int from, int to, string family) => block.AddText(text[from..to], new Style { FontSize = settings.FontSize, FontFamily = family });
    }

    /// <summary>
    /// Matches codes and names such as "PV42". They are drawn in the Latin font, as the main font would show their digits as Persian digits.
    /// </summary>
    [GeneratedRegex("[A-Za-z]+[0-9][A-Za-z0-9]*|[0-9]+[A-Za-z][A-Za-z0-9]*")]
    private static partial Regex LatinWithDigitsPattern();

    private static TextLayout.TextLine PositionGlyphs(TextLine line, float baseline)
    {
        using var builder = new SKTextBlobBuilder();
        float left = float.MaxValue, right = float.MinValue;
        foreach (var run in line.Runs)
        {
            // Skip the spaces at the end of a wrapped line: they don't count towards its width.
            if (run.RunKind != FontRunKind.Normal || run.Glyphs.Length == 0) continue;
            left = MathF.Min(left, run.XCoord);
            right = MathF.Max(right, run.XCoord + run.Width);
            var buffer = builder.AllocatePositionedRun(Fonts.Current.GetFont(run.Typeface, run.Style.FontSize), run.Glyphs.Length);
            for (var i = 0; i < run.Glyphs.Length; i++)
            {
                buffer.Glyphs[i] = run.Glyphs[i];
                var position = run.GlyphPositions[i];
                buffer.Positions[i] = new SKPoint(position.X, position.Y - line.YCoord - line.BaseLine);
            }
        }
        return left > right ? new(null, 0, 0, baseline) : new(builder.Build(), left, right - left, baseline);
    }

    private static (float, int)[] FindCursorPositions(TextBlock block, string text)
    {
        var carets = new (float, int)[text.Length + 1];
        var stops = block.CaretIndicies;
        for (int i = 0, point = 0, stop = 0; i <= text.Length; i++)
        {
            // Find the next valid cursor position, because GetCaretInfo can fail at an invalid one, such as between a letter and its accent.
            while (stop < stops.Count - 1 && stops[stop] < point) stop++;
            var caret = block.GetCaretInfo(new CaretPosition(stops[stop]));
            carets[i] = (caret.CaretXCoord, Math.Max(caret.LineIndex, 0));
            // RichTextKit counts a surrogate pair as one character, so advance only after the second half of the pair.
            if (i == text.Length || !char.IsHighSurrogate(text[i])) point++;
        }
        return carets;
    }

    private static (float, float)[] FindCharacterEdges(TextBlock block, string text)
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

    private static TextLayout LayOutLeftToRightText(TextLayout.LayoutSettings settings)
    {
        var texts = new List<string>();
        foreach (var part in settings.Text.Split('\n')) WrapLeftToRightText(part, settings, texts);
        var lines = new TextLayout.TextLine[texts.Count];
        for (var i = 0; i < lines.Length; i++) lines[i] = LayOutLeftToRightLine(texts[i], settings.FontSize, CalculateBaseline(i, settings, settings.Text));
        return new TextLayout(settings.FontSize, lines, lines.Length * settings.LineHeight * settings.FontSize, null, null);
    }

    /// <summary>
    /// Wraps text whose characters are already in drawing order, from left to right. In Persian text, the first words are therefore at the end of the string.
    /// </summary>
    private static void WrapLeftToRightText(string text, in TextLayout.LayoutSettings settings, List<string> lines)
    {
        if (float.IsNaN(settings.MaxWidth) || MeasureWidth(text, settings.FontSize) <= settings.MaxWidth)
        {
            lines.Add(text);
            return;
        }
        var fromRight = text.Any(PersianText.IsPersianLetter);
        var words = text.Split(' ');
        if (fromRight) Array.Reverse(words);
        var line = "";
        foreach (var word in words)
        {
            var longer = line.Length == 0 ? word : fromRight ? word + " " + line : line + " " + word;
            if (line.Length > 0 && MeasureWidth(longer, settings.FontSize) > settings.MaxWidth)
            {
                lines.Add(line);
                longer = word;
            }
            line = longer;
        }
        lines.Add(line);
    }

    private static float MeasureWidth(string text, float fontSize)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes()) width += GetCharacterWidth(rune.Value, fontSize, out _, out _);
        return width;
    }

    private static float GetCharacterWidth(int character, float fontSize, out SKFont font, out ushort glyph)
    {
        font = Fonts.Current.GetFont(Fonts.Current.GetTypefaceFor(character), fontSize);
        glyph = font.GetGlyph(character);
        var width = 0f;
        font.GetGlyphWidths(new ReadOnlySpan<ushort>(in glyph), new Span<float>(ref width), []);
        return width;
    }

    private static TextLayout.TextLine LayOutLeftToRightLine(string text, float fontSize, float baseline)
    {
        using var builder = new SKTextBlobBuilder();
        var x = 0f;
        foreach (var rune in text.EnumerateRunes())
        {
            var width = GetCharacterWidth(rune.Value, fontSize, out var font, out var glyph);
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
