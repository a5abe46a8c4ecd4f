using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The sheets as the canvas draws them: on the graphics card, or as they are in memory.
/// Images on the card must be disposed on the drawing thread; left to the collector they end the process.
/// </summary>
internal sealed class TextureCache(GRContext? context) : IDisposable
{
    /// <summary>In bytes: for what fades, and for letters.</summary>
    private const long EffectCacheBytes = 8 << 20;

    /// <summary>The sheets of a window have fewer.</summary>
    private const int MinPixelsForFullPurge = 2 << 20;

    private readonly Dictionary<Sheet, Texture> textures = [];
    private readonly List<Sheet> staleSheets = [];
    private int last;

    /// <summary>Null when the sheet has no picture. It isn't read before something of it is seen.</summary>
    public Texture? Get(Sheet sheet)
    {
        if (textures.TryGetValue(sheet, out var texture)) return texture;
        if (!sheet.HasPicture) return null;
        texture = new Texture(sheet, context, ++last, UpdateSkiaCacheLimit);
        textures.Add(sheet, texture);
        return texture;
    }

    public IEnumerable<Sheet> SheetsLoadedOnDemand => textures.Where(static one => one.Value.WasLoadedOnDemand).Select(static one => one.Key);

    /// <summary>Takes a sheet that was read ahead. The reading may have lost the race: then its pixels are there twice.</summary>
    public void Upload(Sheet sheet)
    {
        Get(sheet)?.EnsureUploaded();
        if (context != null) sheet.Release();
    }

    /// <summary>Drops what the current scene no longer keeps; false when there was nothing.</summary>
    public bool RemoveStale()
    {
        foreach (var (sheet, texture) in textures)
        {
            if (texture.IsStale) staleSheets.Add(sheet);
        }
        if (staleSheets.Count == 0) return false;
        var pixels = 0;
        foreach (var sheet in staleSheets)
        {
            textures.Remove(sheet, out var old);
            old!.Dispose();
            pixels += sheet.Width * sheet.Height;
        }
        staleSheets.Clear();
        UpdateSkiaCacheLimit();
        // Else Skia keeps their room for others of the same size, which don't come. With a scene also go all letters that were ever drawn.
        if (pixels > MinPixelsForFullPurge) context?.PurgeResources();
        else context?.PurgeUnlockedResources(scratchResourcesOnly: false);
        return true;
    }

    /// <summary>Skia keeps the room of each effect for the next one, as long as it may.</summary>
    private void UpdateSkiaCacheLimit() =>
        context?.SetResourceCacheLimit(EffectCacheBytes + textures.Values.Sum(static one => one.SizeInBytes));

    public void Dispose()
    {
        foreach (var texture in textures.Values) texture.Dispose();
        textures.Clear();
    }
}
