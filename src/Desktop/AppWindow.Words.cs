using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>This part saves the game, and tells the player if the saved game can't be opened or written.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>Returns null if the saved game can't be opened. In that case, the player has already seen a message.</summary>
    private RunningGame? WaitForLoadedGame(Task<RunningGame> gameLoadingTask)
    {
        try
        {
            return gameLoadingTask.GetAwaiter().GetResult();
        }
        catch (StorageException error) when (arguments.ScriptFile == null)
        {
            ShowSaveError(error, "بازی باز نشد", "شاید در پنجرهٔ دیگری باز است، یا جایی برای ذخیره ندارد.");
            return null;
        }
    }

    /// <summary>If the game can't be saved, asks the player to free some disk space, and then tries once more.</summary>
    private bool Save(World game)
    {
        try
        {
            game.NotifyQuitAndSave();
            return true;
        }
        catch (StorageException error) when (arguments.ScriptFile == null)
        {
            ShowSaveError(error, "دقیقههای آخر ذخیره نشد", "شاید حافظهٔ دستگاه پر است. اول کمی جا باز کن و بعد «باشه» را بزن تا بازی یک بار دیگر ذخیره کند.");
        }
        try
        {
            game.Storage.Save();
            return true;
        }
        catch (StorageException error)
        {
            ReportStorageError(error);
            return false;
        }
    }

    private void ReportStorageError(StorageException error)
    {
        Console.Error.WriteLine(error.Message);
        log.Write(new(LogLevel.Error, error.ToString()));
    }

    private void ShowSaveError(StorageException error, string title, string text)
    {
        ReportStorageError(error);
        isClosing = false;
        SDL_RestoreWindow(window);
        using var messageScreen = RunningGame.StartWithMessageOnly(title, text);
        Play(messageScreen);
    }
}
