using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>
/// Reduces the memory that a graphics driver needs if it draws on the CPU. Such a driver starts to draw into the next framebuffer before the previous one is
/// finished. So it has to keep the command buffers of both, with 64 KB for most draw calls. This class makes the driver finish each framebuffer first.
/// That costs no time, as the window waits for the finished frame anyway.
/// </summary>
internal static unsafe partial class SoftwareOpenGL
{
    private const uint GlRendererName = 0x1F01;

    private static delegate* unmanaged<uint, uint, void> bindFramebuffer;
    private static delegate* unmanaged<void> finishDrawing;

    /// <summary>
    /// Call this before OpenGL is loaded. Turns off the special code of the Mesa driver for tiles that contain only upright rectangles. This code sometimes
    /// skips a rectangle, so that parts of the board are missing, and it makes the game no faster.
    /// </summary>
    public static void SetDriverOptions()
    {
        if (OperatingSystem.IsLinux()) SetEnvironmentVariable("LP_PERF", "no_rast_linear", overwrite: 0);
    }

    /// <param name="getFunctionAddress">Returns the address of an OpenGL function.</param>
    /// <returns>A replacement for <paramref name="getFunctionAddress"/>. If OpenGL draws on the CPU, its version of glBindFramebuffer first waits until the
    /// previous framebuffer is finished. Otherwise the given function itself.</returns>
    public static Func<string, nint> FinishDrawingBeforeBindingFramebuffer(Func<string, nint> getFunctionAddress)
    {
        const string bindFunctionName = "glBindFramebuffer";
        var name = ((delegate* unmanaged<uint, nint>)getFunctionAddress("glGetString"))(GlRendererName);
        if (Marshal.PtrToStringUTF8(name)?.StartsWith("llvmpipe", StringComparison.Ordinal) != true) return getFunctionAddress;
        bindFramebuffer = (delegate* unmanaged<uint, uint, void>)getFunctionAddress(bindFunctionName);
        finishDrawing = (delegate* unmanaged<void>)getFunctionAddress("glFinish");
        return name => name == bindFunctionName ? (nint)(delegate* unmanaged<uint, uint, void>)&FinishDrawingAndBindFramebuffer : getFunctionAddress(name);
    }

    [UnmanagedCallersOnly]
    private static void FinishDrawingAndBindFramebuffer(uint target, uint framebuffer)
    {
        finishDrawing();
        bindFramebuffer(target, framebuffer);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironmentVariable(string name, string value, int overwrite);
}
