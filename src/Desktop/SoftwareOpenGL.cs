using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>
/// Saves memory with a driver that draws on the CPU. Such a driver begins the next framebuffer while it still fills the last one, and keeps
/// the command buffers that it needed for both, 64 KB for most draw calls. This makes it finish one framebuffer before it begins the next.
/// That costs no time, as the window waits for its frame anyway.
/// </summary>
internal static unsafe partial class SoftwareOpenGL
{
    private const uint GlRendererName = 0x1F01;

    private static delegate* unmanaged<uint, uint, void> bindFramebuffer;
    private static delegate* unmanaged<void> finishDrawing;

    /// <summary>
    /// Call this before OpenGL is loaded. Mesa has special code for tiles that contain only upright rectangles. It is no faster here and
    /// sometimes skips a rectangle, so that parts of the board were missing.
    /// </summary>
    public static void SetDriverOptions()
    {
        if (OperatingSystem.IsLinux()) SetEnvironmentVariable("LP_PERF", "no_rast_linear", overwrite: 0);
    }

    /// <param name="getFunctionAddress">Returns the address of an OpenGL function.</param>
    /// <returns>The same, but binding a framebuffer first waits until the previous one is finished. Other drivers stay unchanged.</returns>
    public static Func<string, nint> FinishDrawingBeforeBinding(Func<string, nint> getFunctionAddress)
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
