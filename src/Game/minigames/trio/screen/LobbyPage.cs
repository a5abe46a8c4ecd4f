/*
 * Builds the start page once from its constructor: a title, one card for each kind of puzzle, and
 * buttons for settings and closing. A card opens its puzzle behind a scene transition. Whether the
 * service is ready or in demo mode is read during construction, so a later change shows up only on
 * a newly built page.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The choice among the three puzzles.</summary>
internal sealed class LobbyPage : Element
{
    public LobbyPage(PuzzleTrioView view) : base("Lobby")
    {
        var service = view.Service;
        this.With(
            Panel("Ribbon", Skin.Ribbon, 60, 30, 780, 160),
            Label("سه ماجرای شیرین", 54, TextStyles.PinkTitle, 80, 46, 740, 100),
            Label("مروسک پلواری", 32, TextStyles.Heading, 80, 165, 740, 60));
        // Cards start 345 apart and are 335 high, so 10 remain between them; row 1 gets y = 615.
        this.With(PuzzleKind.All.Select((kind, row) => CreatePuzzleCard(kind, 270 + 345 * row, () => SceneTransition.RunWhenCovered(() => view.Open(kind)))));
        this.With(
            Button("btn_settings", Skin.BlueButton, "تنظیمات", 50, 1394, 230, 88, view.Settings),
            Button("btn_close", Skin.RedButton, "بستن", 620, 1394, 230, 88, view.GoBack));
        if (service.demoMode) Add(Button("btn_demo_win", Skin.GreenButton, "برد آزمایشی +", 310, 1394, 280, 88, GrantWin));
        if (!service.IsReady) Add(Label(TrioTexts.NotReadyMessage, 27, Skin.RedButton.TextStyle, 70, 220, 760, 50));

        void GrantWin()
        {
            // No message appears when the service refuses the win.
            if (service.GrantDemoWin()) view.Toast("فرصت ایونتهای فعال اضافه شد.");
        }
    }

    private static Image CreatePuzzleCard(string kind, float y, Action open)
    {
        var puzzle = PuzzlePresentation.ForKind(kind);
        return Panel(kind, Skin.WindowPanel, 30, y - 15, 840, 335).With(
            Picture(puzzle.PresenterImage, 34, 20, 260, 275),
            Label(puzzle.Title, 44, TextStyles.Title, 305, 42, 490, 70),
            Label(puzzle.Teaser, 29, TextStyles.Pale, 305, 112, 480, 60),
            Button("btn_open", Skin.GreenButton, "شروع / ادامه", 335, 186, 420, 92, open));
    }
}
