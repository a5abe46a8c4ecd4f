using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Opens the windows that a level asks for, and tells it which of them stand before its board.</summary>
public sealed class LevelWindows(LevelManager manager, MenuReference menus) : ILevelWindows
{
    public FrontWindow FrontWindow =>
        IsResultOpen ? FrontWindow.LevelResult
        : menus.IsMenuOpen ? FrontWindow.OtherWindow
        : manager.farar_zur_script is { IsOver: true } ? FrontWindow.EscapeResult
        : PreFailed.IsPaidFeedbackBlocking85(manager) ? FrontWindow.PaymentReceipt
        : FrontWindow.None;

    private bool IsResultOpen => menus.PreFailed is { Active: true } || menus.MenuComplete is { Active: true }
        || menus.MenuFailed is { Active: true } || manager.Panel_win_levelCompelete is { Active: true };

    public void StartGame() => GUIUtils.StartGame();

    public void ShowLevelUnavailable() => LevelNotice.Show("این مرحله بالا نیامد؛ دوباره امتحان کن");

    public void ShowContinueOffer(bool bomb)
    {
        var offer = menus.PreFailed?.Get<PreFailed>();
        if (bomb) offer?.SetBombFailed();
        else offer?.SetFailed();
        OpenResult(menus.PreFailed);
    }

    public void ShowLevelLost() => OpenResult(menus.MenuFailed);

    public SceneObject ShowTapToSkip() => menus.Object.Add(new Label("TapToSkip", "بزن تا رد شود", TextStyles.Button)
    {
        Anchor = Anchor.Bottom, Offset = (0, -24), Touchable = false,
    });

    public void ShowLevelWon() => OpenResult(menus.MenuComplete);

    /// <summary>Does what the gear or Escape means just now.</summary>
    public void HandleReaction(ButtonAction reaction)
    {
        switch (reaction)
        {
            case ButtonAction.OpenSettings:
                Open(menus.Settings);
                break;
            case ButtonAction.SkipCelebration:
                manager.skipWin = true;
                break;
            case ButtonAction.DisarmBooster:
                manager.DisarmBoost();
                break;
        }
    }

    /// <summary>It takes the place of a pause that was opened in the same frame, and whose ways out would lead past it.</summary>
    private void OpenResult(SceneObject? window)
    {
        if (menus.Settings is { } pause) pause.Active = false;
        Open(window);
    }

    private static void Open(SceneObject? window)
    {
        if (window != null) window.Active = true;
    }
}
