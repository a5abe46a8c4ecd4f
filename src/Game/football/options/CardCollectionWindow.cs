namespace Tarnvik.Football;

/// <summary>All cards by their kind: what the player has, and what can be bought.</summary>
internal sealed class CardCollectionWindow : Dialog
{
    private readonly StadiumScene stadium;

    /// <param name="closed">The lobby shows the face that is worn.</param>
    public CardCollectionWindow(StadiumScene stadium, Action closed) : base("Scrol_new_option", "کارتها", 900)
    {
        this.stadium = stadium;
        WithTabs(
            new("btn_hamlei", "حمله", () => CardGrid("Scrol_new_option_hamlei", OptionKind.Aid, OptionKind.Style, OptionKind.Trail)),
            new("btn_defaei", "دفاع", () => CardGrid("Scrol_new_option_defaei", OptionKind.Trick)),
            new("btn_shadi", "شادی", () => CardGrid("Scrol_new_option_shadi", OptionKind.Cheer)),
            new("btn_avatarha", "چهره", () => CardGrid("Scrol_new_option_avatarha", OptionKind.Avatar, OptionKind.Slogan)),
            new("btn_bazikonha", "بازیکن", show_new_option_bazikonha));
        WithCloseButton(closed);
    }

    /// <summary>The characters stand in the lobby, right behind this window.</summary>
    private Element show_new_option_bazikonha()
    {
        Dismiss();
        return new Element();
    }

    private Grid CardGrid(string name, params OptionKind[] kinds)
    {
        var shelf = new Grid(name) { Anchor = Anchor.Top, Offset = (0, 20), Columns = 4, Cell = (134, 158), Gap = 6, FromRight = true };
        Fill();
        return shelf;

        void Fill() => shelf.ClearChildren().With(
            OptionCard.All.Where(option => kinds.Contains(option.Kind) && option.IsObtainable).Select(option => CardButton(option, Fill)));
    }

    private Element CardButton(OptionCard option, Action refill)
    {
        var count = CardCollection.options_value_masraf(option.Id);
        var icon = option.Icon(88).FromTop(0, 60);
        icon.Alpha = count > 0 ? 1 : 0.45f;
        var card = new Button($"option_{option.Id}", CardCollection.EquippedCard(option.Kind) == option ? Skin.MyRow : Skin.Card)
            .With(icon, FootballUi.TextLine(option.Name, TextStyles.Body with { Size = 22 }, 108).FromTop(0, 124));
        card.Clicked.Add(() => OnCardTapped(option, refill));
        var sign = count == 0 ? UiParts.Icon("coin", 36) : option.IsConsumable ? FootballUi.Badge($"{count}") : UiParts.Icon("check", 40);
        return card.With(sign.At(110, 24));
    }

    private void OnCardTapped(OptionCard option, Action refill)
    {
        if (option.IsConsumable || !CardCollection.Owns(option.Id)) stadium.Open(PurchaseWindow.Of(stadium, option, refill));
        else if (option.Kind is OptionKind.Avatar or OptionKind.Slogan) EquipCard(option, refill);
        else stadium.Open(CreateMessage("Panel_option_info", option.Name, option.Icon(190), option.Description));
    }

    private static void EquipCard(OptionCard option, Action refill)
    {
        CardCollection.Equip(option);
        refill();
    }
}
