using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>Habits of the C library on Linux that don't suit the game.</summary>
internal static partial class CLibrary
{
    private static bool retainsMemory;

    /// <summary>Before anything else is done.</summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux()) return;
        RetainFreedMemory();
        SetUtf8Locale();
    }

    /// <summary>Hands back what is free just now: reading sheets and compiling shaders leave much behind that no frame needs.</summary>
    public static void ReleaseFreeMemory()
    {
        if (retainsMemory) Trim(0);
    }

    /// <summary>
    /// Drawing allocates and frees a lot outside of .NET. The library hands that memory back to the system after each draw
    /// and fetches it again for the next, which would cost most of a busy frame. Only pictures are larger than the threshold
    /// for maps: they shall leave the memory with their scene.
    /// </summary>
    private static void RetainFreedMemory()
    {
        const int trimThreshold = -1, mapThreshold = -3;
        try
        {
            SetAllocator(trimThreshold, 256 << 20);
            SetAllocator(mapThreshold, 256 << 10);
            UseLargePages();
            retainsMemory = true;
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library, without that habit.
        }
    }

    /// <summary>
    /// The graphics driver fills 24 MB before the first picture. Linux fetches them in pieces of 4 KB, which takes a fifth of the
    /// start. Here it may fetch 2 MB at once.
    /// </summary>
    private static unsafe void UseLargePages()
    {
        const int mostMaps = -4, usualMaps = 65536, inLargePieces = 14;
        const nuint piece = 2 << 20, size = 24 << 20;
        // Without maps a block is cut from the heap, which keeps the room when the block is freed.
        SetAllocator(mostMaps, 0);
        var block = NativeMemory.Alloc(size);
        Advise(((nuint)block + piece - 1) / piece * piece, size - piece, inLargePieces);
        NativeMemory.Free(block);
        SetAllocator(mostMaps, usualMaps);
    }

    /// <summary>Under X11 a Persian window title loses its last letter unless letters are said to be UTF-8.</summary>
    private static void SetUtf8Locale()
    {
        const int letters = 0;
        var locale = Marshal.PtrToStringUTF8(SetLocale(letters, ""))?.Replace("-", "") ?? "";
        if (!locale.Contains("utf8", StringComparison.OrdinalIgnoreCase)) SetLocale(letters, "C.UTF-8");
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetAllocator(int option, int value);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nuint start, nuint length, int how);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint spare);

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string locale);
}
