/*
 * Builds five reward slots and three cards once, and hands their boxes to the caller through
 * Elements. Show then fills them from the current reading: it lays out a slot for each amount
 * above zero and calls ShowCard for each gift. Positions and most texts are set only there, so
 * Show must run after a change of progress, festival or language.
 */
namespace Tarnvik.Minigames;

/// <summary>The row with what the shown gift holds, and the three cards that tell how far each gift is.</summary>
internal sealed class FestivalGifts(FestivalReading reading)
{
    private const float SlotPitch = 186, RowWidth = 560, CardPitch = 186;

    /// <summary>
    /// The order must match the gift's amounts, because Show pairs the two by position. Coins come
    /// first and have their own picture, so their key is skipped.
    /// </summary>
    private readonly Slot[] slots =
    [
        new("Coins", "coin"),
        .. FestivalClaims.Keys.Skip(1).Select(static key => new Slot(key, "BrenmarSweetFestival/" + key)),
    ];

    private readonly Card[] cards = [new(0), new(1), new(2)];

    public IEnumerable<Element> Elements => [.. slots.Select(static slot => slot.Box), .. cards.Select(static card => card.Box)];

    private Wording Words => reading.Words;

    /// <summary>Rows begin where the language does.</summary>
    private int Direction => Words.IsPersian ? -1 : 1;

    public void Show(int stage)
    {
        var amounts = reading.Definition.rewards[stage].Amounts;
        var count = amounts.Count(static amount => amount > 0);
        // Centres the row around zero: two slots get -0.5 and 0.5, three get -1, 0 and 1.
        var place = -(count - 1) / 2f;
        // Up to three slots fit at full size (3 × 186 = 558). Four shrink to about 0.75.
        var scale = MathF.Min(1, RowWidth / (count * SlotPitch));
        foreach (var (slot, amount) in slots.Zip(amounts))
        {
            slot.Box.Active = amount > 0;
            if (amount <= 0) continue;
            slot.Box.FromTop(Direction * SlotPitch * scale * place++, 108);
            slot.Box.Scale = new(scale);
            slot.Amount.Text = slot == slots[0] ? $"{Words.N(amount)} {Words.T("coins")}" : "×" + Words.N(amount);
        }
        for (var i = 0; i < cards.Length; i++) ShowCard(i, i == stage);
    }

    private void ShowCard(int i, bool isShown)
    {
        var card = cards[i];
        var goal = reading.Definition.goals[i];
        var claimed = reading.State.claimed[i];
        // Goals count from the start of the festival, not from the previous gift. With goals 3, 8
        // and 15, eight wins reach the first two.
        var reached = reading.State.wins >= goal;
        card.Box.FromTop(Direction * CardPitch * (i - 1), 306);
        card.Box.Show((isShown && !claimed ? Skin.MyRow : Skin.Row).Picture);
        card.Title.Text = $"{Words.T("stage")} {Words.N(i + 1)}";
        card.State.Text = claimed ? "" : reached ? Words.T("ready") : Words.N(goal);
        // Without the candy, the text moves to the middle of the card.
        card.State.Offset = (reached ? 0 : 24, 24);
        card.Tick.Active = claimed;
        card.Candy.Active = !reached;
    }

    private sealed class Slot
    {
        public Slot(string name, string picture) =>
            Box = Parts.Box(Skin.Tray, 176, 84, "Reward " + name).With(Parts.Icon(name, picture, 60).Centred(Anchor.Left, (38, -2)), Amount);

        public Image Box { get; }
        public Label Amount { get; } = new("Amount", "", Type.Counter) { Offset = (34, -2), Size = (90, 44), SmallestSize = 18 };
    }

    private sealed class Card
    {
        public Card(int stage) => Box = Parts.Box(Skin.Row, 176, 130, $"Stage {stage + 1}").With(Title, State, Tick, Candy);

        public Image Box { get; }
        public Label Title { get; } = new("Title", "", Type.Body with { Size = 27 }) { Offset = (0, -30) };
        public Label State { get; } = new("State", "", Type.Name with { Size = 34 });
        public Image Tick { get; } = Parts.Icon("Tick", "check", 54).Centred(Anchor.Centre, (0, 24));

        /// <summary>What the goal counts.</summary>
        public Image Candy { get; } = Parts.Icon("Candy", "festival_candy", 56).Centred(Anchor.Centre, (-26, 24));
    }
}
