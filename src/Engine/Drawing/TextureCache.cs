using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The textures of all sprite sheets that are drawn. Textures on the graphics card must be disposed on the render thread: if the garbage collector finalises
/// them, the process crashes.
/// </summary>
internal sealed class TextureCache(GRContext? context) : IDisposable
{
    /// <summary>
    /// The maximum size of Skia's cache, not counting the game's textures. The cache holds glyphs, and temporary images for fading parts of the interface.
    /// </summary>
    private const long LayerAndGlyphCacheBytes = 8 << 20;

    /// <summary>If more pixels than this are freed at once, a whole scene has closed, not only a window. Skia's cached glyphs are then freed, too.</summary>
    private const int MinFreedPixelsForFullPurge = 2 << 20;

    private readonly Dictionary<SpriteSheet, Texture> textures = [];
    private readonly List<SpriteSheet> sheetsWithUnusedTextures = [];
    private int lastTextureId;

    /// <summary>Returns the sheet's texture, or null if the sheet has no image. The image may be loaded later, when the texture is first drawn.</summary>
    public Texture? GetTexture(SpriteSheet sheet)
    {
        if (textures.TryGetValue(sheet, out var texture)) return texture;
        if (!sheet.HasImage) return null;
        texture = new Texture(sheet, context, ++lastTextureId, UpdateSkiaCacheLimit);
        textures.Add(sheet, texture);
        return texture;
    }

    public IEnumerable<SpriteSheet> SpriteSheetsLoadedOnDemand =>
        textures.Where(static texture => texture.Value.WasLoadedOnDemand).Select(static texture => texture.Key);

    public void UploadSpriteSheet(SpriteSheet sheet)
    {
        GetTexture(sheet)?.UploadIfNeeded();
        // Free the preloaded image from main memory. UploadIfNeeded doesn't do this if the sheet has already been drawn.
        if (context != null) sheet.FreeImageIfReloadable();
    }

    /// <returns>False if all textures are still in use.</returns>
    public bool FreeUnusedTextures()
    {
        foreach (var (sheet, texture) in textures)
        {
            if (texture.IsSheetUnloaded) sheetsWithUnusedTextures.Add(sheet);
        }
        if (sheetsWithUnusedTextures.Count == 0) return false;
        var pixels = 0;
        foreach (var sheet in sheetsWithUnusedTextures)
        {
            textures.Remove(sheet, out var unusedTexture);
            unusedTexture!.Dispose();
            pixels += sheet.Width * sheet.Height;
        }
        sheetsWithUnusedTextures.Clear();
        UpdateSkiaCacheLimit();
        // Purge Skia's cache, which still holds the memory of disposed textures. PurgeResources also frees all glyphs, so call it only after a whole scene has
        // closed.
        if (pixels > MinFreedPixelsForFullPurge) context?.PurgeResources();
        else context?.PurgeUnlockedResources(scratchResourcesOnly: false);
        return true;
    }

    /// <summary>Textures count towards the limit of Skia's cache, so the limit has to grow and shrink with them.</summary>
    private void UpdateSkiaCacheLimit() =>
        context?.SetResourceCacheLimit(LayerAndGlyphCacheBytes + textures.Values.Sum(static texture => texture.SizeInBytes));

    public void Dispose()
    {
        foreach (var texture in textures.Values) texture.Dispose();
        textures.Clear();
    }
}
