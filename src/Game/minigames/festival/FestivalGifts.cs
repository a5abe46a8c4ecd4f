namespace Tarnvik.Minigames;

/// <summary>The row with what the shown gift holds, and the three cards that tell how far each gift is.</summary>
internal sealed class FestivalGifts(FestivalReading reading)
{
    private const float SlotPitch = 232, RowWidth = 830, CardPitch = 266;

    private static readonly Color Claimed = new(0.78f, 0.9f, 0.64f), Shown = new(1, 0.81f, 0.31f);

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
        var place = -(count - 1) / 2f;
        var scale = MathF.Min(1, RowWidth / (count * SlotPitch));
        foreach (var (slot, amount) in slots.Zip(amounts))
        {
            slot.Box.Active = amount > 0;
            if (amount <= 0) continue;
            slot.Box.Position = new(Direction * SlotPitch * scale * place++, -222);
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
        var reached = reading.State.wins >= goal;
        var progress = claimed ? " " : reached ? Words.T("ready") : Words.N(goal);
        card.Box.Position = new(Direction * CardPitch * (i - 1), -405);
        card.Box.Color = claimed ? Claimed : isShown ? Shown : Color.White;
        card.State.Text = $"{Words.T("stage")} {Words.N(i + 1)}\n{progress}";
        card.Tick.Active = claimed;
        card.Candy.Active = !reached;
    }

    private sealed class Slot
    {
        public Slot(string name, string picture) =>
            Box = UiKit.Panel("Reward " + name, 0, 0, 224, 96, Skin.Card).With(UiKit.Picture(name, -66, 5, 84, 84, picture), Amount);

        public Image Box { get; }
        public Label Amount { get; } = UiKit.Label("Amount", 38, 5, 122, 68, 34, Type.Body);
    }

    private sealed class Card
    {
        public Card(int stage) => Box = UiKit.Panel($"Stage {stage + 1}", 0, 0, 247, 107, Skin.Card).With(State, Tick, Candy);

        public Image Box { get; }
        public Label State { get; } = UiKit.Label("State", 0, 4, 230, 100, 28, Type.Body);
        public Image Tick { get; } = UiKit.Picture("Tick", 0, -15, 44, 44, "check");

        /// <summary>What the goal counts.</summary>
        public Image Candy { get; } = UiKit.Picture("Candy", -46, -14, 50, 40, FestivalUiArt.Part("FestivalCandy"));
    }
}
