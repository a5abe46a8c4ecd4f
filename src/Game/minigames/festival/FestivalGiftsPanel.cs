namespace Tarnvik.Minigames;

/// <summary>The row with what the shown gift holds, and the three cards that tell how far each gift is.</summary>
internal sealed class FestivalGiftsPanel(FestivalViewModel reading)
{
    private const float SlotSpacing = 186, MaxRowWidth = 560, CardSpacing = 186;

    private readonly RewardSlot[] rewardSlots =
    [
        new("Coins", "coin"),
        .. FestivalClaims.Keys.Skip(1).Select(static key => new RewardSlot(key, "BrenmarSweetFestival/" + key)),
    ];

    private readonly StageCard[] stageCards = [new(0), new(1), new(2)];

    public IEnumerable<Element> Elements => [.. rewardSlots.Select(static slot => slot.Frame), .. stageCards.Select(static card => card.Frame)];

    private LocalizedTexts Texts => reading.Texts;

    /// <summary>Rows begin where the language does.</summary>
    private int ReadingDirection => Texts.IsPersian ? -1 : 1;

    public void ShowStage(int stage)
    {
        var amounts = reading.Definition.rewards[stage].Amounts;
        var count = amounts.Count(static amount => amount > 0);
        var place = -(count - 1) / 2f;
        var scale = MathF.Min(1, MaxRowWidth / (count * SlotSpacing));
        foreach (var (slot, amount) in rewardSlots.Zip(amounts))
        {
            slot.Frame.Active = amount > 0;
            if (amount <= 0) continue;
            slot.Frame.FromTop(ReadingDirection * SlotSpacing * scale * place++, 108);
            slot.Frame.Scale = new(scale);
            slot.AmountLabel.Text = slot == rewardSlots[0] ? $"{Texts.Number(amount)} {Texts.Get("coins")}" : "×" + Texts.Number(amount);
        }
        for (var i = 0; i < stageCards.Length; i++) ShowCard(i, i == stage);
    }

    private void ShowCard(int i, bool isShown)
    {
        var card = stageCards[i];
        var goal = reading.Definition.goals[i];
        var claimed = reading.State.claimed[i];
        var reached = reading.State.wins >= goal;
        card.Frame.FromTop(ReadingDirection * CardSpacing * (i - 1), 306);
        card.Frame.Show((isShown && !claimed ? Skin.MyRow : Skin.Row).SpriteName);
        card.TitleLabel.Text = $"{Texts.Get("stage")} {Texts.Number(i + 1)}";
        card.StateLabel.Text = claimed ? "" : reached ? Texts.Get("ready") : Texts.Number(goal);
        card.StateLabel.Offset = (reached ? 0 : 24, 24);
        card.CheckMark.Active = claimed;
        card.CandyIcon.Active = !reached;
    }

    private sealed class RewardSlot
    {
        public RewardSlot(string name, string picture) =>
            Frame = UiParts.Box(Skin.Tray, 176, 84, "Reward " + name).With(UiParts.Icon(name, picture, 60).Centred(Anchor.Left, (38, -2)), AmountLabel);

        public Image Frame { get; }
        public Label AmountLabel { get; } = new("Amount", "", TextStyles.Counter) { Offset = (34, -2), Size = (90, 44), MinFontSize = 18 };
    }

    private sealed class StageCard
    {
        public StageCard(int stage) => Frame = UiParts.Box(Skin.Row, 176, 130, $"Stage {stage + 1}").With(TitleLabel, StateLabel, CheckMark, CandyIcon);

        public Image Frame { get; }
        public Label TitleLabel { get; } = new("Title", "", TextStyles.Body with { Size = 27 }) { Offset = (0, -30) };
        public Label StateLabel { get; } = new("State", "", TextStyles.Name with { Size = 34 });
        public Image CheckMark { get; } = UiParts.Icon("Tick", "check", 54).Centred(Anchor.Centre, (0, 24));

        /// <summary>What the goal counts.</summary>
        public Image CandyIcon { get; } = UiParts.Icon("Candy", "festival_candy", 56).Centred(Anchor.Centre, (-26, 24));
    }
}
