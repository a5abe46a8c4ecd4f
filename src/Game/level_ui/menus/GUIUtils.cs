using Tarnvik.Board;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>What the level's windows have in common.</summary>
public static class GUIUtils
{
    /// <summary>Opens the chosen level for a heart, or the shop of hearts.</summary>
    public static void StartGame()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager) return;
        // Without a heart the shop of hearts opens in front of what is open, and leads back here.
        if (Hearts.Count < 1 && !manager.DebugSettings.AI) BuyLifeShop(StartGame);
        else if (MenuReference.THIS is { Settings.Active: true }) manager.RestartLevel();
        else SceneTransition.RunWhenCovered(() => PayLifeAndPrepareLevel(manager));
    }

    /// <summary>From a level's window back to the map.</summary>
    /// <param name="afterReturn">What comes next, still behind the curtain.</param>
    public static void ReturnToMap(SceneObject? window, Action? afterReturn = null) => SceneTransition.RunWhenCovered(() =>
    {
        window?.Active = false;
        LevelManager.THIS.GameStatus = GameState.Map;
        afterReturn?.Invoke();
    });

    /// <summary>From a won level on, past the garden where a chest waits there.</summary>
    internal static void ContinueAfterWin(SceneObject? window) => SceneTransition.RunWhenCovered(() =>
    {
        // The win may be what fills the chest.
        LevelManager.THIS.LeaveLevel();
        var isChestWaiting = NewlyWonStars.IsChestFull || LevelChest.IsOpen;
        ReturnToMap(window);
        // Nobody needs to see the map on that way.
        if (isChestWaiting) MenuReference.THIS?.ReturnToMainPage?.Invoke();
    });

    /// <summary>The level that was just won begins anew, unless the stars of the next one would be lost.</summary>
    internal static void ReplayWonLevel(SceneObject? window) => SceneTransition.RunWhenCovered(() =>
    {
        LevelManager.THIS.LeaveLevel();
        if (!NewlyWonStars.IsChestFull)
        {
            LevelManager.THIS.RestartLevel();
            return;
        }
        ContinueAfterWin(window);
        Toast.ShowShort("full_star_chest", "صندوق ستاره پر است؛ اول بازش کن");
    });

    /// <summary>The life, and the boosters that are taken along, are paid in one save. A level that can't be built costs nothing.</summary>
    private static void PayLifeAndPrepareLevel(LevelManager manager)
    {
        using var _ = World.Current.Store.BeginBatch();
        MenuReference.THIS?.MenuPlay?.Active = false;
        InitScript.Instance.SpendLife(1);
        manager.GameStatus = GameState.PrepareGame;
        if (manager.levelData == null && InitScript.Instance.HasLevelCostLife) InitScript.Instance.AddLife(1);
    }

    /// <param name="onHeartAvailable">What a heart is wanted for; null where the player only wants to have some.</param>
    public static void BuyLifeShop(Action? onHeartAvailable = null) => MenuReference.THIS?.LiveShop?.Get<LIFESAddCounter>()?.Open(onHeartAvailable);

    public static void OpenCoinShop()
    {
        if (MenuReference.THIS?.GemsShop is { } shop) shop.Active = true;
        else LevelNotice.Show("سکهٔ کافی نداری");
    }
}
