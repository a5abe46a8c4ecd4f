using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Drawn by the graphics card through OpenGL.</summary>
internal sealed unsafe class CardPicture : Picture
{
    private const uint Rgba8 = 0x8058;
    private const int StencilBits = 8;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* state;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private GRBackendRenderTarget? target;
    private KeptPicture? kept;
    private SKSurface? buffer;

    private CardPicture(SDL_Window* window, SDL_GLContextState* state, GRGlInterface gl, GRContext context)
    {
        this.window = window;
        this.state = state;
        this.gl = gl;
        this.context = context;
        context.SetResourceCacheLimit(96 << 20);
    }

    public override GRContext Context => context;

    /// <summary>Before the window is made.</summary>
    public static void Prepare()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>Null when there is no usable OpenGL.</summary>
    public static CardPicture? Open(SDL_Window* window)
    {
        var state = SDL_GL_CreateContext(window);
        if (state == null) return null;
        SDL_GL_SetSwapInterval(1);
        // Skia also asks for names of EGL, and under X11 some drivers answer with functions that crash.
        var gl = GRGlInterface.Create(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        var context = gl == null ? null : GRContext.CreateGl(gl);
        if (context != null) return new CardPicture(window, state, gl!, context);
        gl?.Dispose();
        SDL_GL_DestroyContext(state);
        return null;
    }

    public override void Resize(int width, int height)
    {
        Free();
        target = new GRBackendRenderTarget(width, height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
        buffer = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new WindowException("The window can't be drawn in");
        kept = new KeptPicture(context, width, height);
        Surface = kept.Surface;
    }

    public override void Show()
    {
        kept!.CopyTo(buffer!);
        buffer!.Flush();
        context.Flush();
        SDL_GL_SwapWindow(window);
    }

    public override void Dispose()
    {
        Free();
        context.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(state);
    }

    private void Free()
    {
        kept?.Dispose();
        buffer?.Dispose();
        target?.Dispose();
    }
}
