using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Opens the windows that a level asks for, and tells it which of them stand before its board.</summary>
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

    public void ShowLevelUnavailable() => LevelNotice.Show("این مرحله بالا نیامد؛ دوباره امتحان کن");

    public void ShowContinueOffer(bool isForBomb)
    {
        var offer = menus.PreFailed?.Get<PreFailed>();
        if (isForBomb) offer?.SetBombFailed();
        else offer?.SetFailed();
        OpenResultWindow(menus.PreFailed);
    }

    public void ShowLevelLost() => OpenResultWindow(menus.MenuFailed);

    public SceneObject ShowTapToSkip() => menus.Object.Add(new Label("TapToSkip", "بزن تا رد شود", TextStyles.Button)
    {
        Anchor = Anchor.Bottom, Offset = (0, -24), IsTouchable = false,
    });

    public void ShowLevelWon() => OpenResultWindow(menus.MenuComplete);

    /// <summary>Does what the gear or Escape means just now.</summary>
    public void RunButtonAction(LevelButtonAction action)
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

    /// <summary>It takes the place of a pause that was opened in the same frame, and whose ways out would lead past it.</summary>
    private void OpenResultWindow(SceneObject? window)
    {
        if (menus.Settings is { } pause) pause.Active = false;
        Open(window);
    }

    private static void Open(SceneObject? window)
    {
        if (window != null) window.Active = true;
    }
}
