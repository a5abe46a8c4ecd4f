using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>What the player must hear when the saved game can't be opened or written.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>Null when the saved game can't be opened, which the player then knows.</summary>
    private Session? WaitForSession(Task<Session> beginning)
    {
        try
        {
            return beginning.GetAwaiter().GetResult();
        }
        catch (StoreException error) when (arguments.ScriptFile == null)
        {
            ShowNotice(error, "بازی باز نشد", "شاید در پنجرهٔ دیگری باز است، یا جایی برای ذخیره ندارد.");
            return null;
        }
    }

    /// <summary>What finds no room gets a second chance, once the player knows of it.</summary>
    private bool Save(World game)
    {
        try
        {
            game.Quit();
            return true;
        }
        catch (StoreException error) when (arguments.ScriptFile == null)
        {
            ShowNotice(error, "دقیقههای آخر ذخیره نشد", "شاید حافظهٔ دستگاه پر است. اول کمی جا باز کن و بعد «باشه» را بزن تا بازی یک بار دیگر ذخیره کند.");
        }
        try
        {
            game.Store.Save();
            return true;
        }
        catch (StoreException error)
        {
            Tell(error);
            return false;
        }
    }

    private void Tell(StoreException error)
    {
        Console.Error.WriteLine(error.Message);
        log.Write(new(LogLevel.Error, error.ToString()));
    }

    private void ShowNotice(StoreException error, string title, string text)
    {
        Tell(error);
        isClosing = false;
        SDL_RestoreWindow(window);
        using var notice = Session.ForNotice(title, text);
        Play(notice);
    }
}
