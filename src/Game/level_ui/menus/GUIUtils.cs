using Tarnvik.Board;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Actions that several windows of a level share, such as starting a level or returning to the map.</summary>
public static class GUIUtils
{
    /// <summary>Starts the chosen level, which costs a heart. If the player has none, opens the heart shop instead.</summary>
    public static void StartGame()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager) return;
        // The heart shop calls this method again as soon as the player has a heart.
        if (Hearts.Count < 1 && !manager.DebugSettings.AI) BuyLifeShop(StartGame);
        else if (MenuReference.THIS is { Settings.Active: true }) manager.RestartLevel();
        else SceneTransition.ChangeSceneWhileCovered(() => PayLifeAndPrepareLevel(manager));
    }

    /// <summary>Closes a window of the level and returns to the map.</summary>
    /// <param name="afterReturn">Called when the map is open, while the scene transition still hides the screen.</param>
    public static void ReturnToMap(SceneObject? window, Action? afterReturn = null) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        window?.Active = false;
        LevelManager.THIS.GameStatus = GameState.Map;
        afterReturn?.Invoke();
    });

    /// <summary>Leaves a won level. Returns to the map, or to the main page if a chest can be opened there.</summary>
    internal static void ContinueAfterWin(SceneObject? window) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        // Leave the level before checking the chest, because leaving saves the level's stars, which may fill the chest.
        LevelManager.THIS.LeaveLevel();
        var isChestWaiting = NewlyWonStars.WillChestBeFull || LevelChest.IsOpen;
        ReturnToMap(window);
        // Go on to the main page at once. The player doesn't see the map, because the scene transition still hides it.
        if (isChestWaiting) MenuReference.THIS?.ReturnToMainPage?.Invoke();
    });

    /// <summary>Restarts a won level. If the star chest is full, returns to the main page instead, where the player must open the chest first.</summary>
    internal static void ReplayWonLevel(SceneObject? window) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        LevelManager.THIS.LeaveLevel();
        if (!NewlyWonStars.WillChestBeFull)
        {
            LevelManager.THIS.RestartLevel();
            return;
        }
        ContinueAfterWin(window);
        Toast.ShowShort("full_star_chest", "صندوق ستاره پر است؛ اول بازش کن");
    });

    /// <summary>Takes a heart and starts the level. If the level can't be loaded, the heart is given back.</summary>
    private static void PayLifeAndPrepareLevel(LevelManager manager)
    {
        // Save the changed numbers of hearts and boosters in one step.
        using var _ = World.Current.Storage.BeginBatch();
        MenuReference.THIS?.MenuPlay?.Active = false;
        InitScript.Instance.SpendLife(1);
        manager.GameStatus = GameState.PrepareGame;
        if (manager.levelData == null && InitScript.Instance.HasLevelCostLife) InitScript.Instance.AddLife(1);
    }

    /// <param name="onHeartAvailable">Called as soon as the player has a heart, for example to start a level. Null if nothing is waiting for a heart.</param>
    public static void BuyLifeShop(Action? onHeartAvailable = null) => MenuReference.THIS?.LiveShop?.Get<LIFESAddCounter>()?.Open(onHeartAvailable);

    public static void OpenCoinShop()
    {
        if (MenuReference.THIS?.GemsShop is { } shop) shop.Active = true;
        else MessageWindow.Show("سکهٔ کافی نداری");
    }
}
