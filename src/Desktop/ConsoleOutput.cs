using System.Runtime.InteropServices;
using System.Text;

namespace Tarnvik.Desktop;

/// <summary>Sets up the console output, which goes to the terminal from which the game was started, or to a file.</summary>
internal static partial class ConsoleOutput
{
    /// <summary>Call this before anything is written to the console.</summary>
    public static void SetUpConsoleWriters()
    {
        const int output = 1, errors = 2;
        if (OperatingSystem.IsWindows()) AttachToParentConsole();
        Console.SetOut(CreateOutputWriter(output, Console.OpenStandardOutput));
        Console.SetError(CreateOutputWriter(errors, Console.OpenStandardError));
    }

    /// <summary>
    /// Returns a UTF-8 writer, because the output may be Persian. If the game was started with this output closed, the writer discards the text.
    /// </summary>
    private static TextWriter CreateOutputWriter(int fileDescriptor, Func<Stream> openStream) =>
        OperatingSystem.IsWindows() || IsInheritedFromParentProcess(fileDescriptor)
        ? new ErrorIgnoringWriter(new StreamWriter(openStream()) { AutoFlush = true })
        : TextWriter.Null;

    private static bool IsInheritedFromParentProcess(int fileDescriptor)
    {
        const int getFlags = 1, closeOnExecFlag = 1;
        // An inherited output never has the close-on-exec flag. If the flag is set, .NET has opened a file under this descriptor, and console output would
        // damage the file.
        return (ControlFileDescriptor(fileDescriptor, getFlags) & closeOnExecFlag) == 0;
    }

    /// <summary>Connects the game to the console from which it was started. Windows doesn't do this for programs with a window of their own.</summary>
    private static void AttachToParentConsole()
    {
        const int standardOutput = -11, parentProcess = -1;
        if (GetStandardHandle(standardOutput) == 0) AttachConsole(parentProcess);
    }

    [LibraryImport("libc", EntryPoint = "fcntl")]
    private static partial int ControlFileDescriptor(int fileDescriptor, int command);

    [LibraryImport("kernel32", EntryPoint = "GetStdHandle")]
    private static partial nint GetStandardHandle(int handleNumber);

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int processId);

    /// <summary>Writes console output and ignores errors, such as a full disk: lost output must not end the game.</summary>
    private sealed class ErrorIgnoringWriter(TextWriter writer) : TextWriter
    {
        public override Encoding Encoding => writer.Encoding;

        public override void Write(char letter) => WriteIgnoringErrors(() => writer.Write(letter));

        public override void Write(string? text) => WriteIgnoringErrors(() => writer.Write(text));

        public override void WriteLine(string? text) => WriteIgnoringErrors(() => writer.WriteLine(text));

        private static void WriteIgnoringErrors(Action write)
        {
            try { write(); }
            catch (Exception)
            {
                // The error can't be reported, as the console itself doesn't work.
            }
        }
    }
}
