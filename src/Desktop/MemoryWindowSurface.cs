/*
 * Lets Skia draw into main memory and uses an SDL renderer to bring the result into the window.
 * Resize must run before the first frame, as it creates both the Skia surface and the texture of
 * the same size. ShowFrameInWindow then copies surface to texture and texture to window.
 */
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Draws frames in memory and copies them to the app window, for machines without OpenGL.</summary>
internal sealed unsafe class MemoryWindowSurface : WindowSurface
{
    private readonly SDL_Renderer* renderer;
    private SDL_Texture* texture;

    public MemoryWindowSurface(SDL_Window* window)
    {
        renderer = SDL_CreateRenderer(window, (Utf8String)null);
        if (renderer == null) throw new AppWindowException("Can't draw in the app window");
        SDL_SetRenderVSync(renderer, 1);
    }

    public override void Resize(int width, int height)
    {
        FreeSurfaceAndTexture();
        Surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        // RGBA32 has the same byte order as Rgba8888 above, so the pixels can be copied
        // unconverted.
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TextureAccess.SDL_TEXTUREACCESS_STREAMING, width, height);
        if (texture == null) throw new AppWindowException("Can't draw in the app window");
        SDL_SetTextureBlendMode(texture, SDL_BlendMode.SDL_BLENDMODE_NONE);
    }

    public override void ShowFrameInWindow()
    {
        using var pixels = Surface.PeekPixels();
        SDL_UpdateTexture(texture, null, pixels.GetPixels(), pixels.RowBytes);
        SDL_RenderTexture(renderer, texture, null, null);
        SDL_RenderPresent(renderer);
    }

    public override void Dispose()
    {
        // The texture goes first, because it belongs to the renderer.
        FreeSurfaceAndTexture();
        SDL_DestroyRenderer(renderer);
    }

    private void FreeSurfaceAndTexture()
    {
        // Surface is still null at the first Resize.
        Surface?.Dispose();
        if (texture != null) SDL_DestroyTexture(texture);
        texture = null;
    }
}
