using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The table with the twelve cards.</summary>
internal sealed class MemoryBoard : TrioBoard
{
    private const float TurnSeconds = 0.28f;

    private readonly Card[] cards;
    private readonly Label pairs = Label("", 32, Type.Counter, 10, 2, 320, 56);
    private readonly Bar progress = new Bar("Progress", Skin.GreenBar).At(70, 1370, 760, 40);
    private Card? clicked, turning;
    private float turnAge;

    public MemoryBoard(PuzzleTrioView view) : base("Memory Board", view)
    {
        cards = [.. Enumerable.Range(0, TrioCore.Cards).Select(place => new Card(place, () => Flip(place)))];
        this.With(
            Mascot("guide", "جای آبنباتها را به خاطر بسپار\nو جفتها را پیدا کن!"),
            new Element("CardBoard").At(45, 530, 810, 745).With([Panel("Table", Skin.Window, -22, -20, 851, 785), .. cards]),
            Panel("Pairs", Skin.Pill, 280, 1298, 340, 62).With(pairs),
            progress);
    }

    public override bool IsMoving => turning != null;

    public override void Show(RunState run)
    {
        for (var i = 0; i < cards.Length; i++)
        {
            var isUp = run.matched.Contains(i) || run.open.Contains(i);
            cards[i].Show(run.cards[i], run.matched.Contains(i));
            cards[i].Interactable = !isUp && run.open.Count <= 1 && run.phase == Phase.Active;
            cards[i].IsUp = isUp && (cards[i] != turning || turnAge >= TurnSeconds / 2);
        }
        pairs.Text = $"{run.matched.Count / 2} جفت از ۶ جفت";
        progress.Value = (float)run.matched.Count / TrioCore.Cards;
    }

    public override void React(OperationResult result)
    {
        switch (result.code)
        {
            case "opened" or "revealed":
                View.Tap();
                turning = View.MotionAllowed ? clicked : null;
                turnAge = 0;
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
        if (turning == null) return;
        var share = MathF.Min((turnAge += seconds) / TurnSeconds, 1);
        turning.Scale = new(MathF.Max(0.02f, MathF.Abs(MathF.Cos(share * MathF.PI))), 1);
        turning.IsUp = share >= 0.5f;
        if (share < 1) return;
        turning = null;
        View.Refresh();
    }

    private void Flip(int place)
    {
        clicked = cards[place];
        View.Service.FlipCard(place);
    }

    /// <summary>Its button lies inside, so that a card which can't be turned keeps its colours.</summary>
    private sealed class Card : Element
    {
        private readonly Button face;
        private readonly Image sweet = Picture("candy-0", 25, 40, 132, 132);
        private readonly Image back = Icon("puzzle_card_back", 0, 0, 182, 220).With(Label("؟", 72, Type.Amount, 0, 0, 182, 214));

        public Card(int place, Action click) : base($"card_{place}")
        {
            face = Tile("Button", 0, 0, 182, 220, click).With(sweet, back);
            this.At(20 + 195 * (place % 4), 20 + 235 * (place / 4), 182, 220).With(face);
        }

        public bool IsUp
        {
            set => back.Active = !(sweet.Active = value);
        }

        public void Show(int value, bool matched)
        {
            sweet.Sprite = Candy(value);
            face.Color = matched ? Mint : Color.White;
        }
    }
}
