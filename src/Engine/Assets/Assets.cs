using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Tarnvik.Engine;

[Flags]
public enum AssetMode
{
    /// <summary>Sprites have names and sizes, but no pixels.</summary>
    NoPictures = 0,

    /// <summary>Images for an app window of 720 x 1280 pixels.</summary>
    Pictures1x = 1,

    /// <summary>Images for larger app windows, with twice the width and height.</summary>
    Pictures2x = 2,

    /// <summary>A missing asset causes an exception instead of a warning.</summary>
    Strict = 4,
}

public sealed class AssetMissingException(string message) : Exception(message);

/// <summary>
/// The images, sounds and texts that the build has prepared for the game. An asset can have several names.
/// All worlds of a process can share one instance.
/// </summary>
public sealed class Assets
{
    private readonly string folder;
    private readonly AssetMode mode;
    private readonly byte[] textBytes = [];
    private readonly Dictionary<string, Sheet> sheets = [];
    private readonly Dictionary<string, Sprite> sprites = [];
    private readonly Dictionary<string, SoundClip> sounds = [];
    private readonly Dictionary<string, (int Start, int Length)> textRanges = [];
    private readonly ConcurrentDictionary<string, string?> texts = new();
    private readonly ConcurrentDictionary<string, Sprite> placeholderSprites = new();
    private readonly ConcurrentDictionary<string, bool> reportedMissing = new();
    private readonly ConcurrentQueue<Sheet> preloadedSheets = new();
    private readonly Lazy<Sheet?> placeholderSheet;

    private Assets(string folder, AssetMode mode)
    {
        this.folder = folder;
        this.mode = mode;
        placeholderSheet = new(() => Scale == 0 ? null : PlaceholderSheet.Create());
        if (folder.Length == 0) return;

        var index = Path.Combine(folder, "index.txt");
        if (!File.Exists(index)) throw new AssetMissingException($"no content in {folder}: build the game first");

        textBytes = File.ReadAllBytes(Path.Combine(folder, "texts.bin"));
        foreach (var line in File.ReadLines(index)) AddFromIndex(line.Split('\t'));
    }

    /// <summary>The folder where the build puts the content of the running program.</summary>
    public static string Folder => Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Called once for each missing asset.</summary>
    public Action<string> Warn { get; set; } = Console.Error.WriteLine;

    /// <summary>Null if the game was built without its font. A system font is then used.</summary>
    public string? FontPath { get; private set; }

    /// <summary>The same font with Latin digits, for text in Latin letters.</summary>
    public string? LatinFontPath { get; private set; }

    /// <summary>False if sprites have only names and sizes.</summary>
    public bool HasPictures => Scale > 0;

    private int Scale => (int)mode & 3;

    /// <summary>Takes the next preloaded sheet, which may still have to be uploaded to the graphics card.</summary>
    internal bool TryTakePreloadedSheet([NotNullWhen(true)] out Sheet? sheet) => preloadedSheets.TryDequeue(out sheet);

    /// <summary>For worlds that need no content.</summary>
    public static Assets Empty() => new("", AssetMode.NoPictures);

    public static Assets Open(string folder, AssetMode mode) => new(folder, mode);

    /// <summary>Opens the content in <see cref="Folder"/>.</summary>
    public static Assets Open(AssetMode mode) => new(Folder, mode);

    public Sprite? FindSprite(string name) => sprites.GetValueOrDefault(name);

    /// <summary>Returns a placeholder if the sprite is missing.</summary>
    public Sprite Sprite(string name)
    {
        if (sprites.TryGetValue(name, out var sprite)) return sprite;

        ReportMissing("picture", name);
        return placeholderSprites.GetOrAdd(name, name => Engine.Sprite.Make(name, new(128), sheet: placeholderSheet.Value));
    }

    /// <summary>Returns null if the sound is missing.</summary>
    public SoundClip? Sound(string name)
    {
        if (sounds.TryGetValue(name, out var sound)) return sound;

        ReportMissing("sound", name);
        return null;
    }

    /// <summary>Returns the text with a path such as "Levels/Level_12". Null if there is none, without a warning: many texts are optional.</summary>
    public string? Text(string path) => texts.GetOrAdd(
        path, path => textRanges.TryGetValue(path, out var place) ? Encoding.UTF8.GetString(textBytes, place.Start, place.Length) : null);

    /// <summary>For tests, and for tools that try out new levels.</summary>
    public void ReplaceText(string path, string text) => texts[path] = text;

    /// <summary>Adds a line to a text under all of its names. Returns false if there is no such text.</summary>
    public bool AppendTextLine(string path, string line)
    {
        if (!textRanges.TryGetValue(path, out var place)) return false;
        foreach (var (name, _) in textRanges.Where(other => other.Value == place)) ReplaceText(name, $"{Text(name)}\n{line}");
        return true;
    }

    /// <summary>The sorted names of all texts in a folder such as "Levels", without those in subfolders.</summary>
    public IReadOnlyList<string> ListTexts(string folder)
    {
        var start = folder.TrimEnd('/') + "/";
        return [.. textRanges.Keys.Union(texts.Where(static text => text.Value != null).Select(static text => text.Key))
            .Where(path => path.StartsWith(start, StringComparison.Ordinal) && !path[start.Length..].Contains('/'))
            .Select(path => path[start.Length..])
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>Preloads the sheets that a scene needs, and frees all others.</summary>
    public void KeepOnlySheets(params string[] names)
    {
        DropSheets([.. sheets.Keys.Except(names)]);
        PreloadSheets(names);
    }

    /// <summary>Frees the memory of sheets that won't be visible for a while. They are loaded again when they are next drawn.</summary>
    public void DropSheets(params string[] names)
    {
        foreach (var name in names) sheets.GetValueOrDefault(name)?.Dispose();
    }

    /// <summary>Loads sheets in the background before they are needed.</summary>
    public void PreloadSheets(params string[] names)
    {
        if (!HasPictures) return;

        foreach (var name in names)
        {
            if (!sheets.TryGetValue(name, out var sheet)) ReportMissing("sheet", name);
            else if (!sheet.IsInUse) Task.Run(() => LoadSheet(sheet));
        }
    }

    private void LoadSheet(Sheet sheet)
    {
        if (sheet.Image != null) preloadedSheets.Enqueue(sheet);
    }

    private void ReportMissing(string kind, string name)
    {
        var message = $"missing {kind}: {name}";
        if (mode.HasFlag(AssetMode.Strict)) throw new AssetMissingException(message);

        if (reportedMissing.TryAdd(message, true)) Warn(message);
    }

    /// <summary>Adds the asset in one line of index.txt, which the build writes. The columns are its kind, its name and its properties.</summary>
    private void AddFromIndex(string[] part)
    {
        var name = part[1];
        float Number(int at) => float.Parse(part[at], CultureInfo.InvariantCulture);
        int Whole(int at) => int.Parse(part[at], CultureInfo.InvariantCulture);

        switch (part[0])
        {
            case "sheet" when Scale > 0:
                var pixels = Path.Combine(folder, "sheets", $"{name}.{Scale}x");
                // Fail now. Otherwise the sprites on this sheet would be invisible later.
                if (!File.Exists(pixels)) throw new AssetMissingException($"{pixels} is missing");
                sheets.Add(name, new(name, Whole(2) * Scale, Whole(3) * Scale, () => SheetFile.Read(pixels)));
                break;
            case "sprite":
                sprites.Add(name, Engine.Sprite.Make(
                    name,
                    size: new(Number(7), Number(8)),
                    pixelsPerUnit: Number(9),
                    pivot: new(Number(10), Number(11)),
                    border: new(Number(12), Number(13), Number(14), Number(15)),
                    sheet: sheets.GetValueOrDefault(part[2]),
                    source: SKRectI.Create(Whole(3) * Scale, Whole(4) * Scale, Whole(5) * Scale, Whole(6) * Scale)));
                break;
            case "sound":
                var samples = Path.Combine(folder, part[2]);
                sounds.Add(name, new(name, Number(3), Whole(4), Whole(5), (from, into) => WaveFile.Read(samples, from, into)));
                break;
            case "text":
                textRanges.Add(name, (Whole(2), Whole(3)));
                break;
            case "alias" when part[2] == "sprite":
                sprites.Add(name, sprites[part[3]]);
                break;
            case "alias" when part[2] == "sound":
                sounds.Add(name, sounds[part[3]]);
                break;
            case "alias":
                textRanges.Add(name, textRanges[part[3]]);
                break;
            case "font":
                FontPath = Path.Combine(folder, name);
                LatinFontPath = Path.Combine(folder, part[2]);
                break;
        }
    }
}
