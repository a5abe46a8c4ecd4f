namespace Tarnvik.LevelUi;

/// <summary>Below the pause window: who leaves now loses the wins in a row, too.</summary>
internal sealed class StreakWarning(BrenmarStartGift gift, Image card, Image badge) : Component
{
    public static Element Build(BrenmarStartGift gift)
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
            Components = [new StreakWarning(gift, card, badge)],
        };
    }

    protected override void OnEnabled()
    {
        card.Active = gift.IsStreakAtStake;
        if (card.Active) badge.Sprite = BrenmarGiftHud.Badge(gift.giftLevel);
    }
}
