/*
 * Runs the guessing board, where guessedSweets and selectedSlotIndex hold the guess being put
 * together. ClearSlot and PlaceSweet change these fields and then call View.Refresh, while Show
 * copies them to the screen together with the run's earlier guesses. The submit button passes the
 * guess to the service, and PlayActionEffects reports the outcome. Nothing here checks a guess
 * against the recipe; the counts of exact and misplaced sweets come with the result.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The board of the secret recipe puzzle. The player chooses three sweets as a guess. The results of earlier guesses are listed below.</summary>
internal sealed class SecretRecipeBoard : PuzzleBoard
{
    private const int NoSweet = -1;

    /// <summary>
    /// The position is the slot and the value is the sweet's number, or NoSweet. PlaceSweet keeps
    /// the numbers distinct, so a full array holds three different sweets.
    /// </summary>
    private readonly int[] guessedSweets = [NoSweet, NoSweet, NoSweet];
    private readonly (Button Tile, Image Sweet, Label Question)[] guessSlots;
    private readonly Button submitGuessButton;
    private readonly GuessHistoryPanel guessHistory = new();
    private int selectedSlotIndex;

    public SecretRecipeBoard(PuzzleTrioView view) : base("Secret Board", view)
    {
        // CreateSlot returns the tile with its two inner parts, so that Show can change them
        // without searching the children.
        guessSlots = [.. Enumerable.Range(0, TrioCore.RecipeLength).Select(CreateSlot)];
        submitGuessButton = Button(
            "btn_submit", Skin.GreenButton, "آزمایش دستور · یک فرصت", 65, 322, 700, 90, () => view.Service.SubmitGuess([.. guessedSweets]));
        // Makes the button ignore the second click of a double click, which would replace the result with a message about a repeated guess.
        submitGuessButton.IsToggleButton = true;
        this.WithChildren(
            Mascot("chef", "سه آبنبات متفاوت انتخاب کن\nو دستور مخفی را پیدا کن!"),
            new Element("Workbench").WithBounds(35, 534, 830, 439).WithChildren([
                Panel("Bench", Skin.WindowPanel, -14, -16, 858, 480),
                .. guessSlots.Select(static slot => slot.Tile),
                .. Enumerable.Range(0, TrioCore.RecipeSymbolCount).Select(CreateSweetButton),
                submitGuessButton]),
            guessHistory);
    }

    public override void Show(RunState run)
    {
        for (var i = 0; i < guessSlots.Length; i++)
        {
            var (tile, sweet, question) = guessSlots[i];
            tile.Color = i == selectedSlotIndex ? Gold : Color.FromHex("#C9A6F7");
            sweet.Sprite = guessedSweets[i] == NoSweet ? null : GetSweetSprite(guessedSweets[i]);
            question.Active = guessedSweets[i] == NoSweet;
        }
        // An incomplete guess cannot be sent, and neither can a full one once the run has left the
        // Active phase.
        submitGuessButton.IsInteractable = !guessedSweets.Contains(NoSweet) && run.phase == PuzzleRunPhase.Active;
        guessHistory.Show(run.guesses);
    }

    public override void PlayActionEffects(OperationResult result)
    {
        // Results with other codes, such as a refused guess, are ignored here. The sweets remain
        // in place, so the player can vary the last guess.
        if (result.code != "guess") return;
        guessHistory.ShowPage(0);
        View.Toast(PuzzleTexts.FormatGuessResult(result.exact, result.misplaced));
        View.PlayTapSound();
    }

    public override void Reset()
    {
        Array.Fill(guessedSweets, NoSweet);
        selectedSlotIndex = 0;
        guessHistory.ShowPage(0);
    }

    private (Button, Image, Label) CreateSlot(int slotIndex)
    {
        // This sprite is only an initial one. Show replaces it with the chosen sweet, or with null
        // for an empty slot.
        var sweet = Picture("candy-0", 20, 6, 150, 134);
        var question = Label("؟", 72, TextStyles.Number, 0, 0, 190, 146);
        return (CreateTileButton($"slot_{slotIndex}", 110 + 210 * slotIndex, 24, 190, 150, () => ClearSlot(slotIndex)).WithChildren(sweet, question), sweet,
            question);
    }

    private Button CreateSweetButton(int sweetNumber)
    {
        // Sweet n starts at x = 55 + 146 * n, so sweet 2 is at 347. The tiles are 135 wide, which
        // leaves 11 between them.
        var tile = CreateTileButton($"symbol_{sweetNumber}", 55 + 146 * sweetNumber, 192, 135, 108, () => PlaceSweet(sweetNumber))
            .WithChildren(Picture($"candy-{sweetNumber}", 17, 6, 100, 90));
        // IsToggleButton makes the button ignore the second click of a double click. Otherwise, this click would move the sweet to the next slot.
        tile.IsToggleButton = true;
        return tile;
    }

    private void ClearSlot(int slotIndex)
    {
        selectedSlotIndex = slotIndex;
        guessedSweets[slotIndex] = NoSweet;
        View.Refresh();
    }

    private void PlaceSweet(int sweetNumber)
    {
        // The old place is emptied before the new one is filled. In the other order, Replace would
        // also wipe the sweet just placed.
        guessedSweets.AsSpan().Replace(sweetNumber, NoSweet);
        guessedSweets[selectedSlotIndex] = sweetNumber;
        // Selects the leftmost empty slot, which need not be the next one. If slot 2 is filled
        // while slot 0 is empty, the selection jumps back to slot 0. A full guess keeps its
        // selection.
        if (guessedSweets.Contains(NoSweet)) selectedSlotIndex = Array.IndexOf(guessedSweets, NoSweet);
        View.PlayTapSound();
        View.Refresh();
    }
}
