/*
 * Sets up an EGL display, configuration, context and pixel buffer, and gives callers a Skia
 * GRContext on top of them. TryCreate takes the steps in the order in which each needs the one
 * before, and returns null when a checked step fails or the library is missing. EGL makes a
 * context current for the calling thread only, so creation, drawing and Dispose belong on the same
 * thread.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Bench;

/// <summary>Uses OpenGL without a window or a screen. This works on machines that have the library EGL, such as Linux with the Mesa drivers.</summary>
internal sealed partial class OffscreenOpenGL : IDisposable
{
    /// <summary>
    /// EGL defines these numbers, so they must match its headers.
    /// </summary>
    private const int HeadlessPlatformId = 0x31DD;
    private const int OpenGlApi = 0x30A2;
    private const int SupportedApisKey = 0x3040;
    private const int OpenGlSupportFlag = 0x0008;
    private const int SurfaceTypesKey = 0x3033;
    private const int PixelBufferFlag = 0x0001;
    private const int BitsPerPixelKey = 0x3020;
    private const int Width = 0x3057, Height = 0x3056;
    private const int EndOfAttributes = 0x3038;

    private readonly nint display;
    private readonly nint eglContext;

    private OffscreenOpenGL(nint display, nint eglContext, GRContext context) =>
        (this.display, this.eglContext, Context) = (display, eglContext, context);

    public GRContext Context { get; }

    /// <summary>Creates an OpenGL context that draws into a buffer of this size instead of a window. Returns null if this machine doesn't support it.</summary>
    public static OffscreenOpenGL? TryCreate(int width = 1, int height = 1)
    {
        try
        {
            var display = GetDisplay(HeadlessPlatformId, 0, 0);
            if (display == 0 || !Initialize(display, out _, out _) || !BindApi(OpenGlApi)) return null;
            // Each key is followed by its value. EGL reads on until EndOfAttributes, and without
            // it would run past the array.
            int[] attributes = [SupportedApisKey, OpenGlSupportFlag, SurfaceTypesKey, PixelBufferFlag, BitsPerPixelKey, 24, EndOfAttributes];
            // The call can succeed and still find no configuration, so the count is checked as
            // well.
            if (!ChooseConfig(display, attributes, out var config, 1, out var configCount) || configCount == 0) return null;
            var eglContext = CreateContext(display, config, 0, [EndOfAttributes]);
            var buffer = CreateBuffer(display, config, [Width, width, Height, height, EndOfAttributes]);
            // The context must be current before Skia starts below, as Skia asks the driver about
            // the current one.
            if (eglContext == 0 || !MakeCurrent(display, buffer, buffer, eglContext)) return null;
            // Names that begin with egl are answered with 0, as if there were no such function.
            // Others, such as glClear, are looked up through EGL.
            var gl = GRGlInterface.CreateOpenGl(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : GetProcAddress(name));
            var context = gl == null ? null : GRContext.CreateGl(gl);
            return context == null ? null : new OffscreenOpenGL(display, eglContext, context);
        }
        catch (DllNotFoundException)
        {
            // The library is loaded at the first call into it, so a machine without it ends up
            // here.
            return null;
        }
    }

    public void Dispose()
    {
        // Skia needs the context to be current while it frees its OpenGL objects, so the context
        // is released from the thread and destroyed only afterwards.
        Context.Dispose();
        MakeCurrent(display, 0, 0, 0);
        DestroyContext(display, eglContext);
    }

    private const string LibraryName = "libEGL.so.1";

    [LibraryImport(LibraryName, EntryPoint = "eglGetPlatformDisplay")]
    private static partial nint GetDisplay(int platform, nint nativeDisplay, nint attributes);

    /// <summary>
    /// An EGL boolean is 32 bits wide, as UnmanagedType.Bool expects.
    /// </summary>
    [LibraryImport(LibraryName, EntryPoint = "eglInitialize")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool Initialize(nint display, out int major, out int minor);

    [LibraryImport(LibraryName, EntryPoint = "eglBindAPI")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool BindApi(int api);

    /// <summary>
    /// There is room for one configuration only, so size must stay 1, or EGL could write beyond it.
    /// </summary>
    [LibraryImport(LibraryName, EntryPoint = "eglChooseConfig")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool ChooseConfig(nint display, int[] attributes, out nint config, int size, out int configCount);

    [LibraryImport(LibraryName, EntryPoint = "eglCreateContext")]
    private static partial nint CreateContext(nint display, nint config, nint sharedContext, int[] attributes);

    [LibraryImport(LibraryName, EntryPoint = "eglCreatePbufferSurface")]
    private static partial nint CreateBuffer(nint display, nint config, int[] attributes);

    [LibraryImport(LibraryName, EntryPoint = "eglMakeCurrent")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool MakeCurrent(nint display, nint drawSurface, nint readSurface, nint context);

    [LibraryImport(LibraryName, EntryPoint = "eglDestroyContext")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool DestroyContext(nint display, nint context);

    [LibraryImport(LibraryName, EntryPoint = "eglGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint GetProcAddress(string name);
}
