/*
 * Shows a list of guesses through four fixed rows that are built once and refilled. Show stores
 * the list, sets the two page buttons and writes the rows; TurnTo changes the page and runs Show
 * again on the stored list. Show keeps the current page, so a caller that wants the newest guess
 * in view turns to page 0.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The guesses of a stage with their clues, four on a page, the newest first.</summary>
internal sealed class ClueBook : Image
{
    private const int OnPage = 4;

    private readonly (Element Row, Label Number, Image[] Sweets, Label Clue)[] rows = [.. Enumerable.Range(0, OnPage).Select(Row)];
    private readonly Button older, newer;
    private List<GuessRecord> guesses = [];
    private int page;

    public ClueBook() : base("History", Skin.Inner.Picture) => this.At(35, 998, 830, 420).With([
        Label("دفتر سرنخها · درست / جای دیگر", 28, Type.Second, 20, 14, 790, 44),
        .. rows.Select(static row => row.Row),
        older = Button("btn_older", Skin.Violet, "قدیمیتر", 45, 340, 220, 58, () => TurnTo(page + 1)),
        newer = Button("btn_newer", Skin.Violet, "جدیدتر", 565, 340, 220, 58, () => TurnTo(page - 1))]);

    public void TurnTo(int wanted)
    {
        page = wanted;
        Show(guesses);
    }

    public void Show(List<GuessRecord> made)
    {
        guesses = made;
        // With 8 guesses page 0 offers older ones because 4 < 8, and page 1 doesn't because 8 < 8
        // is false.
        older.Interactable = (page + 1) * OnPage < made.Count;
        newer.Interactable = page > 0;
        for (var i = 0; i < OnPage; i++)
        {
            var (row, number, sweets, clue) = rows[i];
            // With 6 guesses page 1 gives the indexes 1, 0, -1 and -2, so two rows are filled and
            // two hidden.
            var index = made.Count - 1 - OnPage * page - i;
            row.Active = index >= 0;
            if (index < 0) continue;
            number.Text = $"{index + 1}";
            clue.Text = TrioTexts.Clue(made[index].exact, made[index].misplaced);
            foreach (var (sweet, symbol) in sweets.Zip(made[index].symbols)) sweet.Sprite = Candy(symbol);
        }
    }

    private static (Element, Label, Image[], Label) Row(int row)
    {
        var number = Label("", 28, Type.Second, 25, 2, 60, 55);
        var clue = Label("", 30, Type.Body, 370, 2, 415, 55);
        Image[] sweets = [.. Enumerable.Range(0, TrioCore.RecipeLength).Select(static i => Picture("candy-0", 100 + 65 * i, 0, 58, 58))];
        var stripe = new Image("Stripe", Shapes.Rounded) { Color = Color.Hex("#E3D2FA") }.At(20, -2, 790, 62);
        // The last of the four rows ends at 67 + 66 * 3 + 58 = 323, just above the buttons at 340.
        return (new Element($"clue_{row}").At(0, 67 + 66 * row, 830, 58).With([stripe, number, .. sweets, clue]), number, sweets, clue);
    }
}
