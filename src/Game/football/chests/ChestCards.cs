/*
 * Lays the cards of an opened chest out face down and runs the picking until the player has used
 * up kind.Choose taps. Each tap goes through Pick to Turn, which takes the next entry of pile by
 * the shared counter turned, so the tapped position has no say in what appears. When the picks are
 * used up, Pick turns the remaining cards as losers and only then adds the button that closes the
 * dialog. The pile must hold at least kind.Choose cards, or that last step is never reached.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>
/// The cards of an opened chest, face down. The first ones of the shuffled pile are paid already: whichever are tapped turn out to be those.
/// </summary>
internal sealed class ChestCards : Dialog
{
    private static readonly Point cell = (138, 176);

    /// <summary>The first team has a back of its own.</summary>
    private static readonly Color[] card_pasoor_imgs = [Color.Hex("#A8FFE0"), Color.White];

    private readonly SandooghKind kind;
    private readonly ChestCard[] pile;
    private readonly Grid table;
    private readonly Label txt_select_card_sandoogh = Props.Line("", Type.Heading, 560, "txt_select_card_sandoogh").FromTop(0, 130);
    /// <summary>
    /// Counts the turned cards and is also the index of the next entry in pile, so it may go up
    /// only in Turn.
    /// </summary>
    private int turned;

    public ChestCards(SandooghKind kind, ChestCard[] pile, ui_sound sounds)
        : base("Panel_card_sandoogh", $"صندوق {kind.Name}", 260 + Rows(pile) * 184)
    {
        this.kind = kind;
        this.pile = pile;
        table = new Grid("cards") { Anchor = Anchor.Top, Offset = (0, 168), Columns = Columns(pile), Cell = cell, Gap = 8, FromRight = true };
        this.With(txt_select_card_sandoogh, table.With(pile.Select((_, index) => Display_sandoogh_card(index))));
        Count();
        sounds.Play(ui_sound.ChestOpens);
    }

    private static int Columns(ChestCard[] pile) => pile.Length > 9 ? 4 : 3;

    /// <summary>
    /// Rounds up, so a part-filled last row still adds height: 5 cards in 3 columns give (5 + 2) /
    /// 3 = 2 rows.
    /// </summary>
    private static int Rows(ChestCard[] pile) => (pile.Length + Columns(pile) - 1) / Columns(pile);

    private Button Display_sandoogh_card(int index)
    {
        var back = Parts.Icon("card_back", 168);
        back.Color = card_pasoor_imgs[Math.Min(Career.Team.Index, 1)];
        var card = new Button($"card_{index + 1}", Skin.Card).With(back).Popping(0.2f + 0.06f * index);
        card.Click.Add(() => Pick(card));
        return card;
    }

    private void Pick(Button card)
    {
        Turn(card, isWon: true);
        Count();
        if (turned < kind.Choose) return;
        foreach (var left in table.Children.Cast<Button>().Where(static one => one.Touchable)) Turn(left, isWon: false);
        Back = Dismiss;
        Add(Onward("btn_ok", "عالی!", Dismiss));
    }

    private void Count() =>
        txt_select_card_sandoogh.Text = turned < kind.Choose ? $"کارتهایی که برمیداری: {kind.Choose - turned}" : "مال تو شد!";

    private void Turn(Button card, bool isWon)
    {
        var face = Face(pile[turned++]);
        card.Touchable = false;
        if (isWon) Audio.Play("card_flip");
        // The losers' delay of 0.7 is longer than a whole flip (0.12 + 0.18), so the last won card
        // shows its face before they start.
        card.ScaleTo(new Vector2(0, 1), 0.12f).After(isWon ? 0 : 0.7f).Then(() =>
        {
            card.Find("card_back")!.Destroy();
            card.With(face).ScaleTo(1, 0.18f).With(Eases.OutBack);
            card.Alpha = isWon ? 1 : 0.45f;
            if (!isWon) return;
            card.Show(Skin.MyRow.Picture);
            card.Add(new Sparkle("sparkle", 8));
            Audio.Play("star_pop");
        });
    }

    private static Element[] Face(ChestCard card)
    {
        var option = card.Code < ChestCard.Gems ? MatchOption.Of(card.Code) : null;
        // This pair is used only when option is null; for a match option, its own icon and title
        // win below.
        var (icon, name) = card.Code >= ChestCard.Coins ? ("coins_pile_2", "سکه") : ("gems_pile", "الماس");
        return
        [
            (option?.Icon(92) ?? Parts.Icon(icon, 92)).FromTop(0, 60),
            Props.Line(option?.Title ?? name, Type.Body with { Size = 22 }, 122).FromTop(0, 142),
            Props.Line(option is { IsSpent: false } ? "" : $"+{card.Amount}", Type.Counter, 120).FromTop(0, 108),
        ];
    }
}
