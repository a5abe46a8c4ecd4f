using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Why the game has to end, for players who see no console. The system says it, as nothing of the game may be there.</summary>
internal static unsafe partial class ErrorDialog
{
    /// <summary>In letters. The log has the whole.</summary>
    private const int MaxReasonLength = 400;

    /// <summary>In letters. A box of Linux is as wide as its longest line, however narrow the screen.</summary>
    private const int MaxLineLength = 60;

    /// <param name="log">The file that tells more; null where there is none.</param>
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
            // The console has it.
        }
    }

    /// <summary>Between words, where there are any.</summary>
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

    /// <summary>Latin words get lines of their own, as not every box knows where to put them among Persian ones.</summary>
    private static string ReasonFor(Exception error) =>
        MissingSystemLibrary(error) != null ? "یک کتابخانهٔ سیستم نصب نیست. آن را نصب کن و بازی را دوباره باز کن."
        : IsMissingFiles(error) ? "بازی کامل نیست. اول همهٔ فایل زیپ را در یک پوشه باز کن، بعد بازی را از آن پوشه اجرا کن.\n\nExtract All"
        : error is WindowException ? "پنجرهٔ بازی باز نشد. شاید درایور کارت گرافیک قدیمی است."
        : "بازی به مشکلی برخورد و بسته شد.";

    /// <summary>A double click inside a ZIP takes only the program out of it, and a hasty hand or a guard against viruses leaves out others.</summary>
    private static bool IsMissingFiles(Exception error) => !Directory.Exists(Assets.Folder)
        || error.GetBaseException() is DllNotFoundException or FileNotFoundException or DirectoryNotFoundException or AssetMissingException;

    /// <summary>What a library of the game needs and Linux doesn't have; null when that isn't the trouble. Only those of the system have a number.</summary>
    private static string? MissingSystemLibrary(Exception error) =>
        error.GetBaseException() is DllNotFoundException missing && MissingLibraryPattern().Match(missing.Message) is { Success: true } found ? found.Value : null;

    [GeneratedRegex(@"^lib[^/:]+\.so\.[\d.]+(?=: cannot open)", RegexOptions.Multiline)]
    private static partial Regex MissingLibraryPattern();

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
