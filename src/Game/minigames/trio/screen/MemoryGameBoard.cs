/*
 * Draws the memory cards from a RunState and animates the turning of a card, while the service
 * decides what a click does. A click runs Flip, which notes the card and calls the service. The
 * feedback then reaches PlayActionEffects, which may start a flip, and after it Show, which draws
 * the new state. Advance moves the flip forward and asks for a refresh at its end. Show and
 * Advance share flippingCard and elapsedFlipSeconds and must agree on the moment when the front
 * appears.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The board of the memory puzzle, in which the player finds six pairs among twelve cards.</summary>
internal sealed class MemoryGameBoard : PuzzleBoard
{
    private const float FlipDurationSeconds = 0.28f;

    private readonly Card[] cards;
    private readonly Label foundPairsLabel = Label("", 32, TextStyles.CounterNumber, 10, 2, 320, 56);
    private readonly ProgressBar foundPairsBar = new ProgressBar("Progress", Skin.GreenBar).WithBounds(70, 1370, 760, 40);
    /// <summary>
    /// clickedCard keeps the last card clicked, whereas flippingCard is null whenever no card is
    /// turning.
    /// </summary>
    private Card? clickedCard, flippingCard;
    private float elapsedFlipSeconds;

    public MemoryGameBoard(PuzzleTrioView view) : base("Memory Board", view)
    {
        cards = [.. Enumerable.Range(0, TrioCore.MemoryCardCount).Select(cardIndex => new Card(cardIndex, () => Flip(cardIndex)))];
        this.WithChildren(
            Mascot("guide", "جای آبنباتها را به خاطر بسپار\nو جفتها را پیدا کن!"),
            new Element("CardBoard").WithBounds(45, 530, 810, 745).WithChildren([Panel("Table", Skin.WindowPanel, -22, -20, 851, 785), .. cards]),
            Panel("Pairs", Skin.CounterBackground, 280, 1298, 340, 62).WithChildren(foundPairsLabel),
            foundPairsBar);
    }

    public override bool IsAnimating => flippingCard != null;

    public override void Show(RunState run)
    {
        for (var i = 0; i < cards.Length; i++)
        {
            var isFaceUp = run.matched.Contains(i) || run.open.Contains(i);
            cards[i].Show(run.cards[i], run.matched.Contains(i));
            // A card can be clicked only while it is face down, fewer than two cards are open and
            // the run is active.
            cards[i].IsInteractable = !isFaceUp && run.open.Count <= 1 && run.phase == PuzzleRunPhase.Active;
            // The state already counts a turning card as open, so its front is held back until
            // half of the flip (0.14 s) has passed.
            cards[i].IsFaceUp = isFaceUp && (cards[i] != flippingCard || elapsedFlipSeconds >= FlipDurationSeconds / 2);
        }
        // matched counts cards, not pairs: 4 matched cards are shown as 2 pairs.
        foundPairsLabel.Text = $"{run.matched.Count / 2} جفت از ۶ جفت";
        foundPairsBar.Progress = (float)run.matched.Count / TrioCore.MemoryCardCount;
    }

    public override void PlayActionEffects(OperationResult result)
    {
        switch (result.code)
        {
            case "opened" or "revealed":
                View.PlayTapSound();
                // Without motion nothing turns, and the Show that follows reveals the card at
                // once.
                flippingCard = View.MotionAllowed ? clickedCard : null;
                elapsedFlipSeconds = 0;
                break;
            case "pair":
                View.Sfx("pair");
                View.Burst((450, 840), 10);
                break;
            case "mismatch":
                View.Sfx("wrong");
                break;
        }
    }

    public override void Advance(float seconds)
    {
        if (flippingCard == null) return;
        var progress = MathF.Min((elapsedFlipSeconds += seconds) / FlipDurationSeconds, 1);
        // The width follows the cosine: 1 at the start, about 0.71 after a quarter, the minimum of
        // 0.02 halfway and 1 again at the end. The sides are swapped when the card is narrowest,
        // which hides the change.
        flippingCard.Scale = new(MathF.Max(0.02f, MathF.Abs(MathF.Cos(progress * MathF.PI))), 1);
        flippingCard.IsFaceUp = progress >= 0.5f;
        if (progress < 1) return;
        // Makes IsAnimating false, so the view enables the page again later in the same frame.
        flippingCard = null;
        View.Refresh();
    }

    private void Flip(int cardIndex)
    {
        // Must be set before the service call, because PlayActionEffects reads it when the
        // feedback arrives, which may be before the call returns.
        clickedCard = cards[cardIndex];
        View.Service.FlipCard(cardIndex);
    }

    /// <summary>A card of the memory puzzle. It contains a separate button, because a card that was itself a button would turn grey when disabled.</summary>
    private sealed class Card : Element
    {
        private readonly Button button;
        private readonly Image frontImage = Picture("candy-0", 25, 40, 132, 132);
        private readonly Image backImage = Icon("puzzle_card_back", 0, 0, 182, 220).WithChildren(Label("؟", 72, TextStyles.LargeAmount, 0, 0, 182, 214));

        public Card(int cardIndex, Action onClick) : base($"card_{cardIndex}")
        {
            button = CreateTileButton("Button", 0, 0, 182, 220, onClick).WithChildren(frontImage, backImage);
            // Four cards per row: card 6 is in column 2 of row 1, at x = 410 and y = 255.
            this.WithBounds(20 + 195 * (cardIndex % 4), 20 + 235 * (cardIndex / 4), 182, 220).WithChildren(button);
        }

        public bool IsFaceUp
        {
            set => backImage.Active = !(frontImage.Active = value);
        }

        public void Show(int symbol, bool isMatched)
        {
            frontImage.Sprite = GetSweetSprite(symbol);
            button.Color = isMatched ? Mint : Color.White;
        }
    }
}
