namespace Tarnvik.Engine;

/// <summary>
/// The layout of text that has only digits and colons and changes often, such as a clock. It belongs to a single label.
/// It is put together from the cached layouts of single characters, so that a change allocates no memory.
/// </summary>
internal sealed class DigitLayout() : TextLayout(0, [], 0, null, null)
{
    /// <summary>In the order of their character codes, so that <c>character - '0'</c> is the index.</summary>
    private static readonly string[] characters = ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9", ":"];

    private char[] text = [];

    public ReadOnlySpan<char> Text => text;

    public static bool CanShow(ReadOnlySpan<char> text)
    {
        foreach (var one in text)
        {
            if (one is < '0' or > ':') return false;
        }
        return !text.IsEmpty;
    }

    public void SetText(ReadOnlySpan<char> figures)
    {
        if (text.Length != figures.Length) (text, Lines) = (new char[figures.Length], new Line[figures.Length]);
        figures.CopyTo(text);
    }

    public DigitLayout LayOut(float size, float lineHeight)
    {
        if (FontSize != size)
        {
            // Cache all characters now. Otherwise, a clock would allocate memory each time that a digit appears for the first time.
            foreach (var one in characters) Of(one, TextMode.Persian, size, lineHeight);
        }
        var width = 0f;
        for (var i = 0; i < text.Length; i++)
        {
            var one = Of(characters[text[i] - '0'], TextMode.Persian, size, lineHeight).Lines[0];
            Lines[i] = one with { Left = -width };
            width += one.Width;
        }
        foreach (ref var one in Lines.AsSpan()) one = one with { Width = width };
        FontSize = size;
        Size = (width, size * lineHeight);
        Fingerprint = HashCode.Combine(string.GetHashCode(text), size, lineHeight);
        return this;
    }
}
