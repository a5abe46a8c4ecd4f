/*
 * Lets the player tap face-down cards and reveals a list of prizes that was fixed before the
 * window opened. A tap runs PickCard, which flips that card through FlipCard, refreshes the
 * heading and, after the last allowed pick, flips the rest as dimmed losers and offers the way
 * out. The field flippedCardCount ties these steps together: it numbers the flips, indexes
 * shuffledCards and decides when picking ends. The list therefore needs at least kind.CardsToPick
 * entries.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Shows the cards of an opened chest face down, and lets the player turn over some of them.</summary>
internal sealed class ChestCardsWindow : Dialog
{
    private static readonly Point cellSize = (138, 176);

    /// <summary>The colours of the card backs: the first is for players of the first team, the second for players of all other teams.</summary>
    private static readonly Color[] card_pasoor_imgs = [Color.FromHex("#A8FFE0"), Color.White];

    private readonly FootballChestKind kind;
    private readonly FootballChestCard[] shuffledCards;
    private readonly Grid cardGrid;
    private readonly Label txt_select_card_sandoogh = FootballUi.CreateTextLine("", TextStyles.Heading, 560, "txt_select_card_sandoogh")
        .WithOffsetFromTopCentre(0, 130);
    private int flippedCardCount;

    /// <summary>
    /// The height is worked out from the card count, 184 per row, which is a cell's 176 plus the
    /// spacing of 8. Twelve cards make 3 rows of 4, so 260 + 552 = 812.
    /// </summary>
    public ChestCardsWindow(FootballChestKind kind, FootballChestCard[] cards, ui_sound sounds)
        : base("Panel_card_sandoogh", $"صندوق {kind.Name}", 260 + CountRows(cards) * 184)
    {
        this.kind = kind;
        this.shuffledCards = cards;
        cardGrid = new Grid("cards")
        {
            Anchor = Anchor.Top, Offset = (0, 168), ColumnCount = CountColumns(cards), CellSize = cellSize, ChildSpacing = 8, IsRightToLeft = true
        };
        this.WithChildren(txt_select_card_sandoogh, cardGrid.WithChildren(cards.Select((_, index) => Display_sandoogh_card(index))));
        UpdateRemainingPicksText();
        sounds.Play(ui_sound.ChestOpeningSoundIndex);
    }

    private static int CountColumns(FootballChestCard[] cards) => cards.Length > 9 ? 4 : 3;

    private static int CountRows(FootballChestCard[] cards) => (cards.Length + CountColumns(cards) - 1) / CountColumns(cards);

    private Button Display_sandoogh_card(int index)
    {
        var cardBack = UiFactory.CreateIcon("card_back", 168);
        // Min folds each team index above 0 onto the second colour, so the array needs no entry
        // per team.
        cardBack.Color = card_pasoor_imgs[Math.Min(FootballCareer.Team.Index, 1)];
        var card = new Button($"card_{index + 1}", Skin.Card).WithChildren(cardBack).PopIn(0.2f + 0.06f * index);
        card.OnClicked.Add(() => PickCard(card));
        return card;
    }

    private void PickCard(Button card)
    {
        // The flip must come first, because it raises the counter that the heading and the check
        // below read.
        FlipCard(card, isWon: true);
        UpdateRemainingPicksText();
        if (flippedCardCount < kind.CardsToPick) return;
        // FlipCard has already made the picked cards untouchable, so this filter leaves just the
        // unpicked ones. If the player may pick every card, such as 3 of 3, the loop does nothing.
        foreach (var unpickedCard in cardGrid.Children.Cast<Button>().Where(static button => button.IsTouchable)) FlipCard(unpickedCard, isWon: false);
        BackKeyAction = CloseIfInteractable;
        Add(CreateButtonWithArrow("btn_ok", "عالی!", CloseIfInteractable));
    }

    private void UpdateRemainingPicksText() =>
        txt_select_card_sandoogh.Text = flippedCardCount < kind.CardsToPick ? $"کارتهایی که برمیداری: {kind.CardsToPick - flippedCardCount}" : "مال تو شد!";

    private void FlipCard(Button card, bool isWon)
    {
        // The prizes are already decided: they are the first cards of this list. So show the list in order, whichever card the player taps.
        var cardFace = CreateCardFace(shuffledCards[flippedCardCount++]);
        // Set at once and not after the animation, so a second tap can't use up another prize on
        // the same card.
        card.IsTouchable = false;
        if (isWon) Audio.Play("card_flip");
        // The card narrows to zero width, and the back is swapped for the face at that moment,
        // when the change can't be seen.
        card.ScaleTo(new Vector2(0, 1), 0.12f).WithDelay(isWon ? 0 : 0.7f).OnCompleted(() =>
        {
            card.Find("card_back")!.Destroy();
            card.WithChildren(cardFace).ScaleTo(1, 0.18f).WithEase(Easings.OutBack);
            card.Alpha = isWon ? 1 : 0.45f;
            if (!isWon) return;
            card.ShowSprite(Skin.HighlightedRow.SpriteName);
            card.Add(new Sparkle("sparkle", 8));
            Audio.Play("star_pop");
        });
    }

    private static Element[] CreateCardFace(FootballChestCard card)
    {
        // Codes below GemsPrizeCode are IDs of football cards. For gems and coins this stays null,
        // and the fallbacks below supply icon, name and amount.
        var footballCard = card.PrizeCode < FootballChestCard.GemsPrizeCode ? FootballCard.GetById(card.PrizeCode) : null;
        var (icon, name) = card.PrizeCode >= FootballChestCard.CoinsPrizeCode ? ("coins_pile_2", "سکه") : ("gems_pile", "الماس");
        return
        [
            (footballCard?.CreateIcon(92) ?? UiFactory.CreateIcon(icon, 92)).WithOffsetFromTopCentre(0, 60),
            FootballUi.CreateTextLine(footballCard?.Title ?? name, TextStyles.BodyText with { FontSize = 22 }, 122).WithOffsetFromTopCentre(0, 142),
            FootballUi.CreateTextLine(footballCard is { IsConsumable: false } ? "" : $"+{card.Amount}", TextStyles.CounterNumber, 120)
                .WithOffsetFromTopCentre(0, 108),
        ];
    }
}
