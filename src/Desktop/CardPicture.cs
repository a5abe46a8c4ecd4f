using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Drawn by the graphics card through OpenGL.</summary>
internal sealed unsafe class CardPicture : Picture
{
    /// <summary>In bytes: drawn letters lie on up to four sheets of this size, on the card and in memory.</summary>
    private const int RoomForLetters = 2 << 20;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* state;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private readonly KeptPicture kept;

    private CardPicture(SDL_Window* window, SDL_GLContextState* state, Func<string, nint> find, GRGlInterface gl, GRContext context)
    {
        this.window = window;
        this.state = state;
        this.gl = gl;
        this.context = context;
        kept = new KeptPicture(context, find);
    }

    public override GRContext Context => context;

    /// <summary>Before the window is made.</summary>
    public static void Prepare()
    {
        SoftwareCard.Prepare();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>Null when there is no usable OpenGL.</summary>
    public static CardPicture? Open(SDL_Window* window)
    {
        var state = SDL_GL_CreateContext(window);
        if (state == null) return null;
        SDL_GL_SetSwapInterval(1);
        var find = SoftwareCard.OneAtATime(Find);
        var gl = find("glBlitFramebuffer") == 0 ? null : GRGlInterface.Create(name => find(name));
        var context = gl == null ? null : GRContext.CreateGl(gl, new GRContextOptions { GlyphCacheTextureMaximumBytes = RoomForLetters });
        if (context != null) return new CardPicture(window, state, find, gl!, context);
        gl?.Dispose();
        SDL_GL_DestroyContext(state);
        return null;
    }

    /// <summary>Skia also asks for names of EGL, and under X11 some drivers answer with functions that crash.</summary>
    private static nint Find(string name) => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);

    public override void Resize(int width, int height)
    {
        kept.Resize(width, height);
        Surface = kept.Surface ?? throw new WindowException("The window can't be drawn in");
    }

    public override void FollowScreen(bool on) => SDL_GL_SetSwapInterval(on ? 1 : 0);

    public override void Show()
    {
        kept.CopyToWindow();
        SDL_GL_SwapWindow(window);
    }

    public override void Tidy() => context.PurgeUnlockedResources(scratchResourcesOnly: true);

    public override void LetGo() => kept.Rinse();

    public override void Dispose()
    {
        kept.Dispose();
        context.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(state);
    }
}
