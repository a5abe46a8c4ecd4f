using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>A card below the pause window. It warns that leaving the level resets the number of wins in a row.</summary>
internal static class WinStreakWarning
{
    public static Element Build(LevelManager manager, BrenmarStartGift gift)
    {
        var badge = new Image("badge") { Anchor = Anchor.Right, Offset = (-18, -3), Size = (88, 88) };
        var warningLabel = new Label("txt_streak_warning", "«خروج» یا «از نو» بردهای پیاپی را صفر میکند", TextStyles.BodyText with { FontSize = 25 })
        {
            Anchor = Anchor.Stretch, Margin = new(24, 6, 116, 12), WrapsLines = true, MinFontSize = 20,
        };
        var card = new Image("streak_warning", Skin.Card.SpriteName) { Anchor = Anchor.Stretch, Children = [badge, warningLabel] };
        // Show the card only if the player would lose a win streak by leaving the level.
        var warning = new ValueWatcher<int?>(AtStake, wins =>
        {
            card.Active = wins != null;
            if (wins is { } count) badge.Sprite = BrenmarGiftHud.GetStreakSprite(count) ?? World.Current.Assets.GetSprite("flag");
        });
        return new Element("streak")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0), Offset = (0, 10), Size = (632, 116),
            Children = [card],
            Components = [warning],
        };

        // Returns the win streak that the player would lose by leaving the level, or null if there is none. 0 stands for the separate win streak of a special
        // event.
        int? AtStake() => gift.StreakWinsAtRisk is > 0 and var wins ? wins : !manager.IsWon && manager.cashChallenge.CanLevelEndFlagStreak ? 0 : null;
    }
}
