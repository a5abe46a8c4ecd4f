using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>Changes default settings of the C library on Linux that don't suit the game.</summary>
internal static partial class CLibrary
{
    private static bool retainsMemory;

    /// <summary>Call this before anything else.</summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux()) return;
        RetainFreedMemory();
        SetUtf8Locale();
    }

    /// <summary>Returns unused memory to the system. Loading sprite sheets and compiling shaders leave much of it.</summary>
    public static void ReleaseFreeMemory()
    {
        if (retainsMemory) Trim(0);
    }

    /// <summary>
    /// Drawing allocates and frees a lot of native memory. By default, the library returns it to the system after each draw call and
    /// requests it again for the next, which takes most of a busy frame. Only images are larger than the mmap threshold, so their memory is
    /// still returned when they are freed.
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
            // Another C library, which doesn't have this problem.
        }
    }

    /// <summary>
    /// The graphics driver fills 24 MB before the first frame. Linux provides this memory in pages of 4 KB, which takes a fifth of the
    /// start-up time. This allows pages of 2 MB instead.
    /// </summary>
    private static unsafe void UseLargePages()
    {
        const int mostMaps = -4, usualMaps = 65536, inLargePieces = 14;
        const nuint piece = 2 << 20, size = 24 << 20;
        // Without mmap, the block comes from the heap, which keeps the memory for later use when the block is freed.
        SetAllocator(mostMaps, 0);
        var block = NativeMemory.Alloc(size);
        Advise(((nuint)block + piece - 1) / piece * piece, size - piece, inLargePieces);
        NativeMemory.Free(block);
        SetAllocator(mostMaps, usualMaps);
    }

    /// <summary>Under X11, a Persian window title loses its last letter unless the locale uses UTF-8.</summary>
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
