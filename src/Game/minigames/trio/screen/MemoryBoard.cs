/*
 * Shows the cards of the memory puzzle and animates the one being turned. A click stores the card
 * and asks the service to flip it; HandleFeedback starts the turn when the result says that a card
 * was opened or revealed. Advance then narrows and widens the card and swaps its face halfway.
 * Show sets the faces from the run, but leaves the turning card's back up until that halfway
 * point.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The table with the twelve cards.</summary>
internal sealed class MemoryBoard : PuzzleBoard
{
    private const float FlipDurationSeconds = 0.28f;

    private readonly Card[] cards;
    private readonly Label pairsLabel = Label("", 32, TextStyles.Counter, 10, 2, 320, 56);
    private readonly ProgressBar progressBar = new ProgressBar("Progress", Skin.GreenBar).WithBounds(70, 1370, 760, 40);
    private Card? clickedCard, flippingCard;
    private float flipSeconds;

    public MemoryBoard(PuzzleTrioView view) : base("Memory Board", view)
    {
        cards = [.. Enumerable.Range(0, TrioCore.CardCount).Select(place => new Card(place, () => Flip(place)))];
        this.With(
            Mascot("guide", "جای آبنباتها را به خاطر بسپار\nو جفتها را پیدا کن!"),
            new Element("CardBoard").WithBounds(45, 530, 810, 745).With([Panel("Table", Skin.WindowPanel, -22, -20, 851, 785), .. cards]),
            Panel("Pairs", Skin.Pill, 280, 1298, 340, 62).With(pairsLabel),
            progressBar);
    }

    public override bool IsAnimating => flippingCard != null;

    public override void Show(RunState run)
    {
        for (var i = 0; i < cards.Length; i++)
        {
            var isUp = run.matched.Contains(i) || run.open.Contains(i);
            cards[i].Show(run.cards[i], run.matched.Contains(i));
            // While two cards are open, no further card can be pressed.
            cards[i].Interactable = !isUp && run.open.Count <= 1 && run.phase == RunPhase.Active;
            // The run can count the card as open from the start of the turn, so the front has to
            // wait for 0.14 seconds.
            cards[i].IsFaceUp = isUp && (cards[i] != flippingCard || flipSeconds >= FlipDurationSeconds / 2);
        }
        // The collection holds places of cards, not pairs: 4 matched cards give 2 pairs.
        pairsLabel.Text = $"{run.matched.Count / 2} جفت از ۶ جفت";
        progressBar.Value = (float)run.matched.Count / TrioCore.CardCount;
    }

    public override void HandleFeedback(OperationResult result)
    {
        switch (result.code)
        {
            case "opened" or "revealed":
                View.PlayTapSound();
                flippingCard = View.MotionAllowed ? clickedCard : null;
                flipSeconds = 0;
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
        var share = MathF.Min((flipSeconds += seconds) / FlipDurationSeconds, 1);
        // The width follows the cosine: 1 at the start, about 0.71 at a quarter, near 0 halfway
        // and 1 again at the end. The floor of 0.02 keeps it from reaching zero.
        flippingCard.Scale = new(MathF.Max(0.02f, MathF.Abs(MathF.Cos(share * MathF.PI))), 1);
        flippingCard.IsFaceUp = share >= 0.5f;
        if (share < 1) return;
        flippingCard = null;
        View.Refresh();
    }

    private void Flip(int place)
    {
        // Stored before the call, because HandleFeedback takes the card to turn from here.
        clickedCard = cards[place];
        View.Service.FlipCard(place);
    }

    /// <summary>Its button lies inside, so that a card which can't be turned keeps its colours.</summary>
    private sealed class Card : Element
    {
        private readonly Button button;
        private readonly Image frontImage = Picture("candy-0", 25, 40, 132, 132);
        private readonly Image backImage = Icon("puzzle_card_back", 0, 0, 182, 220).With(Label("؟", 72, TextStyles.Amount, 0, 0, 182, 214));

        public Card(int place, Action click) : base($"card_{place}")
        {
            button = TileButton("Button", 0, 0, 182, 220, click).With(frontImage, backImage);
            // Four cards to a row: place 6 is in column 2 and row 1, at (410, 255).
            this.WithBounds(20 + 195 * (place % 4), 20 + 235 * (place / 4), 182, 220).With(button);
        }

        public bool IsFaceUp
        {
            // The back gets the opposite of the front, so a single value switches both.
            set => backImage.Active = !(frontImage.Active = value);
        }

        public void Show(int value, bool matched)
        {
            frontImage.Sprite = CandySprite(value);
            button.Color = matched ? Mint : Color.White;
        }
    }
}
