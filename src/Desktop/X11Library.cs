using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// By default the library of X11 ends a program at the first refused request. One is enough: another program asks for what was
/// copied here, and closes before it gets its answer.
/// </summary>
internal static unsafe partial class X11Library
{
    /// <summary>Once the window system is known.</summary>
    public static void IgnoreErrors()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") SetErrorHandler(&OnError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnError(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
