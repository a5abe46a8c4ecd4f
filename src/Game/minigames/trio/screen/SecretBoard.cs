/*
 * Lets the player fill three slots with sweets and send them as a guess. Slot taps go to Clear and
 * sweet taps to Put; both change guess and selected and then refresh the view, and Show draws the
 * slots from these two fields. An answer with the code "guess" reaches React, which shows the clue
 * and turns the book to page 0. The sweets stay in their slots after that, until the player
 * changes them or Reset empties them.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The workbench on which a guess is put together, and the book of what the earlier ones have told.</summary>
internal sealed class SecretBoard : TrioBoard
{
    private const int Empty = -1;

    /// <summary>
    /// Holds a symbol number or Empty for each slot. Put keeps a symbol from being in two slots at
    /// once.
    /// </summary>
    private readonly int[] guess = [Empty, Empty, Empty];
    private readonly (Button Tile, Image Sweet, Label Question)[] slots;
    private readonly Button submit;
    private readonly ClueBook book = new();
    private int selected;

    public SecretBoard(PuzzleTrioView view) : base("Secret Board", view)
    {
        slots = [.. Enumerable.Range(0, TrioCore.RecipeLength).Select(Slot)];
        // The spread passes a new array, so later taps cannot change a guess that was already
        // handed over.
        submit = Button("btn_submit", Skin.Green, "آزمایش دستور · یک فرصت", 65, 322, 700, 90, () => view.Service.SubmitGuess([.. guess]));
        this.With(
            Mascot("chef", "سه آبنبات متفاوت انتخاب کن\nو دستور مخفی را پیدا کن!"),
            new Element("Workbench").At(35, 534, 830, 439).With([
                Panel("Bench", Skin.Window, -14, -16, 858, 480),
                .. slots.Select(static slot => slot.Tile),
                .. Enumerable.Range(0, TrioCore.Symbols).Select(Symbol),
                submit]),
            book);
    }

    public override void Show(RunState run)
    {
        for (var i = 0; i < slots.Length; i++)
        {
            var (tile, sweet, question) = slots[i];
            tile.Color = i == selected ? Gold : Color.Hex("#C9A6F7");
            sweet.Sprite = guess[i] == Empty ? null : Candy(guess[i]);
            question.Active = guess[i] == Empty;
        }
        submit.Interactable = !guess.Contains(Empty) && run.phase == Phase.Active;
        book.Show(run.guesses);
    }

    public override void React(OperationResult result)
    {
        if (result.code != "guess") return;
        book.TurnTo(0);
        View.Toast(TrioTexts.Clue(result.exact, result.misplaced));
        View.Tap();
    }

    public override void Reset()
    {
        Array.Fill(guess, Empty);
        selected = 0;
        book.TurnTo(0);
    }

    private (Button, Image, Label) Slot(int slot)
    {
        var sweet = Picture("candy-0", 20, 6, 150, 134);
        var question = Label("؟", 72, Type.Number, 0, 0, 190, 146);
        return (Tile($"slot_{slot}", 110 + 210 * slot, 24, 190, 150, () => Clear(slot)).With(sweet, question), sweet, question);
    }

    private Button Symbol(int symbol)
    {
        var tile = Tile($"symbol_{symbol}", 55 + 146 * symbol, 192, 135, 108, () => Put(symbol)).With(Picture($"candy-{symbol}", 17, 6, 100, 90));
        // It would go on into the next slot.
        tile.IsSwitch = true;
        return tile;
    }

    private void Clear(int slot)
    {
        // The emptied slot also becomes the selected one, so the next sweet goes there.
        selected = slot;
        guess[slot] = Empty;
        View.Refresh();
    }

    /// <summary>A sweet that lies in another slot moves.</summary>
    private void Put(int symbol)
    {
        // Removing the symbol first is what makes it move. With [0, 1, Empty] and slot 2 selected,
        // Put(0) gives [Empty, 1, 0] and then selects slot 0.
        guess.AsSpan().Replace(symbol, Empty);
        guess[selected] = symbol;
        // When all slots are full the selection stays, and another sweet replaces the one in that
        // slot.
        if (guess.Contains(Empty)) selected = Array.IndexOf(guess, Empty);
        View.Tap();
        View.Refresh();
    }
}
