using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>Habits of the C library on Linux that don't suit the game.</summary>
internal static partial class CLibrary
{
    private static bool keepsMemory;

    /// <summary>Before anything else is done.</summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux()) return;
        KeepMemory();
        SpeakUtf8();
    }

    /// <summary>Hands back what is free just now: reading sheets and compiling shaders leave much behind that no frame needs.</summary>
    public static void Tidy()
    {
        if (keepsMemory) Trim(0);
    }

    /// <summary>
    /// Drawing allocates and frees a lot outside of .NET. The library hands that memory back to the system after each draw
    /// and fetches it again for the next, which would cost most of a busy frame. Only pictures are larger than the threshold
    /// for maps: they shall leave the memory with their scene.
    /// </summary>
    private static void KeepMemory()
    {
        const int trimThreshold = -1, mapThreshold = -3;
        try
        {
            SetAllocator(trimThreshold, 256 << 20);
            SetAllocator(mapThreshold, 256 << 10);
            keepsMemory = true;
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library, without that habit.
        }
    }

    /// <summary>Under X11 a Persian window title loses its last letter unless letters are said to be UTF-8.</summary>
    private static void SpeakUtf8()
    {
        const int letters = 0;
        var locale = Marshal.PtrToStringUTF8(SetLocale(letters, ""))?.Replace("-", "") ?? "";
        if (!locale.Contains("utf8", StringComparison.OrdinalIgnoreCase)) SetLocale(letters, "C.UTF-8");
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetAllocator(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint spare);

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string locale);
}
