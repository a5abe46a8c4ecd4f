namespace Tarnvik.LevelUi;

/// <summary>Below the pause window: who leaves now loses the wins in a row, too.</summary>
internal sealed class StreakWarning(LevelStage stage, Image card, Image badge) : Component
{
    public static Element Build(LevelStage stage)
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
            Components = [new StreakWarning(stage, card, badge)],
        };
    }

    protected override void OnEnabled()
    {
        card.Active = stage.Manager.IsAtStake && stage.Streaks.Exists(static isRunning => isRunning());
        if (card.Active) badge.Sprite = BrenmarGiftHud.Badge(Math.Max(1, WinStreak.Wins));
    }
}
