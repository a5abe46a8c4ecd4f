using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>
/// The cards of an opened chest, face down. The first ones of the shuffled pile are paid already: whichever are tapped turn out to be those.
/// </summary>
internal sealed class ChestCardsWindow : Dialog
{
    private static readonly Point cellSize = (138, 176);

    /// <summary>The first team has a back of its own.</summary>
    private static readonly Color[] card_pasoor_imgs = [Color.Hex("#A8FFE0"), Color.White];

    private readonly FootballChestKind kind;
    private readonly ChestCard[] shuffledCards;
    private readonly Grid cardGrid;
    private readonly Label txt_select_card_sandoogh = FootballUi.TextLine("", TextStyles.Heading, 560, "txt_select_card_sandoogh").FromTop(0, 130);
    private int flippedCount;

    public ChestCardsWindow(FootballChestKind kind, ChestCard[] pile, ui_sound sounds)
        : base("Panel_card_sandoogh", $"صندوق {kind.Name}", 260 + RowCount(pile) * 184)
    {
        this.kind = kind;
        this.shuffledCards = pile;
        cardGrid = new Grid("cards") { Anchor = Anchor.Top, Offset = (0, 168), Columns = ColumnCount(pile), Cell = cellSize, Gap = 8, FromRight = true };
        this.With(txt_select_card_sandoogh, cardGrid.With(pile.Select((_, index) => Display_sandoogh_card(index))));
        UpdateCount();
        sounds.Play(ui_sound.ChestOpensClip);
    }

    private static int ColumnCount(ChestCard[] pile) => pile.Length > 9 ? 4 : 3;

    private static int RowCount(ChestCard[] pile) => (pile.Length + ColumnCount(pile) - 1) / ColumnCount(pile);

    private Button Display_sandoogh_card(int index)
    {
        var back = UiParts.Icon("card_back", 168);
        back.Color = card_pasoor_imgs[Math.Min(FootballCareer.Team.Index, 1)];
        var card = new Button($"card_{index + 1}", Skin.Card).With(back).PopIn(0.2f + 0.06f * index);
        card.Clicked.Add(() => PickCard(card));
        return card;
    }

    private void PickCard(Button card)
    {
        FlipCard(card, isWon: true);
        UpdateCount();
        if (flippedCount < kind.CardsToPick) return;
        foreach (var left in cardGrid.Children.Cast<Button>().Where(static one => one.Touchable)) FlipCard(left, isWon: false);
        Back = Dismiss;
        Add(ForwardButton("btn_ok", "عالی!", Dismiss));
    }

    private void UpdateCount() =>
        txt_select_card_sandoogh.Text = flippedCount < kind.CardsToPick ? $"کارتهایی که برمیداری: {kind.CardsToPick - flippedCount}" : "مال تو شد!";

    private void FlipCard(Button card, bool isWon)
    {
        var face = CardFace(shuffledCards[flippedCount++]);
        card.Touchable = false;
        if (isWon) Audio.Play("card_flip");
        card.ScaleTo(new Vector2(0, 1), 0.12f).WithDelay(isWon ? 0 : 0.7f).Then(() =>
        {
            card.Find("card_back")!.Destroy();
            card.With(face).ScaleTo(1, 0.18f).WithEase(Eases.OutBack);
            card.Alpha = isWon ? 1 : 0.45f;
            if (!isWon) return;
            card.Show(Skin.MyRow.SpriteName);
            card.Add(new Sparkle("sparkle", 8));
            Audio.Play("star_pop");
        });
    }

    private static Element[] CardFace(ChestCard card)
    {
        var option = card.Code < ChestCard.GemsCode ? OptionCard.Of(card.Code) : null;
        var (icon, name) = card.Code >= ChestCard.CoinsCode ? ("coins_pile_2", "سکه") : ("gems_pile", "الماس");
        return
        [
            (option?.Icon(92) ?? UiParts.Icon(icon, 92)).FromTop(0, 60),
            FootballUi.TextLine(option?.Title ?? name, TextStyles.Body with { Size = 22 }, 122).FromTop(0, 142),
            FootballUi.TextLine(option is { IsConsumable: false } ? "" : $"+{card.Amount}", TextStyles.Counter, 120).FromTop(0, 108),
        ];
    }
}
