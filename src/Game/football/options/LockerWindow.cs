/*
 * Shows the football cards on tabbed shelves and lets the player buy, wear or read about them.
 * Shelf filters MatchOption.All by kind and passes its local Fill through Card to Touch as the
 * refill callback. Touch then opens a purchase, wears the card or shows what it does. Counts and
 * the worn choice live in Locker and a drawn card doesn't follow them, so the whole shelf is
 * rebuilt to show a change.
 */
namespace Tarnvik.Football;

/// <summary>All cards by their kind: what the player has, and what can be bought.</summary>
internal sealed class LockerWindow : Dialog
{
    private readonly Stadium stadium;

    /// <param name="closed">The lobby shows the face that is worn.</param>
    public LockerWindow(Stadium stadium, Action closed) : base("Scrol_new_option", "کارتها", 900)
    {
        this.stadium = stadium;
        Tabbed(
            new("btn_hamlei", "حمله", () => Shelf("Scrol_new_option_hamlei", OptionKind.Aid, OptionKind.Style, OptionKind.Trail)),
            new("btn_defaei", "دفاع", () => Shelf("Scrol_new_option_defaei", OptionKind.Trick)),
            new("btn_shadi", "شادی", () => Shelf("Scrol_new_option_shadi", OptionKind.Cheer)),
            new("btn_avatarha", "چهره", () => Shelf("Scrol_new_option_avatarha", OptionKind.Avatar, OptionKind.Slogan)),
            new("btn_bazikonha", "بازیکن", show_new_option_bazikonha));
        Closable(closed);
    }

    /// <summary>The characters stand in the lobby, right behind this window.</summary>
    private Element show_new_option_bazikonha()
    {
        // The tab must yield an Element, so an empty one is returned after the window is
        // dismissed.
        Dismiss();
        return new Element();
    }

    private Grid Shelf(string name, params OptionKind[] kinds)
    {
        var shelf = new Grid(name) { Anchor = Anchor.Top, Offset = (0, 20), Columns = 4, Cell = (134, 158), Gap = 6, FromRight = true };
        Fill();
        return shelf;

        void Fill() => shelf.Emptied().With(
            MatchOption.All.Where(option => kinds.Contains(option.Kind) && option.CanBeHad).Select(option => Card(option, Fill)));
    }

    private Element Card(MatchOption option, Action refill)
    {
        var count = Locker.options_value_masraf(option.Id);
        var icon = option.Icon(88).FromTop(0, 60);
        icon.Alpha = count > 0 ? 1 : 0.45f;
        var card = new Button($"option_{option.Id}", Locker.Worn(option.Kind) == option ? Skin.MyRow : Skin.Card)
            .With(icon, Props.Line(option.Name, Type.Body with { Size = 22 }, 108).FromTop(0, 124));
        card.Click.Add(() => Touch(option, refill));
        // A coin marks a card still to be bought, a number the stock of a spent kind, and a check
        // a lasting card.
        var sign = count == 0 ? Parts.Icon("coin", 36) : option.IsSpent ? Props.Badge($"{count}") : Parts.Icon("check", 40);
        return card.With(sign.At(110, 24));
    }

    private void Touch(MatchOption option, Action refill)
    {
        // A spent kind leads to the purchase even when some are owned, so that the stock can grow.
        // A lasting card goes there just until it is owned.
        if (option.IsSpent || !Locker.Owns(option.Id)) stadium.Open(Purchase.Of(stadium, option, refill));
        else if (option.Kind is OptionKind.Avatar or OptionKind.Slogan) Wear(option, refill);
        else stadium.Open(Telling("Panel_option_info", option.Name, option.Icon(190), option.Tells));
    }

    private static void Wear(MatchOption option, Action refill)
    {
        // Saved before the refill, because Card reads Locker.Worn to choose the highlighted skin.
        Locker.Wear(option);
        refill();
    }
}
