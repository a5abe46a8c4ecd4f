using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Tarnvik.Engine;

[Flags]
public enum AssetLoadingMode
{
    /// <summary>Sprites have names and sizes, but no pixels.</summary>
    NoImages = 0,

    /// <summary>Images for an app window of 720 x 1280 pixels.</summary>
    Images1x = 1,

    /// <summary>Images with twice the width and height of <see cref="Images1x"/>, for larger app windows.</summary>
    Images2x = 2,

    ThrowIfMissing = 4,
}

public sealed class AssetMissingException(string message) : Exception(message);

/// <summary>
/// The images, sounds and texts that the build has prepared for the game. An asset can have several names. Several games in one process can share this object.
/// </summary>
public sealed class Assets
{
    private readonly string folder;
    private readonly AssetLoadingMode mode;
    private readonly byte[] allTextBytes = [];
    private readonly Dictionary<string, SpriteSheet> sheets = [];
    private readonly Dictionary<string, Sprite> sprites = [];
    private readonly Dictionary<string, SoundClip> sounds = [];
    private readonly Dictionary<string, (int Start, int Length)> textByteRanges = [];
    private readonly ConcurrentDictionary<string, string?> texts = new();
    private readonly ConcurrentDictionary<string, Sprite> placeholderSprites = new();
    private readonly ConcurrentDictionary<string, bool> reportedMissingAssets = new();
    private readonly ConcurrentQueue<SpriteSheet> preloadedSpriteSheets = new();
    private readonly Lazy<SpriteSheet?> placeholderSpriteSheet;

    private Assets(string folder, AssetLoadingMode mode)
    {
        this.folder = folder;
        this.mode = mode;
        placeholderSpriteSheet = new(() => ImageScale == 0 ? null : PlaceholderSpriteSheet.Create());
        if (folder.Length == 0) return;

        var index = Path.Combine(folder, "index.txt");
        if (!File.Exists(index)) throw new AssetMissingException($"Can't find the game's content in {folder}. Build the game first.");

        allTextBytes = File.ReadAllBytes(Path.Combine(folder, "texts.bin"));
        foreach (var line in File.ReadLines(index)) AddAssetFromIndexLine(line.Split('\t'));
    }

    /// <summary>The folder that contains the game's assets. The build puts it next to the program.</summary>
    public static string DefaultFolder => Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Called once for each missing image, sound or sprite sheet, with a message. Missing texts aren't reported.</summary>
    public Action<string> OnMissingAsset { get; set; } = Console.Error.WriteLine;

    /// <summary>The path of the game's font. Null if the game was built without this font: text is then drawn in a system font.</summary>
    public string? FontPath { get; private set; }

    /// <summary>The path of the font for text in Latin letters. The main font would show the digits in this text as Persian digits.</summary>
    public string? LatinFontPath { get; private set; }

    /// <summary>False if sprites have only names and sizes.</summary>
    public bool HasImages => ImageScale > 0;

    private int ImageScale => (int)mode & 3;

    /// <summary>Removes the next sheet from the queue of preloaded sheets, so that the caller can upload it to the graphics card.</summary>
    internal bool TryTakePreloadedSpriteSheet([NotNullWhen(true)] out SpriteSheet? sheet) => preloadedSpriteSheets.TryDequeue(out sheet);

    public static Assets CreateEmpty() => new("", AssetLoadingMode.NoImages);

    public static Assets Open(string folder, AssetLoadingMode mode) => new(folder, mode);

    public static Assets Open(AssetLoadingMode mode) => new(DefaultFolder, mode);

    public Sprite? FindSprite(string name) => sprites.GetValueOrDefault(name);

    /// <summary>If the sprite is missing, returns a crossed square, so that the mistake can be seen in the game.</summary>
    public Sprite GetSprite(string name)
    {
        if (sprites.TryGetValue(name, out var sprite)) return sprite;

        ReportMissingAsset("image", name);
        return placeholderSprites.GetOrAdd(name, name => Engine.Sprite.Create(name, new(128), sheet: placeholderSpriteSheet.Value));
    }

    public SoundClip? GetSound(string name)
    {
        if (sounds.TryGetValue(name, out var sound)) return sound;

        ReportMissingAsset("sound", name);
        return null;
    }

    /// <summary>
    /// Returns the text with a path such as "Levels/Level_12". Returns null without a warning if the text doesn't exist, because many texts are optional.
    /// </summary>
    public string? FindText(string path) => texts.GetOrAdd(
        path, path => textByteRanges.TryGetValue(path, out var byteRange) ? Encoding.UTF8.GetString(allTextBytes, byteRange.Start, byteRange.Length) : null);

    /// <summary>Replaces a text in memory, for tests and for tools that try out new levels.</summary>
    public void OverwriteTextInMemory(string path, string text) => texts[path] = text;

    /// <summary>Adds a line to a text in memory. If several paths share this text, all of them get the line. Returns false if the text doesn't exist.</summary>
    public bool AppendLineInMemory(string path, string line)
    {
        if (!textByteRanges.TryGetValue(path, out var byteRange)) return false;
        foreach (var (name, _) in textByteRanges.Where(other => other.Value == byteRange)) OverwriteTextInMemory(name, $"{FindText(name)}\n{line}");
        return true;
    }

    /// <summary>Returns the sorted names of all texts in a folder such as "Levels", without those in subfolders.</summary>
    public IReadOnlyList<string> ListTextNames(string folder)
    {
        var start = folder.TrimEnd('/') + "/";
        return [.. textByteRanges.Keys.Union(texts.Where(static text => text.Value != null).Select(static text => text.Key))
            .Where(path => path.StartsWith(start, StringComparison.Ordinal) && !path[start.Length..].Contains('/'))
            .Select(path => path[start.Length..])
            .Order(StringComparer.Ordinal)];
    }

    public void ReplaceLoadedSpriteSheets(params string[] names)
    {
        UnloadSpriteSheets([.. sheets.Keys.Except(names)]);
        PreloadSpriteSheets(names);
    }

    /// <summary>Frees the memory of sheets that won't be visible for a while. They are loaded again when they are next drawn.</summary>
    public void UnloadSpriteSheets(params string[] names)
    {
        foreach (var name in names) sheets.GetValueOrDefault(name)?.Dispose();
    }

    /// <summary>Starts loading the sheets on other threads, so that the game doesn't have to wait for them later.</summary>
    public void PreloadSpriteSheets(params string[] names)
    {
        if (!HasImages) return;

        foreach (var name in names)
        {
            if (!sheets.TryGetValue(name, out var sheet)) ReportMissingAsset("sheet", name);
            else if (!sheet.IsInUse) Task.Run(() => LoadSpriteSheet(sheet));
        }
    }

    private void LoadSpriteSheet(SpriteSheet sheet)
    {
        if (sheet.Image != null) preloadedSpriteSheets.Enqueue(sheet);
    }

    private void ReportMissingAsset(string assetKind, string name)
    {
        var message = $"missing {assetKind}: {name}";
        if (mode.HasFlag(AssetLoadingMode.ThrowIfMissing)) throw new AssetMissingException(message);

        if (reportedMissingAssets.TryAdd(message, true)) OnMissingAsset(message);
    }

    /// <summary>Adds the asset that a line of index.txt describes. The build writes this file, with the columns kind, name and properties.</summary>
    private void AddAssetFromIndexLine(string[] columns)
    {
        var name = columns[1];
        float ParseFloat(int column) => float.Parse(columns[column], CultureInfo.InvariantCulture);
        int ParseInt(int column) => int.Parse(columns[column], CultureInfo.InvariantCulture);

        switch (columns[0])
        {
            case "sheet" when ImageScale > 0:
                var sheetFile = Path.Combine(folder, "sheets", $"{name}.{ImageScale}x");
                // Fail now. Otherwise the sprites on this sheet would be invisible later.
                if (!File.Exists(sheetFile)) throw new AssetMissingException($"{sheetFile} is missing");
                sheets.Add(name, new(name, ParseInt(2) * ImageScale, ParseInt(3) * ImageScale, () => SpriteSheetFile.ReadImage(sheetFile)));
                break;
            case "sprite":
                sprites.Add(name, Engine.Sprite.Create(
                    name,
                    size: new(ParseFloat(7), ParseFloat(8)),
                    pixelsPerUnit: ParseFloat(9),
                    pivot: new(ParseFloat(10), ParseFloat(11)),
                    border: new(ParseFloat(12), ParseFloat(13), ParseFloat(14), ParseFloat(15)),
                    sheet: sheets.GetValueOrDefault(columns[2]),
                    sheetArea: SKRectI.Create(ParseInt(3) * ImageScale, ParseInt(4) * ImageScale, ParseInt(5) * ImageScale, ParseInt(6) * ImageScale)));
                break;
            case "sound":
                var soundFile = Path.Combine(folder, columns[2]);
                sounds.Add(name, new(name, ParseFloat(3), ParseInt(4), ParseInt(5),
                    (firstSample, buffer) => WaveFile.ReadSamples(soundFile, firstSample, buffer)));
                break;
            case "text":
                textByteRanges.Add(name, (ParseInt(2), ParseInt(3)));
                break;
            case "alias" when columns[2] == "sprite":
                sprites.Add(name, sprites[columns[3]]);
                break;
            case "alias" when columns[2] == "sound":
                sounds.Add(name, sounds[columns[3]]);
                break;
            case "alias":
                textByteRanges.Add(name, textByteRanges[columns[3]]);
                break;
            case "font":
                FontPath = Path.Combine(folder, name);
                LatinFontPath = Path.Combine(folder, columns[2]);
                break;
        }
    }
}
