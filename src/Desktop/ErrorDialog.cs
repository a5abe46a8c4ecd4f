using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// Tells players who see no console why the game must close. Uses the system's message box, as the game's own files may be missing.
/// </summary>
internal static unsafe partial class ErrorDialog
{
    /// <summary>In characters. The log contains the full text.</summary>
    private const int MaxReasonLength = 400;

    /// <summary>In characters. On Linux the message box is as wide as its longest line, even if the screen is narrower.</summary>
    private const int MaxLineLength = 60;

    /// <param name="log">The path of the log file. Null if there is none.</param>
    public static void Show(Exception error, string? log)
    {
        var reason = MissingSystemLibrary(error) ?? error.GetBaseException().Message;
        if (reason.Length > MaxReasonLength) reason = reason[..MaxReasonLength] + " ...";
        var text = $"{ReasonFor(error)}\n\n{reason}";
        if (log != null) text += $"\n\nگزارش کامل در این فایل است:\n{log}";
        if (OperatingSystem.IsWindows())
        {
            const uint errorIcon = 0x10, toTheRight = 0x80000, fromTheRight = 0x100000;
            MessageBox(0, text, AppWindow.Title, errorIcon | toTheRight | fromTheRight);
            return;
        }
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, AppWindow.Title, string.Join('\n', text.Split('\n').SelectMany(WrapLine)), null);
        }
        catch (DllNotFoundException)
        {
            // SDL itself is missing. The message is already on the console.
        }
    }

    /// <summary>Splits a long line, between words if possible.</summary>
    private static IEnumerable<string> WrapLine(string line)
    {
        while (line.Length > MaxLineLength)
        {
            var blank = line.LastIndexOf(' ', MaxLineLength);
            var end = blank > 0 ? blank : MaxLineLength;
            yield return line[..end];
            line = line[end..].TrimStart();
        }
        yield return line;
    }

    /// <summary>Latin words are on lines of their own, as some message boxes misplace them within Persian text.</summary>
    private static string ReasonFor(Exception error) =>
        MissingSystemLibrary(error) != null ? "یک کتابخانهٔ سیستم نصب نیست. آن را نصب کن و بازی را دوباره باز کن."
        : IsMissingFiles(error) ? "بازی کامل نیست. اول همهٔ فایل زیپ را در یک پوشه باز کن، بعد بازی را از آن پوشه اجرا کن.\n\nExtract All"
        : error is WindowException ? "پنجرهٔ بازی باز نشد. شاید درایور کارت گرافیک قدیمی است."
        : "بازی به مشکلی برخورد و بسته شد.";

    /// <summary>
    /// Happens if a player starts the game from within the ZIP file, which extracts only the program, or if a virus scanner has removed
    /// files.
    /// </summary>
    private static bool IsMissingFiles(Exception error) => !Directory.Exists(Assets.Folder)
        || error.GetBaseException() is DllNotFoundException or FileNotFoundException or DirectoryNotFoundException or AssetMissingException;

    /// <summary>
    /// The system library that isn't installed on this Linux. Null if the error has another cause. Only system libraries have a version
    /// number.
    /// </summary>
    private static string? MissingSystemLibrary(Exception error) =>
        error.GetBaseException() is DllNotFoundException missing && MissingLibraryPattern().Match(missing.Message) is { Success: true } found ? found.Value : null;

    [GeneratedRegex(@"^lib[^/:]+\.so\.[\d.]+(?=: cannot open)", RegexOptions.Multiline)]
    private static partial Regex MissingLibraryPattern();

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
