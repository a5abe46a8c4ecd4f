/*
 * Builds the lobby once, from the service's state at that moment, and has no update method of its
 * own. When the service's readiness changes, the view's Refresh replaces the whole page, which
 * also adds or removes the warning. A puzzle's button leads to the view's Open, which checks
 * whether playing is possible, so the buttons need no check here.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The page on which the player chooses one of the three puzzles.</summary>
internal sealed class PuzzleLobbyPage : Element
{
    public PuzzleLobbyPage(PuzzleTrioView view) : base("Lobby")
    {
        var service = view.Service;
        this.WithChildren(
            Panel("Ribbon", Skin.TitleRibbon, 60, 30, 780, 160),
            Label("سه ماجرای شیرین", 54, TextStyles.TitleOnPink, 80, 46, 740, 100),
            Label("مروسک پلواری", 32, TextStyles.Heading, 80, 165, 740, 60));
        // Rows are 345 apart and panels 335 high, which leaves a gap of 10. The puzzle is opened
        // while the transition covers the screen, so the change of page is not seen.
        this.WithChildren(PuzzleKind.AllKinds.Select(
            (kind, row) => CreatePuzzleCard(kind, 270 + 345 * row, () => SceneTransition.ChangeSceneWhileCovered(() => view.Open(kind)))));
        this.WithChildren(
            Button("btn_settings", Skin.BlueButton, "تنظیمات", 50, 1394, 230, 88, view.Settings),
            Button("btn_close", Skin.RedButton, "بستن", 620, 1394, 230, 88, view.GoBack));
        if (service.demoMode) Add(Button("btn_demo_win", Skin.GreenButton, "برد آزمایشی +", 310, 1394, 280, 88, GrantWin));
        if (!service.IsReady) Add(Label(PuzzleTexts.PuzzleNotReadyMessage, 27, Skin.RedButton.TextStyle, 70, 220, 760, 50));

        void GrantWin()
        {
            // The message appears only if the service reports that the win was granted.
            if (service.GrantDemoWin()) view.Toast("فرصت ایونتهای فعال اضافه شد.");
        }
    }

    private static Image CreatePuzzleCard(string kind, float y, Action onOpen)
    {
        var puzzle = PuzzlePresentation.ForKind(kind);
        return Panel(kind, Skin.WindowPanel, 30, y - 15, 840, 335).WithChildren(
            Picture(puzzle.PresenterSpriteName, 34, 20, 260, 275),
            Label(puzzle.Title, 44, TextStyles.Title, 305, 42, 490, 70),
            Label(puzzle.TeaserText, 29, TextStyles.TextOnViolet, 305, 112, 480, 60),
            Button("btn_open", Skin.GreenButton, "شروع / ادامه", 335, 186, 420, 92, onOpen));
    }
}
