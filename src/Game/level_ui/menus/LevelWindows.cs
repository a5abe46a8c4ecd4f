using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Opens the windows that a level asks for, and tells it which of them stand before its board.</summary>
public sealed class LevelWindows(LevelManager manager, MenuReference menus) : ILevelWindows
{
    public InFront InFront =>
        IsDecided ? InFront.Verdict
        : menus.IsMenuOpen ? InFront.Window
        : manager.farar_zur_script is { IsDecided: true } ? InFront.EscapeEnd
        : PreFailed.IsPaidFeedbackBlocking85(manager) ? InFront.Receipt
        : InFront.Nothing;

    private bool IsDecided => menus.PreFailed is { Active: true } || menus.MenuComplete is { Active: true }
        || menus.MenuFailed is { Active: true } || manager.Panel_win_levelCompelete is { Active: true };

    public void StartGame() => GUIUtils.StartGame();

    public void ShowRefusal() => LevelNotice.Show("این مرحله بالا نیامد؛ دوباره امتحان کن");

    public void ShowPreFailed(bool bomb)
    {
        var offer = menus.PreFailed?.Get<PreFailed>();
        if (bomb) offer?.SetBombFailed();
        else offer?.SetFailed();
        OpenVerdict(menus.PreFailed);
    }

    public void ShowFailed() => OpenVerdict(menus.MenuFailed);

    public SceneObject ShowTapToSkip() => menus.Object.Add(new Label("TapToSkip", "بزن تا رد شود", Type.Button)
    {
        Anchor = Anchor.Bottom, Offset = (0, -24), Touchable = false,
    });

    public void ShowComplete() => OpenVerdict(menus.MenuComplete);

    /// <summary>Does what the gear or Escape means just now.</summary>
    public void React(Reaction reaction)
    {
        switch (reaction)
        {
            case Reaction.OpenSettings:
                Open(menus.Settings);
                break;
            case Reaction.SkipCelebration:
                manager.skipWin = true;
                break;
            case Reaction.PutBoosterAway:
                manager.DisarmBoost();
                break;
        }
    }

    /// <summary>It takes the place of a pause that was opened in the same frame, and whose ways out would lead past it.</summary>
    private void OpenVerdict(SceneObject? window)
    {
        if (menus.Settings is { } pause) pause.Active = false;
        Open(window);
    }

    private static void Open(SceneObject? window)
    {
        if (window != null) window.Active = true;
    }
}
