namespace Tarnvik.Engine;

/// <summary>
/// Figures and colons that are written over again and again, as on a clock. Each stands as it was once laid out by itself,
/// so that nothing new is made. It belongs to one label.
/// </summary>
internal sealed class DigitLayout() : TextLayout(0, [], 0, null, null)
{
    /// <summary>In the order of their characters.</summary>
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
            // All at once: else a clock would make something new for a minute.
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
