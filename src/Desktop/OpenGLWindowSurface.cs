using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Draws frames with OpenGL.</summary>
internal sealed unsafe class OpenGLWindowSurface : WindowSurface
{
    /// <summary>The size of a texture that caches drawn letters. There are up to four, each in graphics memory and in main memory.</summary>
    private const int GlyphCacheBytes = 2 << 20;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* glContext;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private readonly PersistentFramebuffer framebuffer;

    private OpenGLWindowSurface(SDL_Window* window, SDL_GLContextState* state, Func<string, nint> find, GRGlInterface gl, GRContext context)
    {
        this.window = window;
        this.glContext = state;
        this.gl = gl;
        this.context = context;
        framebuffer = new PersistentFramebuffer(context, find);
    }

    public override GRContext Context => context;

    /// <summary>Call this before the window is created.</summary>
    public static void Prepare()
    {
        SoftwareOpenGL.Prepare();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>Null if OpenGL can't be used.</summary>
    public static OpenGLWindowSurface? Open(SDL_Window* window)
    {
        var state = SDL_GL_CreateContext(window);
        if (state == null) return null;
        SDL_GL_SetSwapInterval(1);
        var find = SoftwareOpenGL.FinishBeforeBind(Find);
        var gl = find("glBlitFramebuffer") == 0 ? null : GRGlInterface.Create(name => find(name));
        var context = gl == null ? null : GRContext.CreateGl(gl, new GRContextOptions { GlyphCacheTextureMaximumBytes = GlyphCacheBytes });
        if (context != null) return new OpenGLWindowSurface(window, state, find, gl!, context);
        gl?.Dispose();
        SDL_GL_DestroyContext(state);
        return null;
    }

    /// <summary>Skia also looks up EGL functions. Under X11, some drivers return functions that crash, so these are reported as missing.</summary>
    private static nint Find(string name) => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);

    public override void Resize(int width, int height)
    {
        framebuffer.Resize(width, height);
        Surface = framebuffer.Surface ?? throw new WindowException("The window can't be drawn in");
    }

    public override void SetVSync(bool on) => SDL_GL_SetSwapInterval(on ? 1 : 0);

    public override void Present()
    {
        framebuffer.CopyToWindow();
        SDL_GL_SwapWindow(window);
    }

    public override void PurgeUnusedResources() => context.PurgeUnlockedResources(scratchResourcesOnly: true);

    public override void ReleaseTextures() => framebuffer.ReleaseTextures();

    public override void Dispose()
    {
        framebuffer.Dispose();
        context.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(glContext);
    }
}
