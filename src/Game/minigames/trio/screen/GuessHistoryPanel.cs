/*
 * Pages through the guesses of the secret recipe with a fixed set of row elements. CreateGuessRow
 * builds the rows once, and Show fills them from the end of the list backwards, hiding those
 * without a guess. The page buttons go through ShowPage, which changes the page index and calls
 * Show with the list kept from last time. A new list doesn't reset the page index.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Lists the player's earlier guesses in the secret recipe puzzle, with their results. Each page contains four guesses, the newest first.</summary>
internal sealed class GuessHistoryPanel : Image
{
    private const int RowsPerPage = 4;

    private readonly (Element Row, Label Number, Image[] Sweets, Label Clue)[] guessRows = [.. Enumerable.Range(0, RowsPerPage).Select(CreateGuessRow)];
    private readonly Button olderGuessesButton, newerGuessesButton;
    private List<GuessRecord> guesses = [];
    private int pageIndex;

    public GuessHistoryPanel() : base("History", Skin.InnerPanel.SpriteName) => this.WithBounds(35, 998, 830, 420).WithChildren([
        Label("دفتر سرنخها · درست / جای دیگر", 28, TextStyles.SecondaryText, 20, 14, 790, 44),
        .. guessRows.Select(static row => row.Row),
        olderGuessesButton = Button("btn_older", Skin.VioletButton, "قدیمیتر", 45, 340, 220, 58, () => ShowPage(pageIndex + 1)),
        newerGuessesButton = Button("btn_newer", Skin.VioletButton, "جدیدتر", 565, 340, 220, 58, () => ShowPage(pageIndex - 1))]);

    public void ShowPage(int newPageIndex)
    {
        pageIndex = newPageIndex;
        Show(guesses);
    }

    public void Show(List<GuessRecord> newGuesses)
    {
        guesses = newGuesses;
        // Older guesses exist when the list reaches past this page: on page 1 that takes at least
        // 9 guesses.
        olderGuessesButton.IsInteractable = (pageIndex + 1) * RowsPerPage < newGuesses.Count;
        newerGuessesButton.IsInteractable = pageIndex > 0;
        for (var i = 0; i < RowsPerPage; i++)
        {
            var (row, number, sweets, clue) = guessRows[i];
            // With 10 guesses page 1 has index 5 in the top row, labelled 6, and index 2 in the
            // bottom row.
            var index = newGuesses.Count - 1 - RowsPerPage * pageIndex - i;
            row.Active = index >= 0;
            if (index < 0) continue;
            number.Text = $"{index + 1}";
            clue.Text = PuzzleTexts.FormatGuessResult(newGuesses[index].exact, newGuesses[index].misplaced);
            // Zip stops at the shorter side, so a guess with fewer symbols would leave the
            // remaining sweets as they were.
            foreach (var (sweet, symbol) in sweets.Zip(newGuesses[index].symbols)) sweet.Sprite = GetSweetSprite(symbol);
        }
    }

    private static (Element, Label, Image[], Label) CreateGuessRow(int rowIndex)
    {
        var number = Label("", 28, TextStyles.SecondaryText, 25, 2, 60, 55);
        var clue = Label("", 30, TextStyles.BodyText, 370, 2, 415, 55);
        Image[] sweets = [.. Enumerable.Range(0, TrioCore.RecipeLength).Select(static i => Picture("candy-0", 100 + 65 * i, 0, 58, 58))];
        var stripe = new Image("Stripe", StarAndBoxSprites.Rounded) { Color = Color.FromHex("#E3D2FA") }.WithBounds(20, -2, 790, 62);
        return (new Element($"clue_{rowIndex}").WithBounds(0, 67 + 66 * rowIndex, 830, 58).WithChildren([stripe, number, .. sweets, clue]), number, sweets,
            clue);
    }
}
