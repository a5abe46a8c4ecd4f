using SkiaSharp;
using Topten.RichTextKit;

namespace Tarnvik.Engine;

/// <summary>The typefaces and fonts of a world.</summary>
internal sealed class Fonts : FontMapper
{
    /// <summary>The font family for words in Latin letters. Its digits are Latin, while the main typeface draws Persian ones.</summary>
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

    /// <summary>Replaces RichTextKit's own lookup, which takes a hundred times as long as the layout.</summary>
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

    /// <summary>The typeface of the game, or a system font if that lacks the character.</summary>
    public SKTypeface TypefaceFor(int character)
    {
        if (Font(Typeface, 16).GetGlyph(character) != 0) return Typeface;
        if (!fallbackTypefaces.TryGetValue(character, out var other)) fallbackTypefaces[character] = other = SKFontManager.Default.MatchCharacter(character);
        return other ?? Typeface;
    }

    private static SKTypeface? Read(string? path) => path == null ? null : SKTypeface.FromFile(path);
}
