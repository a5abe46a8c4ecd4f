using SkiaSharp;
using Topten.RichTextKit;

namespace Tarnvik.Engine;

/// <summary>Chooses the typeface for each text, and caches the fonts.</summary>
internal sealed class Fonts : FontMapper
{
    /// <summary>The font family for Latin words with digits, such as "PV42". The main typeface would draw their digits as Persian ones.</summary>
    public const string LatinFontFamily = "Latin";

    private static readonly PerWorldValue<Fonts> current = new(() => new Fonts(World.Current.Assets));

    private readonly Dictionary<(SKTypeface, float), SKFont> fonts = [];
    private readonly Dictionary<int, SKTypeface?> fallbackTypefaces = [];
    private readonly Lazy<SKTypeface> latinTypeface;

    private Fonts(Assets assets)
    {
        MainTypeface = ReadTypeface(assets.FontPath) ?? SKTypeface.Default;
        latinTypeface = new(() => ReadTypeface(assets.LatinFontPath) ?? MainTypeface);
    }

    public static Fonts Current => current.Value;

    public SKTypeface MainTypeface { get; }

    /// <summary>Replaces RichTextKit's own lookup, which takes a hundred times as long as the layout.</summary>
    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants) =>
        style.FontFamily == LatinFontFamily ? latinTypeface.Value : MainTypeface;

    public SKFont GetFont(SKTypeface typeface, float size)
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

    public SKTypeface GetTypefaceFor(int character)
    {
        if (GetFont(MainTypeface, 16).GetGlyph(character) != 0) return MainTypeface;
        if (!fallbackTypefaces.TryGetValue(character, out var other)) fallbackTypefaces[character] = other = SKFontManager.Default.MatchCharacter(character);
        return other ?? MainTypeface;
    }

    private static SKTypeface? ReadTypeface(string? path) => path == null ? null : SKTypeface.FromFile(path);
}
