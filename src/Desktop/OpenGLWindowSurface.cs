using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Draws frames with OpenGL. On machines without OpenGL, <see cref="MemoryWindowSurface"/> is used instead.</summary>
internal sealed unsafe class OpenGLWindowSurface : WindowSurface
{
    /// <summary>
    /// The maximum size of a texture in which Skia caches drawn letters. There are up to four such textures, each with a copy in main memory.
    /// </summary>
    private const int GlyphCacheBytes = 2 << 20;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* glContext;
    private readonly GRGlInterface glInterface;
    private readonly GRContext context;
    private readonly PersistentFramebuffer framebuffer;

    private OpenGLWindowSurface(
        SDL_Window* window, SDL_GLContextState* glContext, Func<string, nint> getFunctionAddress, GRGlInterface glInterface, GRContext context)
    {
        this.window = window;
        this.glContext = glContext;
        this.glInterface = glInterface;
        this.context = context;
        framebuffer = new PersistentFramebuffer(context, getFunctionAddress);
    }

    public override GRContext Context => context;

    /// <summary>Call this before the window is created.</summary>
    public static void Prepare()
    {
        OpenGLDriverWorkarounds.SetDriverOptions();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    public static OpenGLWindowSurface? Open(SDL_Window* window)
    {
        var glContext = SDL_GL_CreateContext(window);
        if (glContext == null) return null;
        SDL_GL_SetSwapInterval(1);
        var getFunctionAddress = OpenGLDriverWorkarounds.ReplaceBindFramebuffer(GetOpenGLFunctionAddress);
        var glInterface = getFunctionAddress("glBlitFramebuffer") == 0 ? null : GRGlInterface.Create(name => getFunctionAddress(name));
        var context = glInterface == null ? null : GRContext.CreateGl(glInterface, new GRContextOptions { GlyphCacheTextureMaximumBytes = GlyphCacheBytes });
        if (context != null) return new OpenGLWindowSurface(window, glContext, getFunctionAddress, glInterface!, context);
        glInterface?.Dispose();
        SDL_GL_DestroyContext(glContext);
        return null;
    }

    /// <summary>
    /// Finds the address of an OpenGL function for Skia. EGL functions are reported as missing, because calling them crashes with some X11 drivers.
    /// </summary>
    private static nint GetOpenGLFunctionAddress(string functionName) =>
        functionName.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(functionName);

    public override void Resize(int width, int height)
    {
        framebuffer.Resize(width, height);
        Surface = framebuffer.Surface ?? throw new AppWindowException("Can't draw in the app window");
    }

    public override void SetVSync(bool isEnabled) => SDL_GL_SetSwapInterval(isEnabled ? 1 : 0);

    public override void ShowFrameInWindow()
    {
        framebuffer.CopyToWindow();
        SDL_GL_SwapWindow(window);
    }

    public override void FreeTemporaryEffectMemory() => context.PurgeUnlockedResources(scratchResourcesOnly: true);

    public override void FreeTexturesOfUnloadedImages() => framebuffer.FreeTexturesOfUnloadedImages();

    public override void Dispose()
    {
        framebuffer.Dispose();
        context.Dispose();
        glInterface.Dispose();
        SDL_GL_DestroyContext(glContext);
    }
}
