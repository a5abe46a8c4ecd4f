using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// Keeps the X11 library from closing the game when a request fails. A request fails, for example, if another program closes while it pastes text that was
/// copied in the game.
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
