using System.Runtime.InteropServices;
using Tarnvik.Engine;

namespace Tarnvik.Desktop;

internal static partial class Program
{
    private static int Main(string[] words)
    {
        KeepMemory();
        try
        {
            var arguments = Arguments.Read(words);
            using var server = arguments.StartsServer ? StandInServer.Start() : null;
            if (server != null) arguments = arguments with { Game = arguments.Game with { Server = server.Address } };
            return arguments.Headless ? Headless.Run(arguments) : new Window(arguments).Run();
        }
        catch (Exception error) when (error is UsageException or StoreException or ScriptException or AssetMissingException or WindowException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    /// <summary>
    /// Drawing allocates and frees a lot outside of .NET. Without this the C library hands the memory back to the system
    /// after each draw and fetches it again for the next, which costs most of a busy frame.
    /// </summary>
    private static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        const int trimThreshold = -1, mapThreshold = -3;
        try
        {
            SetAllocator(trimThreshold, 256 << 20);
            SetAllocator(mapThreshold, 32 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library, which has no such habit.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetAllocator(int option, int value);
}
