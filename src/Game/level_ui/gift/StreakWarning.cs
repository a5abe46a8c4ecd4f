/*
 * Warns on a card that leaving the level costs a streak. Build puts the component on the element
 * around the card, not on the card itself, so OnEnabled can hide the card and still run at the
 * next enabling. The stakes are read only at that moment.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Below the pause window: who leaves now loses wins in a row, those for the gift or those for an event's flag.</summary>
internal sealed class StreakWarning(LevelManager manager, BrenmarStartGift gift, Image card, Image badge) : Component
{
    public static Element Build(LevelManager manager, BrenmarStartGift gift)
    {
        var badge = new Image("badge") { Anchor = Anchor.Right, Offset = (-18, -3), Size = (88, 88) };
        var words = new Label("txt_streak_warning", "«خروج» یا «از نو» بردهای پیاپی را صفر میکند", Type.Body with { Size = 25 })
        {
            Anchor = Anchor.Stretch, Margin = new(24, 6, 116, 12), Wraps = true, SmallestSize = 20,
        };
        var card = new Image("streak_warning", Skin.Card.Picture) { Anchor = Anchor.Stretch, Children = [badge, words] };
        return new Element("streak")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0), Offset = (0, 10), Size = (632, 116),
            Children = [card],
            Components = [new StreakWarning(manager, gift, card, badge)],
        };
    }

    protected override void OnEnabled()
    {
        var wins = gift.WinsAtStake;
        card.Active = wins > 0 || manager.cashChallenge.IsStreakAtStake;
        // A hidden card keeps its old badge. The card can also show with 0 gift wins, for the cash
        // challenge alone; the flag is used whenever Badge gives no sprite.
        if (card.Active) badge.Sprite = BrenmarGiftHud.Badge(wins) ?? World.Current.Assets.Sprite("flag");
    }
}
