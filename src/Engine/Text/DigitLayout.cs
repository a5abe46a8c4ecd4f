namespace Tarnvik.Engine;

/// <summary>The layout of a label with only digits and colons, such as a clock. Unlike other layouts, it isn't shared and can change.</summary>
internal sealed class DigitLayout() : TextLayout(0, [], 0, null, null)
{
    /// <summary>In the order of their character codes, so that <c>character - '0'</c> is the index.</summary>
    private static readonly string[] supportedCharacters = ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9", ":"];

    private char[] text = [];

    public ReadOnlySpan<char> Text => text;

    public static bool ContainsOnlyDigitsAndColons(ReadOnlySpan<char> text)
    {
        foreach (var symbol in text)
        {
            if (symbol is < '0' or > ':') return false;
        }
        return !text.IsEmpty;
    }

    public void SetText(ReadOnlySpan<char> digits)
    {
        if (text.Length != digits.Length) (text, Lines) = (new char[digits.Length], new TextLine[digits.Length]);
        digits.CopyTo(text);
    }

    /// <summary>Combines the cached layouts of single characters, so that a new text of the same length allocates no memory.</summary>
    public DigitLayout UpdateLayout(float fontSize, float lineHeight)
    {
        if (FontSize != fontSize)
        {
            // Cache the layouts of all characters now, so that a running clock doesn't allocate memory later.
            foreach (var candidate in supportedCharacters) GetOrCreate(candidate, TextMode.Persian, fontSize, lineHeight);
        }
        var width = 0f;
        for (var i = 0; i < text.Length; i++)
        {
            var line = GetOrCreate(supportedCharacters[text[i] - '0'], TextMode.Persian, fontSize, lineHeight).Lines[0];
            Lines[i] = line with { Left = -width };
            width += line.Width;
        }
        foreach (ref var line in Lines.AsSpan()) line = line with { Width = width };
        FontSize = fontSize;
        Size = (width, fontSize * lineHeight);
        LayoutHash = HashCode.Combine(string.GetHashCode(text), fontSize, lineHeight);
        return this;
    }
}
