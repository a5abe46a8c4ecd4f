using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Shows a message box that explains why the game must close. It is the system's own message box, because the game's files may be missing.</summary>
internal static unsafe partial class ErrorDialog
{
    /// <summary>Error messages with more characters than this are cut off. The log contains the full text.</summary>
    private const int MaxReasonLength = 400;

    /// <summary>The maximum number of characters per line. On Linux, the message box is as wide as its longest line, even if the screen is narrower.</summary>
    private const int MaxLineLength = 60;

    public static void Show(Exception error, string? logFilePath)
    {
        var reason = FindMissingSystemLibrary(error) ?? error.GetBaseException().Message;
        if (reason.Length > MaxReasonLength) reason = reason[..MaxReasonLength] + " ...";
        var text = $"{ExplainToPlayer(error)}\n\n{reason}";
        if (logFilePath != null) text += $"\n\nگزارش کامل در این فایل است:\n{logFilePath}";
        if (OperatingSystem.IsWindows())
        {
            const uint errorIcon = 0x10, alignRight = 0x80000, readRightToLeft = 0x100000;
            ShowWindowsMessageBox(0, text, AppWindow.Title, errorIcon | alignRight | readRightToLeft);
            return;
        }
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, AppWindow.Title, string.Join('\n', text.Split('\n').SelectMany(WrapLine)), null);
        }
        catch (DllNotFoundException)
        {
            // SDL itself is missing, so no dialog can be shown. The caller has already printed the error to the console.
        }
    }

    private static IEnumerable<string> WrapLine(string line)
    {
        while (line.Length > MaxLineLength)
        {
            var spaceIndex = line.LastIndexOf(' ', MaxLineLength);
            var end = spaceIndex > 0 ? spaceIndex : MaxLineLength;
            yield return line[..end];
            line = line[end..].TrimStart();
        }
        yield return line;
    }

    /// <summary>
    /// Returns an explanation for the player. Latin words are on lines of their own, as some message boxes misplace them within Persian text.
    /// </summary>
    private static string ExplainToPlayer(Exception error) =>
        FindMissingSystemLibrary(error) != null ? "یک کتابخانهٔ سیستم نصب نیست. آن را نصب کن و بازی را دوباره باز کن."
        : IsCausedByMissingFiles(error) ? "بازی کامل نیست. اول همهٔ فایل زیپ را در یک پوشه باز کن، بعد بازی را از آن پوشه اجرا کن.\n\nExtract All"
        : error is AppWindowException ? "پنجرهٔ بازی باز نشد. شاید درایور کارت گرافیک قدیمی است."
        : "بازی به مشکلی برخورد و بسته شد.";

    /// <summary>
    /// Returns true if files of the game are probably missing. This happens if a player starts the game inside the ZIP file, so that only the program is
    /// extracted, or if a virus scanner has removed files.
    /// </summary>
    private static bool IsCausedByMissingFiles(Exception error) => !Directory.Exists(Assets.DefaultFolder)
        || error.GetBaseException() is DllNotFoundException or FileNotFoundException or DirectoryNotFoundException or AssetMissingException;

    /// <summary>
    /// Returns the name of the system library that isn't installed on this Linux system, or null if the error has another cause. System libraries are
    /// recognised by the version number in their names.
    /// </summary>
    private static string? FindMissingSystemLibrary(Exception error) =>
        error.GetBaseException() is DllNotFoundException missing && MissingLibraryPattern().Match(missing.Message) is { Success: true } library
            ? library.Value
            : null;

    [GeneratedRegex(@"^lib[^/:]+\.so\.[\d.]+(?=: cannot open)", RegexOptions.Multiline)]
    private static partial Regex MissingLibraryPattern();

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowWindowsMessageBox(nint ownerWindow, string text, string title, uint options);
}
