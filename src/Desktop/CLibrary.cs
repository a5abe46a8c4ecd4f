using System.Runtime.InteropServices;

namespace Tarnvik.Desktop;

/// <summary>Replaces defaults of the C library on Linux that don't suit the game: how memory is allocated and freed, and the locale.</summary>
internal static partial class CLibrary
{
    private static bool isKeepingFreedMemory;

    /// <summary>Call this at the very start of the program, before much memory is allocated.</summary>
    public static void ConfigureMemoryAndLocale()
    {
        if (!OperatingSystem.IsLinux()) return;
        KeepFreedMemoryForReuse();
        SetUtf8Locale();
    }

    /// <summary>Call this every few seconds. Otherwise, the C library keeps freed memory, even if the game doesn't need this memory again.</summary>
    public static void ReturnFreeMemoryToSystem()
    {
        if (isKeepingFreedMemory) TrimHeap(0);
    }

    private static void KeepFreedMemoryForReuse()
    {
        const int trimThresholdOption = -1, mapThresholdOption = -3;
        try
        {
            // By default, a busy frame would spend most of its time returning memory to the system and requesting it again.
            SetAllocatorOption(trimThresholdOption, 256 << 20);
            // Blocks above 256 KB, such as textures, are still returned to the system as soon as they are freed.
            SetAllocatorOption(mapThresholdOption, 256 << 10);
            UseLargeMemoryPages();
            isKeepingFreedMemory = true;
        }
        catch (EntryPointNotFoundException)
        {
            // This system doesn't use glibc. Other C libraries don't need these settings.
        }
    }

    /// <summary>Lets the graphics driver use memory pages of 2 MB instead of 4 KB, which speeds up the start of the game.</summary>
    private static unsafe void UseLargeMemoryPages()
    {
        const int maxMappedBlocksOption = -4, defaultMaxMappedBlocks = 65536, useLargePagesAdvice = 14;
        // The graphics driver uses about 24 MB before the first frame. In pages of 4 KB, allocating this memory would take a fifth of the start-up time.
        const nuint largePageSize = 2 << 20, size = 24 << 20;
        // Turn off mmap, so that the next block comes from the heap. When the block is freed, the heap keeps its large pages, and the graphics driver reuses
        // them.
        SetAllocatorOption(maxMappedBlocksOption, 0);
        var block = NativeMemory.Alloc(size);
        AdviseMemoryUse(((nuint)block + largePageSize - 1) / largePageSize * largePageSize, size - largePageSize, useLargePagesAdvice);
        NativeMemory.Free(block);
        SetAllocatorOption(maxMappedBlocksOption, defaultMaxMappedBlocks);
    }

    /// <summary>Under X11, a Persian window title loses its last letter unless the locale uses UTF-8.</summary>
    private static void SetUtf8Locale()
    {
        const int characterCategory = 0;
        var locale = Marshal.PtrToStringUTF8(SetLocale(characterCategory, ""))?.Replace("-", "") ?? "";
        if (!locale.Contains("utf8", StringComparison.OrdinalIgnoreCase)) SetLocale(characterCategory, "C.UTF-8");
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetAllocatorOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int AdviseMemoryUse(nuint start, nuint length, int advice);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int TrimHeap(nuint bytesToKeep);

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string locale);
}
