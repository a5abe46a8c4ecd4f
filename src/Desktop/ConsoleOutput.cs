using System.Runtime.InteropServices;
using System.Text;

namespace Tarnvik.Desktop;

/// <summary>Where the game speaks to whoever started it by a command, or reads its words in a file.</summary>
internal static partial class ConsoleOutput
{
    /// <summary>Before the first word is said.</summary>
    public static void Open()
    {
        const int output = 1, errors = 2;
        if (OperatingSystem.IsWindows()) AttachToParentConsole();
        Console.SetOut(CreateWriter(output, Console.OpenStandardOutput));
        Console.SetError(CreateWriter(errors, Console.OpenStandardError));
    }

    /// <summary>In UTF-8 on all systems, so that Persian survives in a file.</summary>
    private static TextWriter CreateWriter(int descriptor, Func<Stream> open) => OperatingSystem.IsWindows() || IsInherited(descriptor)
        ? new ErrorIgnoringWriter(new StreamWriter(open()) { AutoFlush = true })
        : TextWriter.Null;

    /// <summary>
    /// Who starts the game without an output leaves its number to the first file that .NET opens for itself, and words there would do harm.
    /// Such files are closed to other programs; what the game was given can't be, or it would not have come here.
    /// </summary>
    private static bool IsInherited(int descriptor)
    {
        const int getFlags = 1, closedToOthers = 1;
        return (Control(descriptor, getFlags) & closedToOthers) == 0;
    }

    /// <summary>A program with a window of its own is not told of the command window that it was started from.</summary>
    private static void AttachToParentConsole()
    {
        const int output = -11, caller = -1;
        if (StandardHandle(output) == 0) AttachConsole(caller);
    }

    [LibraryImport("libc", EntryPoint = "fcntl")]
    private static partial int Control(int descriptor, int command);

    [LibraryImport("kernel32", EntryPoint = "GetStdHandle")]
    private static partial nint StandardHandle(int which);

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int process);

    /// <summary>Words may be lost, for instance on a full disk. That must not end a game.</summary>
    private sealed class ErrorIgnoringWriter(TextWriter writer) : TextWriter
    {
        public override Encoding Encoding => writer.Encoding;

        public override void Write(char letter) => Try(() => writer.Write(letter));

        public override void Write(string? text) => Try(() => writer.Write(text));

        public override void WriteLine(string? text) => Try(() => writer.WriteLine(text));

        private static void Try(Action write)
        {
            try { write(); }
            catch (Exception)
            {
                // There is nobody left to tell.
            }
        }
    }
}
