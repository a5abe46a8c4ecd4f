using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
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
/// What the game was filled with by the build: pictures, sounds and texts under the game's own names.
/// One catalogue serves all worlds of a process.
/// </summary>
public sealed class Assets
{
    const string IndexFile = "index.txt";

    readonly string folder;
    readonly AssetMode mode;
    readonly Dictionary<string, Sheet> sheets = [];
    readonly Dictionary<string, Sprite> sprites = [];
    readonly Dictionary<string, SoundClip> sounds = [];
    readonly Dictionary<string, string> textFiles = [];
    readonly ConcurrentDictionary<string, string?> texts = new();
    readonly ConcurrentDictionary<string, Sprite> standIns = new();
    readonly ConcurrentDictionary<string, bool> named = new();

    Assets(string folder, AssetMode mode)
    {
        this.folder = folder;
        this.mode = mode;
    }

    /// <summary>Hears of each missing asset once.</summary>
    public Action<string> Warn { get; set; } = Console.Error.WriteLine;

    /// <summary>The typeface; null when the build had to do without it and a system font must serve.</summary>
    public string? FontPath { get; private set; }

    /// <summary>A catalogue of nothing, for worlds that need no content.</summary>
    public static Assets Empty() => new("", AssetMode.NoPictures);

    public static Assets Open(string folder, AssetMode mode)
    {
        var index = Path.Combine(folder, IndexFile);
        if (!File.Exists(index))
        {
            throw new AssetMissingException($"no content in {folder}: build the game first");
        }

        var assets = new Assets(folder, mode);
        foreach (var line in File.ReadLines(index))
        {
            assets.Take(line.Split('\t'));
        }

        return assets;
    }

    public Sprite? FindSprite(string name) => sprites.GetValueOrDefault(name);

    /// <summary>The sprite, or a plain stand-in when it is missing.</summary>
    public Sprite Sprite(string name)
    {
        if (sprites.TryGetValue(name, out var sprite))
        {
            return sprite;
        }

        Miss("picture", name);
        return standIns.GetOrAdd(name, StandIn);
    }

    public SoundClip? Sound(string name)
    {
        if (sounds.TryGetValue(name, out var sound))
        {
            return sound;
        }

        Miss("sound", name);
        return null;
    }

    /// <summary>A text by the game's own path, such as "Levels/Level_12". Null when there is none: many paths are only tried.</summary>
    public string? Text(string path) => texts.GetOrAdd(
        path, path => textFiles.TryGetValue(path, out var file) ? File.ReadAllText(Path.Combine(folder, file)) : null);

    /// <summary>The names directly below a path, in order: "Levels", "Items".</summary>
    public IReadOnlyList<string> List(string folder)
    {
        var start = folder.TrimEnd('/') + "/";
        return [.. textFiles.Keys
            .Where(path => path.StartsWith(start, StringComparison.Ordinal) && !path[start.Length..].Contains('/'))
            .Select(path => path[start.Length..])
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>Says which sheets the scene needs: they are read ahead, the others leave the memory.</summary>
    public void Keep(params string[] names)
    {
        foreach (var (name, sheet) in sheets)
        {
            if (!names.Contains(name))
            {
                sheet.Dispose();
            }
            else if (!sheet.Kept)
            {
                Task.Run(() => sheet.Image);
            }
        }
    }

    static Sprite StandIn(string name) => Engine.Sprite.Make(name, new(128), sheet: null);

    void Miss(string kind, string name)
    {
        var message = $"missing {kind}: {name}";
        if (mode.HasFlag(AssetMode.Strict))
        {
            throw new AssetMissingException(message);
        }

        if (named.TryAdd(message, true))
        {
            Warn(message);
        }
    }

    void Take(string[] part)
    {
        switch (part[0])
        {
            case "sprite":
                sprites[part[1]] = ReadSprite(part);
                break;
            case "text":
                textFiles[part[1]] = part[2];
                break;
            case "font":
                FontPath = Path.Combine(folder, part[1]);
                break;
        }
    }

    Sprite ReadSprite(string[] part)
    {
        float Number(int at) => float.Parse(part[at], CultureInfo.InvariantCulture);
        var area = SKRectI.Create((int)Number(3), (int)Number(4), (int)Number(5), (int)Number(6));
        return Engine.Sprite.Make(
            part[1], new Vector2(area.Width, area.Height), Number(7), new(Number(8), Number(9)),
            new(Number(10), Number(11), Number(12), Number(13)), sheets.GetValueOrDefault(part[2]), area);
    }
}
