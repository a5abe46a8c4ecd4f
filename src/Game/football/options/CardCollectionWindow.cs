/*
 * Shows the obtainable cards in tabs, each a grid built from one or more card kinds.
 * CreateCardGrid hands its own Fill function to every card button, and it travels on through
 * OnCardTapped to the purchase window or to the equip step. Running it rebuilds the grid from
 * CardCollection, which is how new counts and highlights appear. The window keeps no copy of what
 * the player owns.
 */
namespace Tarnvik.Football;

/// <summary>Lets the player buy football cards, and choose a portrait and a slogan.</summary>
internal sealed class CardCollectionWindow : Dialog
{
    private readonly StadiumScene stadium;

    /// <param name="onClosed">Called when the window closes, so that the lobby can update the player's portrait.</param>
    public CardCollectionWindow(StadiumScene stadium, Action onClosed) : base("Scrol_new_option", "کارتها", 900)
    {
        this.stadium = stadium;
        // Each tab receives a function and not a finished element. This matters for the last one,
        // which closes the window when it runs and so must run only when its tab is chosen.
        AddTabs(
            new("btn_hamlei", "حمله", () => CreateCardGrid("Scrol_new_option_hamlei", FootballCardKind.Aid, FootballCardKind.Style, FootballCardKind.Trail)),
            new("btn_defaei", "دفاع", () => CreateCardGrid("Scrol_new_option_defaei", FootballCardKind.Trick)),
            new("btn_shadi", "شادی", () => CreateCardGrid("Scrol_new_option_shadi", FootballCardKind.Cheer)),
            new("btn_avatarha", "چهره", () => CreateCardGrid("Scrol_new_option_avatarha", FootballCardKind.Avatar, FootballCardKind.Slogan)),
            new("btn_bazikonha", "بازیکن", show_new_option_bazikonha));
        AddCloseButton(onClosed);
    }

    /// <summary>The tab for characters. It only closes the window, because the characters are shown in the lobby behind it.</summary>
    private Element show_new_option_bazikonha()
    {
        CloseIfInteractable();
        return new Element();
    }

    private Grid CreateCardGrid(string name, params FootballCardKind[] kinds)
    {
        // Four columns of 134 with three gaps of 6 make the grid 554 wide.
        var grid = new Grid(name) { Anchor = Anchor.Top, Offset = (0, 20), ColumnCount = 4, CellSize = (134, 158), ChildSpacing = 6, IsRightToLeft = true };
        Fill();
        return grid;

        // Refills the same grid object, so the tab that holds it needn't change.
        void Fill() => grid.ClearChildren().WithChildren(
            FootballCard.All.Where(footballCard => kinds.Contains(footballCard.Kind) && footballCard.IsObtainable)
                .Select(footballCard => CreateCardButton(footballCard, Fill)));
    }

    private Element CreateCardButton(FootballCard footballCard, Action refreshCards)
    {
        var ownedCount = CardCollection.options_value_masraf(footballCard.Id);
        var icon = footballCard.CreateIcon(88).WithOffsetFromTopCentre(0, 60);
        icon.Alpha = ownedCount > 0 ? 1 : 0.45f;
        // At most one card of a kind is equipped. For a kind without one the lookup returns null,
        // and no card is highlighted.
        var card = new Button($"option_{footballCard.Id}", CardCollection.FindEquippedCard(footballCard.Kind) == footballCard ? Skin.HighlightedRow : Skin.Card)
            .WithChildren(icon, FootballUi.CreateTextLine(footballCard.Name, TextStyles.BodyText with { FontSize = 22 }, 108).WithOffsetFromTopCentre(0, 124));
        card.OnClicked.Add(() => OnCardTapped(footballCard, refreshCards));
        // Shows a coin if the card isn't owned, the number of copies if playing it uses it up, and
        // a tick otherwise. Two plain shields give a badge with 2, while an owned ball trail gives
        // a tick.
        var statusIcon = ownedCount == 0
            ? UiFactory.CreateIcon("coin", 36)
            : footballCard.IsConsumable ? FootballUi.CreateBadge($"{ownedCount}") : UiFactory.CreateIcon("check", 40);
        return card.WithChildren(statusIcon.At(110, 24));
    }

    /// <summary>
    /// Consumable cards lead to the purchase window even when owned, so that the player can stock
    /// up. Other owned cards are equipped if they are a portrait or a slogan, and only described if
    /// not.
    /// </summary>
    private void OnCardTapped(FootballCard footballCard, Action refreshCards)
    {
        if (footballCard.IsConsumable || !CardCollection.OwnsCard(footballCard.Id))
            stadium.Open(PurchaseWindow.CreateForCard(stadium, footballCard, refreshCards));
        else if (footballCard.Kind is FootballCardKind.Avatar or FootballCardKind.Slogan) EquipCardAndRefresh(footballCard, refreshCards);
        else stadium.Open(CreateMessageDialog("Panel_option_info", footballCard.Name, footballCard.CreateIcon(190), footballCard.Description));
    }

    private static void EquipCardAndRefresh(FootballCard footballCard, Action refreshCards)
    {
        // Must come before the refresh, which reads the equipped card to decide what to highlight.
        CardCollection.EquipCard(footballCard);
        refreshCards();
    }
}
