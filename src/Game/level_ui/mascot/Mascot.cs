using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Adds the mascot, a jerboa called Fandogh, to the panel above the board and to the windows after a level.</summary>
public static class Mascot
{
    public static void Build(LevelMapUi levelMapUi)
    {
        var manager = levelMapUi.Manager;
        var panel = manager.Get<OrientationGameCameraHandle>()!.topPanel!;
        var menus = levelMapUi.Menus;
        panel.Add(MascotView44.CreatePortrait(MascotContext44.Gameplay, (408, 100), 130));
        menus.MenuComplete!.Add(MascotView44.CreatePortrait(MascotContext44.WinWindow, (112, 188), 168));
        menus.MenuFailed!.Add(MascotView44.CreatePortrait(MascotContext44.LoseWindow, (128, 200), 196));

        var bridge = manager.Object.Add(new MascotGameBridge43(manager));
        menus.PreFailed!.Get<PreFailed>()!.PaidContinueSucceeded.Add(bridge.PaidContinueSucceeded84);
    }
}
