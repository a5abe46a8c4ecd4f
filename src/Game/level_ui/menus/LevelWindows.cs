using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Opens windows for the level manager, and reports which kind of window covers the board.</summary>
public sealed class LevelWindows(LevelManager manager, MenuReference menus) : ILevelWindows
{
    public FrontWindowKind FrontWindow =>
        IsResultWindowOpen ? FrontWindowKind.LevelResult
        : menus.IsMenuOpen ? FrontWindowKind.OtherWindow
        : manager.farar_zur_script is { IsWonOrLost: true } ? FrontWindowKind.EscapeResult
        : PreFailed.IsPaidFeedbackBlocking85(manager) ? FrontWindowKind.PaymentReceipt
        : FrontWindowKind.None;

    private bool IsResultWindowOpen => menus.PreFailed is { Active: true } || menus.MenuComplete is { Active: true }
        || menus.MenuFailed is { Active: true } || manager.Panel_win_levelCompelete is { Active: true };

    public void StartGame() => GUIUtils.StartGame();

    public void ShowLevelUnavailable() => MessageWindow.Show("این مرحله بالا نیامد؛ دوباره امتحان کن");

    public void ShowContinueOffer(bool isLostByBomb)
    {
        var offer = menus.PreFailed?.Get<PreFailed>();
        if (isLostByBomb) offer?.SetBombFailed();
        else offer?.SetFailed();
        OpenResultWindow(menus.PreFailed);
    }

    public void ShowLevelLost() => OpenResultWindow(menus.MenuFailed);

    public SceneObject ShowTapToSkipText() => menus.Object.Add(new Label("TapToSkip", "بزن تا رد شود", TextStyles.Button)
    {
        Anchor = Anchor.Bottom, Offset = (0, -24), IsTouchable = false,
    });

    public void ShowLevelWon() => OpenResultWindow(menus.MenuComplete);

    /// <summary>Called when the player presses the settings button or Escape. The action depends on the state of the level.</summary>
    public void HandleSettingsButton(LevelButtonAction action)
    {
        switch (action)
        {
            case LevelButtonAction.OpenSettings:
                Open(menus.Settings);
                break;
            case LevelButtonAction.SkipCelebration:
                manager.skipWin = true;
                break;
            case LevelButtonAction.DisarmBooster:
                manager.DisarmActiveBooster();
                break;
        }
    }

    private void OpenResultWindow(SceneObject? window)
    {
        // Close the pause window, which may have opened in the same frame. Its buttons would let the player leave without seeing the result.
        if (menus.Settings is { } pause) pause.Active = false;
        Open(window);
    }

    private static void Open(SceneObject? window)
    {
        if (window != null) window.Active = true;
    }
}
