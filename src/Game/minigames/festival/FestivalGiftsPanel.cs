/*
 * Creates its slots and cards once and reuses them for each gift. The window takes the frames from
 * PanelElements, and ShowGiftContents fills them with the view model's current definition,
 * progress and texts. It spreads the slots that hold something over a centred row, then has
 * UpdateGiftProgressCard refresh all three cards, since the highlight can move from one to
 * another.
 */
namespace Tarnvik.Minigames;

/// <summary>The lower part of the festival's window. It shows the contents of the current gift and three progress cards, one for each gift.</summary>
internal sealed class FestivalGiftsPanel(FestivalViewModel viewModel)
{
    private const float RewardSlotSpacing = 186, MaxRowWidth = 560, GiftProgressCardSpacing = 186;

    /// <summary>
    /// A slot's index is the index of its amount in RewardAmounts, which follows
    /// FestivalClaims.Keys. A new kind of reward must therefore be added at the same place in both
    /// lists.
    /// </summary>
    private readonly RewardSlot[] rewardSlots =
    [
        new("Coins", "coin"),
        .. FestivalClaims.Keys.Skip(1).Select(static key => new RewardSlot(key, "BrenmarSweetFestival/" + key)),
    ];

    private readonly GiftProgressCard[] giftProgressCards = [new(0), new(1), new(2)];

    public IEnumerable<Element> PanelElements => [.. rewardSlots.Select(static slot => slot.Frame), .. giftProgressCards.Select(static card => card.Frame)];

    private LocalizedTexts Texts => viewModel.Texts;

    /// <summary>Horizontal positions are multiplied by this sign: -1 in Persian, where a row begins on the right, and 1 in English.</summary>
    private int ReadingDirectionSign => Texts.IsPersian ? -1 : 1;

    /// <summary>
    /// The index runs from 0 to 2, and the view model must already have a definition and state.
    /// </summary>
    public void ShowGiftContents(int giftIndex)
    {
        var amounts = viewModel.Definition.rewards[giftIndex].RewardAmounts;
        var count = amounts.Count(static amount => amount > 0);
        // Measured in slot widths from the centre. Four slots start at -1.5 and end at 1.5.
        var position = -(count - 1) / 2f;
        // Shrinks the row only if it is wider than 560: four slots need 744, so the scale is about
        // 0.75 and they stand 140 apart.
        var scale = MathF.Min(1, MaxRowWidth / (count * RewardSlotSpacing));
        foreach (var (slot, amount) in rewardSlots.Zip(amounts))
        {
            slot.Frame.Active = amount > 0;
            if (amount <= 0) continue;
            // The position advances only for visible slots, so an empty reward leaves no gap. The
            // spacing is scaled along with the slots, which keeps them from drifting apart.
            slot.Frame.WithOffsetFromTopCentre(ReadingDirectionSign * RewardSlotSpacing * scale * position++, 108);
            slot.Frame.Scale = new(scale);
            slot.AmountLabel.Text = slot == rewardSlots[0] ? $"{Texts.Number(amount)} {Texts.Get("coins")}" : "×" + Texts.Number(amount);
        }
        for (var i = 0; i < giftProgressCards.Length; i++) UpdateGiftProgressCard(i, i == giftIndex);
    }

    private void UpdateGiftProgressCard(int giftIndex, bool isCurrentGift)
    {
        var card = giftProgressCards[giftIndex];
        var goal = viewModel.Definition.goals[giftIndex];
        var claimed = viewModel.State.claimed[giftIndex];
        // Wins are a running total, so each goal is compared with the same number and nothing is
        // subtracted for earlier gifts.
        var reached = viewModel.State.wins >= goal;
        // Puts the second card in the centre and the others 186 to either side, with the first on
        // the right in Persian.
        card.Frame.WithOffsetFromTopCentre(ReadingDirectionSign * GiftProgressCardSpacing * (giftIndex - 1), 306);
        card.Frame.ShowSprite((isCurrentGift && !claimed ? Skin.HighlightedRow : Skin.Row).SpriteName);
        card.TitleLabel.Text = $"{Texts.Get("stage")} {Texts.Number(giftIndex + 1)}";
        // Shows the whole goal rather than the wins still missing: with 5 wins and a goal of 8,
        // the card says 8.
        card.StateLabel.Text = claimed ? "" : reached ? Texts.Get("ready") : Texts.Number(goal);
        // An unreached goal moves 24 to the right to make room for the sweet at -26.
        card.StateLabel.Offset = (reached ? 0 : 24, 24);
        card.CheckMark.Active = claimed;
        card.CandyIcon.Active = !reached;
    }

    private sealed class RewardSlot
    {
        /// <summary>
        /// Property initializers run before the constructor body, so AmountLabel already exists
        /// when it is added to the frame.
        /// </summary>
        public RewardSlot(string name, string spriteName) =>
            Frame = UiFactory.CreatePanelImage(Skin.GoalBackground, 176, 84, "Reward " + name)
                .WithChildren(UiFactory.CreateIcon(name, spriteName, 60).WithCentreAt(Anchor.Left, (38, -2)), AmountLabel);

        public Image Frame { get; }
        public Label AmountLabel { get; } = new("Amount", "", TextStyles.CounterNumber) { Offset = (34, -2), Size = (90, 44), MinFontSize = 18 };
    }

    private sealed class GiftProgressCard
    {
        public GiftProgressCard(int giftIndex) =>
            Frame = UiFactory.CreatePanelImage(Skin.Row, 176, 130, $"Stage {giftIndex + 1}").WithChildren(TitleLabel, StateLabel, CheckMark, CandyIcon);

        public Image Frame { get; }
        public Label TitleLabel { get; } = new("Title", "", TextStyles.BodyText with { FontSize = 27 }) { Offset = (0, -30) };
        public Label StateLabel { get; } = new("State", "", TextStyles.ListRowTitle with { FontSize = 34 });
        public Image CheckMark { get; } = UiFactory.CreateIcon("Tick", "check", 54).WithCentreAt(Anchor.Centre, (0, 24));

        /// <summary>The icon next to the number of wins that the player needs for the gift. One sweet stands for one win.</summary>
        public Image CandyIcon { get; } = UiFactory.CreateIcon("Candy", "festival_candy", 56).WithCentreAt(Anchor.Centre, (-26, 24));
    }
}
