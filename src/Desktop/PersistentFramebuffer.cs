using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Desktop;

/// <summary>
/// A framebuffer that keeps its content, so that only the changes of each frame must be drawn. The window's own buffer is undefined after
/// it was shown. Copying the content there is ten times as fast as drawing it as an image.
/// </summary>
/// <param name="find">Returns the address of an OpenGL function.</param>
internal sealed unsafe class PersistentFramebuffer(GRContext context, Func<string, nint> find) : IDisposable
{
    private const uint Framebuffer = 0x8D40, ReadFramebuffer = 0x8CA8, DrawFramebuffer = 0x8CA9, Texture = 0x0DE1;
    private const uint ColorAttachment = 0x8CE0, ColorBit = 0x4000, ScissorTest = 0x0C11, Nearest = 0x2600;
    private const uint Rgba = 0x1908, Bgra = 0x80E1, Rgba8 = 0x8058, UnsignedByte = 0x1401;
    private const uint Extensions = 0x1F03, FlipY = 0x8BBB;

    private readonly delegate* unmanaged<uint, uint, void> bindFramebuffer = (delegate* unmanaged<uint, uint, void>)find("glBindFramebuffer");
    private readonly delegate* unmanaged<uint, void> disable = (delegate* unmanaged<uint, void>)find("glDisable");

    private readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> blit =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)find("glBlitFramebuffer");

    private uint framebuffer, texture;
    private GRBackendRenderTarget? target;
    private int width, height;

    /// <summary>Null before the first <see cref="Resize"/>, or if the graphics card can't provide it.</summary>
    public SKSurface? Surface { get; private set; }

    /// <summary>Creates a new surface. The old content is lost.</summary>
    public void Resize(int width, int height)
    {
        Dispose();
        this.width = width;
        this.height = height;
        framebuffer = CreateObject("Framebuffer", Framebuffer);

        // If rows and colours are in the same order as in the window, a software driver can simply copy the memory.
        if (HasExtension("GL_MESA_framebuffer_flip_y"))
        {
            ((delegate* unmanaged<uint, uint, int, void>)find("glFramebufferParameteri"))(Framebuffer, FlipY, 1);
        }
        texture = CreateObject("Texture", Texture);
        ((delegate* unmanaged<uint, int, uint, int, int, int, uint, uint, void*, void>)find("glTexImage2D"))(
            Texture, 0, Rgba, width, height, 0, Bgra, UnsignedByte, null);
        ((delegate* unmanaged<uint, uint, uint, uint, int, void>)find("glFramebufferTexture2D"))(
            Framebuffer, ColorAttachment, Texture, texture, 0);

        context.ResetContext();
        target = new GRBackendRenderTarget(width, height, sampleCount: 0, stencilBits: 0, new GRGlFramebufferInfo(framebuffer, Rgba8));
        Surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    public void CopyToWindow()
    {
        context.Flush();
        disable(ScissorTest);
        bindFramebuffer(ReadFramebuffer, framebuffer);
        bindFramebuffer(DrawFramebuffer, 0);
        blit(0, 0, width, height, 0, 0, width, height, ColorBit, Nearest);
        context.ResetContext(GRGlBackendState.RenderTarget | GRGlBackendState.View);
    }

    /// <summary>
    /// A software driver frees old textures only when it draws again, so this makes it clear the window's buffer. Call
    /// <see cref="CopyToWindow"/> before that buffer is shown.
    /// </summary>
    public void ReleaseTextures()
    {
        context.Flush();
        disable(ScissorTest);
        bindFramebuffer(DrawFramebuffer, 0);
        ((delegate* unmanaged<uint, void>)find("glClear"))(ColorBit);
        ((delegate* unmanaged<void>)find("glFlush"))();
        context.ResetContext(GRGlBackendState.RenderTarget | GRGlBackendState.View);
    }

    public void Dispose()
    {
        if (target == null) return;
        context.Flush();
        Surface?.Dispose();
        target.Dispose();
        target = null;
        DeleteObject("Framebuffer", framebuffer);
        DeleteObject("Texture", texture);
    }

    private bool HasExtension(string extension) =>
        Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)find("glGetString"))(Extensions))?.Contains(extension) == true;

    /// <summary>Creates an OpenGL object and binds it.</summary>
    private uint CreateObject(string kind, uint binding)
    {
        uint name;
        ((delegate* unmanaged<int, uint*, void>)find($"glGen{kind}s"))(1, &name);
        ((delegate* unmanaged<uint, uint, void>)find($"glBind{kind}"))(binding, name);
        return name;
    }

    private void DeleteObject(string kind, uint name) => ((delegate* unmanaged<int, uint*, void>)find($"glDelete{kind}s"))(1, &name);
}
