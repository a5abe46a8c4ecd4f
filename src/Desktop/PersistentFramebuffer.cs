using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Desktop;

/// <summary>A framebuffer that keeps its content between frames, unlike the window's own buffer. So each frame needs to draw only what has changed.</summary>
internal sealed unsafe class PersistentFramebuffer(GRContext context, Func<string, nint> getFunctionAddress) : IDisposable
{
    private const uint GlFramebuffer = 0x8D40, GlReadFramebuffer = 0x8CA8, GlDrawFramebuffer = 0x8CA9, GlTexture2D = 0x0DE1;
    private const uint GlColorAttachment = 0x8CE0, GlColorBufferBit = 0x4000, GlScissorTest = 0x0C11, GlNearestFilter = 0x2600;
    private const uint GlRgbaFormat = 0x1908, GlBgraFormat = 0x80E1, GlRgba8Format = 0x8058, GlUnsignedByte = 0x1401;
    private const uint GlExtensionListQuery = 0x1F03, GlFramebufferFlipY = 0x8BBB;

    private readonly delegate* unmanaged<uint, uint, void> bindFramebuffer = (delegate* unmanaged<uint, uint, void>)getFunctionAddress("glBindFramebuffer");
    private readonly delegate* unmanaged<uint, void> disableGlFeature = (delegate* unmanaged<uint, void>)getFunctionAddress("glDisable");

    private readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> copyFramebufferPixels =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)getFunctionAddress("glBlitFramebuffer");

    private uint framebufferId, textureId;
    private GRBackendRenderTarget? renderTarget;
    private int width, height;

    /// <summary>Null before the first <see cref="Resize"/>, or if the graphics card can't provide a surface.</summary>
    public SKSurface? Surface { get; private set; }

    public void Resize(int width, int height)
    {
        Dispose();
        this.width = width;
        this.height = height;
        framebufferId = CreateGlObject("Framebuffer", GlFramebuffer);

        // Use the window's order of rows and colour channels, so that a software renderer can simply copy the pixels to the window.
        if (HasGlExtension("GL_MESA_framebuffer_flip_y"))
        {
            ((delegate* unmanaged<uint, uint, int, void>)getFunctionAddress("glFramebufferParameteri"))(GlFramebuffer, GlFramebufferFlipY, 1);
        }
        textureId = CreateGlObject("Texture", GlTexture2D);
        ((delegate* unmanaged<uint, int, uint, int, int, int, uint, uint, void*, void>)getFunctionAddress("glTexImage2D"))(
            GlTexture2D, 0, GlRgbaFormat, width, height, 0, GlBgraFormat, GlUnsignedByte, null);
        ((delegate* unmanaged<uint, uint, uint, uint, int, void>)getFunctionAddress("glFramebufferTexture2D"))(
            GlFramebuffer, GlColorAttachment, GlTexture2D, textureId, 0);

        context.ResetContext();
        renderTarget = new GRBackendRenderTarget(width, height, sampleCount: 0, stencilBits: 0, new GRGlFramebufferInfo(framebufferId, GlRgba8Format));
        Surface = SKSurface.Create(context, renderTarget, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    public void CopyToWindow()
    {
        context.Flush();
        disableGlFeature(GlScissorTest);
        bindFramebuffer(GlReadFramebuffer, framebufferId);
        bindFramebuffer(GlDrawFramebuffer, 0);
        // Copying the pixels is ten times as fast as drawing them as an image.
        copyFramebufferPixels(0, 0, width, height, 0, 0, width, height, GlColorBufferBit, GlNearestFilter);
        context.ResetContext(GRGlBackendState.RenderTarget | GRGlBackendState.View);
    }

    /// <summary>
    /// Makes the graphics driver free the textures of unloaded images. This clears the window's buffer, so call <see cref="CopyToWindow"/> before showing the
    /// window again.
    /// </summary>
    public void FreeTexturesOfUnloadedImages()
    {
        context.Flush();
        disableGlFeature(GlScissorTest);
        bindFramebuffer(GlDrawFramebuffer, 0);
        // A software renderer frees textures only when it draws. Clearing the window's buffer counts as drawing.
        ((delegate* unmanaged<uint, void>)getFunctionAddress("glClear"))(GlColorBufferBit);
        ((delegate* unmanaged<void>)getFunctionAddress("glFlush"))();
        context.ResetContext(GRGlBackendState.RenderTarget | GRGlBackendState.View);
    }

    public void Dispose()
    {
        if (renderTarget == null) return;
        context.Flush();
        Surface?.Dispose();
        renderTarget.Dispose();
        renderTarget = null;
        DeleteGlObject("Framebuffer", framebufferId);
        DeleteGlObject("Texture", textureId);
    }

    private bool HasGlExtension(string extension) =>
        Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)getFunctionAddress("glGetString"))(GlExtensionListQuery))?.Contains(extension) == true;

    /// <summary>Creates an OpenGL object and binds it.</summary>
    /// <param name="kind">"Framebuffer" or "Texture", as in the names of the OpenGL functions.</param>
    private uint CreateGlObject(string kind, uint bindingTarget)
    {
        uint objectId;
        ((delegate* unmanaged<int, uint*, void>)getFunctionAddress($"glGen{kind}s"))(1, &objectId);
        ((delegate* unmanaged<uint, uint, void>)getFunctionAddress($"glBind{kind}"))(bindingTarget, objectId);
        return objectId;
    }

    private void DeleteGlObject(string kind, uint objectId) => ((delegate* unmanaged<int, uint*, void>)getFunctionAddress($"glDelete{kind}s"))(1, &objectId);
}
