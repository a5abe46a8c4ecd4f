using System.Runtime.InteropServices;
using System.Text;

namespace Tarnvik.Desktop;

/// <summary>Sets up the console output, for a game that was started from a terminal or writes to a file.</summary>
internal static partial class ConsoleOutput
{
    /// <summary>Call this before anything is written.</summary>
    public static void Open()
    {
        const int output = 1, errors = 2;
        if (OperatingSystem.IsWindows()) AttachToParentConsole();
        Console.SetOut(CreateWriter(output, Console.OpenStandardOutput));
        Console.SetError(CreateWriter(errors, Console.OpenStandardError));
    }

    /// <summary>Always uses UTF-8, so that Persian text stays readable in a file.</summary>
    private static TextWriter CreateWriter(int descriptor, Func<Stream> open) => OperatingSystem.IsWindows() || IsInherited(descriptor)
        ? new ErrorIgnoringWriter(new StreamWriter(open()) { AutoFlush = true })
        : TextWriter.Null;

    /// <summary>
    /// False if the game was started without this output. Then .NET has reused its number for the first file that it opened, and writing
    /// there would damage that file. Such files are marked as closed to child processes. An inherited output never is.
    /// </summary>
    private static bool IsInherited(int descriptor)
    {
        const int getFlags = 1, closedToOthers = 1;
        return (Control(descriptor, getFlags) & closedToOthers) == 0;
    }

    /// <summary>On Windows, a program with a window of its own is not connected to the console from which it was started.</summary>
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

    /// <summary>Ignores errors, for example on a full disk: lost output must not end the game.</summary>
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
                // There is no other place to report this.
            }
        }
    }
}
