using Tarnvik.Board;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>What the level's windows have in common.</summary>
public static class GUIUtils
{
    /// <summary>Opens the chosen level for a heart, or the shop of hearts.</summary>
    public static void StartGame()
    {
        if (LevelManager.THIS.Live() is not { } manager) return;
        // Without a heart the shop of hearts opens in front of what is open, and leads back here.
        if (Hearts.Count < 1 && !manager.DebugSettings.AI) BuyLifeShop(StartGame);
        else if (MenuReference.THIS is { Settings.Active: true }) manager.RestartLevel();
        else Curtain.Behind(() => PayAndPrepare(manager));
    }

    /// <summary>From a level's window back to the map.</summary>
    /// <param name="there">What comes next, still behind the curtain.</param>
    public static void ToMap(SceneObject? window, Action? there = null) => Curtain.Behind(() =>
    {
        window?.Active = false;
        LevelManager.THIS.GameStatus = GameState.Map;
        there?.Invoke();
    });

    /// <summary>From a won level on, past the garden where a chest waits there.</summary>
    internal static void GoOn(SceneObject? window) => Curtain.Behind(() =>
    {
        // The win may be what fills the chest.
        LevelManager.THIS.Leave();
        var isChestWaiting = NewStars.IsChestFull || LevelChest.IsOpen;
        ToMap(window);
        // Nobody needs to see the map on that way.
        if (isChestWaiting) MenuReference.THIS?.Home?.Invoke();
    });

    /// <summary>The level that was just won begins anew, unless the stars of the next one would be lost.</summary>
    internal static void PlayAgain(SceneObject? window) => Curtain.Behind(() =>
    {
        LevelManager.THIS.Leave();
        if (!NewStars.IsChestFull)
        {
            LevelManager.THIS.RestartLevel();
            return;
        }
        GoOn(window);
        Toast.Remark("full_star_chest", "صندوق ستاره پر است؛ اول بازش کن");
    });

    /// <summary>The life, and the boosters that are taken along, are paid in one save. A level that can't be built costs nothing.</summary>
    private static void PayAndPrepare(LevelManager manager)
    {
        using var _ = World.Current.Store.Batch();
        MenuReference.THIS?.MenuPlay?.Active = false;
        InitScript.Instance.SpendLife(1);
        manager.GameStatus = GameState.PrepareGame;
        if (manager.levelData == null && InitScript.Instance.HasTakenLife) InitScript.Instance.AddLife(1);
    }

    /// <param name="then">What a heart is wanted for; null where the player only wants to have some.</param>
    public static void BuyLifeShop(Action? then = null) => MenuReference.THIS?.LiveShop?.Get<LIFESAddCounter>()?.Open(then);

    public static void BuyCoins()
    {
        if (MenuReference.THIS?.GemsShop is { } shop) shop.Active = true;
        else LevelNotice.Show("سکهٔ کافی نداری");
    }
}
