using SkiaSharp;
using Topten.RichTextKit;

namespace Tarnvik.Engine;

/// <summary>The typeface of a world, and what is needed to draw with it.</summary>
internal sealed class Fonts : FontMapper
{
    /// <summary>The family of words in Latin letters: their figures are Latin, too.</summary>
    public const string LatinFamily = "Latin";

    private static readonly WorldLocal<Fonts> current = new(() => new Fonts(World.Current.Assets));

    private readonly Dictionary<(SKTypeface, float), SKFont> fonts = [];
    private readonly Dictionary<int, SKTypeface?> fallbackTypefaces = [];
    private readonly Lazy<SKTypeface> latin;

    private Fonts(Assets assets)
    {
        Typeface = Read(assets.FontPath) ?? SKTypeface.Default;
        latin = new(() => Read(assets.LatinFontPath) ?? Typeface);
    }

    public static Fonts Current => current.Value;

    public SKTypeface Typeface { get; }

    /// <summary>RichTextKit's own look-up costs a hundred times as much as the layout.</summary>
    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants) => style.FontFamily == LatinFamily ? latin.Value : Typeface;

    public SKFont Font(SKTypeface typeface, float size)
    {
        if (fonts.TryGetValue((typeface, size), out var font)) return font;
        return fonts[(typeface, size)] = new SKFont(typeface, size)
        {
            Subpixel = true,
            Edging = SKFontEdging.Antialias,
            Hinting = SKFontHinting.None,
            LinearMetrics = true,
        };
    }

    /// <summary>The typeface that has the character; a system font when ours lacks it.</summary>
    public SKTypeface TypefaceFor(int character)
    {
        if (Font(Typeface, 16).GetGlyph(character) != 0) return Typeface;
        if (!fallbackTypefaces.TryGetValue(character, out var other)) fallbackTypefaces[character] = other = SKFontManager.Default.MatchCharacter(character);
        return other ?? Typeface;
    }

    private static SKTypeface? Read(string? path) => path == null ? null : SKTypeface.FromFile(path);
}
