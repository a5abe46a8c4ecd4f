using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>
/// A driver that draws in software begins the next picture or layer while it still fills the last. What it noted for each, 64 KB for
/// most strokes, it keeps until it has as many under way again. So it finishes one before the next begins, and keeps the notes of one.
/// That costs no time, as the window waits for its picture anyway.
/// </summary>
internal static unsafe partial class SoftwareOpenGL
{
    private const uint Renderer = 0x1F01;

    private static delegate* unmanaged<uint, uint, void> bind;
    private static delegate* unmanaged<void> finish;

    /// <summary>
    /// Before OpenGL is there. Mesa fills squares in which only upright rectangles lie in a way of its own, which is no quicker here and
    /// sometimes forgets one: parts of a board's plate were missing.
    /// </summary>
    public static void Prepare()
    {
        if (OperatingSystem.IsLinux()) SetVariable("LP_PERF", "no_rast_linear", overwrite: 0);
    }

    /// <param name="find">The address of a function of OpenGL.</param>
    /// <returns>The same, but whoever turns to another picture first waits for the one before. Other cards are left alone.</returns>
    public static Func<string, nint> FinishBeforeBind(Func<string, nint> find)
    {
        const string next = "glBindFramebuffer";
        var name = ((delegate* unmanaged<uint, nint>)find("glGetString"))(Renderer);
        if (Marshal.PtrToStringUTF8(name)?.StartsWith("llvmpipe", StringComparison.Ordinal) != true) return find;
        bind = (delegate* unmanaged<uint, uint, void>)find(next);
        finish = (delegate* unmanaged<void>)find("glFinish");
        return name => name == next ? (nint)(delegate* unmanaged<uint, uint, void>)&FinishAndBind : find(name);
    }

    [UnmanagedCallersOnly]
    private static void FinishAndBind(uint target, uint frame)
    {
        finish();
        bind(target, frame);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
