using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// Changes a default of the X11 library: it ends the program if a request fails.
/// This happens, for example, if another program closes while it is pasting text that was copied in the game.
/// </summary>
internal static unsafe partial class X11Library
{
    /// <summary>Call this after SDL has chosen its video driver.</summary>
    public static void IgnoreFailedRequests()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") SetErrorHandler(&IgnoreError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int IgnoreError(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
