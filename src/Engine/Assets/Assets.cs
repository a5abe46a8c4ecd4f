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

    /// <summary>Pictures for a window of 720 x 1280 pixels.</summary>
    Pictures1x = 1,

    /// <summary>Pictures of twice that size.</summary>
    Pictures2x = 2,

    /// <summary>A missing asset is an error instead of a line in the log.</summary>
    Strict = 4,
}

public sealed class AssetMissingException(string message) : Exception(message);

/// <summary>
/// What the build filled the game with: pictures, sounds and texts, under their names here and under the game's own.
/// One catalogue serves all worlds of a process.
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

    /// <summary>Where the build puts the content of a program.</summary>
    public static string Folder => Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Hears of each missing asset once.</summary>
    public Action<string> Warn { get; set; } = Console.Error.WriteLine;

    /// <summary>The typeface; null when the build had to do without it and a font of the system must serve.</summary>
    public string? FontPath { get; private set; }

    /// <summary>The same with Latin figures, for words in Latin letters.</summary>
    public string? LatinFontPath { get; private set; }

    /// <summary>False: sprites have names and sizes only.</summary>
    public bool HasPictures => Scale > 0;

    private int Scale => (int)mode & 3;

    /// <summary>A sheet that was read ahead and may not have been drawn yet.</summary>
    internal bool TryTakePreloadedSheet([NotNullWhen(true)] out Sheet? sheet) => preloadedSheets.TryDequeue(out sheet);

    /// <summary>A catalogue of nothing, for worlds that need no content.</summary>
    public static Assets Empty() => new("", AssetMode.NoPictures);

    public static Assets Open(string folder, AssetMode mode) => new(folder, mode);

    /// <summary>The content of this program.</summary>
    public static Assets Open(AssetMode mode) => new(Folder, mode);

    public Sprite? FindSprite(string name) => sprites.GetValueOrDefault(name);

    /// <summary>The sprite, or a plain stand-in when it is missing.</summary>
    public Sprite Sprite(string name)
    {
        if (sprites.TryGetValue(name, out var sprite)) return sprite;

        ReportMissing("picture", name);
        return placeholderSprites.GetOrAdd(name, name => Engine.Sprite.Make(name, new(128), sheet: placeholderSheet.Value));
    }

    /// <summary>The sound, or null when it is missing.</summary>
    public SoundClip? Sound(string name)
    {
        if (sounds.TryGetValue(name, out var sound)) return sound;

        ReportMissing("sound", name);
        return null;
    }

    /// <summary>A text by the game's own path, such as "Levels/Level_12". Null when there is none: many paths are only tried.</summary>
    public string? Text(string path) => texts.GetOrAdd(
        path, path => textRanges.TryGetValue(path, out var place) ? Encoding.UTF8.GetString(textBytes, place.Start, place.Length) : null);

    /// <summary>Puts a text in the place of the one with this path: for tests, and for tools that make what the game will read.</summary>
    public void ReplaceText(string path, string text) => texts[path] = text;

    /// <summary>Adds a line to a text, under each of its names. False when there is no such text.</summary>
    public bool AppendTextLine(string path, string line)
    {
        if (!textRanges.TryGetValue(path, out var place)) return false;
        foreach (var (name, _) in textRanges.Where(other => other.Value == place)) ReplaceText(name, $"{Text(name)}\n{line}");
        return true;
    }

    /// <summary>The names of the texts directly below a path, in order: "Levels", "Settings".</summary>
    public IReadOnlyList<string> ListTexts(string folder)
    {
        var start = folder.TrimEnd('/') + "/";
        return [.. textRanges.Keys.Union(texts.Where(static text => text.Value != null).Select(static text => text.Key))
            .Where(path => path.StartsWith(start, StringComparison.Ordinal) && !path[start.Length..].Contains('/'))
            .Select(path => path[start.Length..])
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>Says which sheets the scene needs: they are read ahead, the others leave the memory.</summary>
    public void KeepOnlySheets(params string[] names)
    {
        DropSheets([.. sheets.Keys.Except(names)]);
        PreloadSheets(names);
    }

    /// <summary>Frees the memory of sheets that won't be seen for a while.</summary>
    public void DropSheets(params string[] names)
    {
        foreach (var name in names) sheets.GetValueOrDefault(name)?.Dispose();
    }

    /// <summary>Reads what the next scene will need, beside the game.</summary>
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

    /// <summary>One line of the index, written by the press: what it is, its name, and what is to be known of it.</summary>
    private void AddFromIndex(string[] part)
    {
        var name = part[1];
        float Number(int at) => float.Parse(part[at], CultureInfo.InvariantCulture);
        int Whole(int at) => int.Parse(part[at], CultureInfo.InvariantCulture);

        switch (part[0])
        {
            case "sheet" when Scale > 0:
                var pixels = Path.Combine(folder, "sheets", $"{name}.{Scale}x");
                // Else its place would stay black, and nobody be told why.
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
