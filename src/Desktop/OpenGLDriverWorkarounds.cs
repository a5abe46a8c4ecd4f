using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>Workarounds for OpenGL drivers that draw on the CPU. They save memory and avoid drawing errors.</summary>
internal static unsafe partial class OpenGLDriverWorkarounds
{
    private const uint GlRendererNameQuery = 0x1F01;

    private static delegate* unmanaged<uint, uint, void> bindFramebuffer;
    private static delegate* unmanaged<void> finishDrawing;

    /// <summary>Call this before OpenGL is loaded.</summary>
    public static void SetDriverOptions()
    {
        // Disable Mesa's fast path for axis-aligned rectangles: it sometimes skips a rectangle, and doesn't speed up the game.
        if (OperatingSystem.IsLinux()) SetEnvironmentVariable("LP_PERF", "no_rast_linear", overwrite: 0);
    }

    /// <summary>If OpenGL draws on the CPU, replaces glBindFramebuffer with a version that first finishes drawing to the previous framebuffer.</summary>
    /// <returns>The function with which to look up OpenGL functions from now on.</returns>
    public static Func<string, nint> ReplaceBindFramebuffer(Func<string, nint> getFunctionAddress)
    {
        const string bindFunctionName = "glBindFramebuffer";
        var name = ((delegate* unmanaged<uint, nint>)getFunctionAddress("glGetString"))(GlRendererNameQuery);
        if (Marshal.PtrToStringUTF8(name)?.StartsWith("llvmpipe", StringComparison.Ordinal) != true) return getFunctionAddress;
        bindFramebuffer = (delegate* unmanaged<uint, uint, void>)getFunctionAddress(bindFunctionName);
        finishDrawing = (delegate* unmanaged<void>)getFunctionAddress("glFinish");
        return name => name == bindFunctionName ? (nint)(delegate* unmanaged<uint, uint, void>)&FinishDrawingAndBindFramebuffer : getFunctionAddress(name);
    }

    [UnmanagedCallersOnly]
    private static void FinishDrawingAndBindFramebuffer(uint target, uint framebuffer)
    {
        // Finish drawing to the previous framebuffer first. Otherwise, the driver keeps a command buffer, usually of 64 KB, in memory for each draw call.
        // Waiting costs no time, as the window needs the finished frame anyway.
        finishDrawing();
        bindFramebuffer(target, framebuffer);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironmentVariable(string name, string value, int overwrite);
}
