using Tarnvik.MainPage;

namespace Tarnvik.LevelUi;

/// <summary>The panel below the start window of a level. It shows the wins in a row, and the special pieces that they earn.</summary>
public sealed class BrenmarGiftHud : Component
{
    private const float PieceIconSize = 62;

    private readonly BrenmarStartGift controller;
    private readonly Label levelLabel = new("txt_streak", "", TextStyles.CounterNumber) { Offset = (0, -1) };
    private readonly ProgressBar progress = new("progress", Skin.GoldBar) { Anchor = Anchor.BottomRight, Offset = (-136, -26), Size = (190, 40) };
    private readonly Image activeBadge = new("activeBadge") { Anchor = Anchor.Right, Offset = (-18, -3), Size = (108, 108) };
    private readonly Row giftPieceIcons = new("pieces") { Anchor = Anchor.Stretch, IsRightToLeft = true };

    private readonly Image lockedBadge = new("lockedBadge", "gift")
    {
        Anchor = Anchor.Right, Offset = (-26, -3), Size = (92, 92), IsGrey = true,
    };

    private readonly Label hintLabel = new("txt_gift", "", TextStyles.TextOnViolet with { FontSize = 23 })
    {
        Anchor = Anchor.Stretch, Margin = new(12, 4, 12, 4), WrapsLines = true, MinFontSize = 18,
    };

    private BrenmarGiftHud(BrenmarStartGift controller) => this.controller = controller;

    public static Element Build(BrenmarStartGift controller)
    {
        var hud = new BrenmarGiftHud(controller);
        hud.progress.Add(hud.levelLabel);
        var background = new Image("tray", Skin.GoalBackground.SpriteName)
        {
            Anchor = Anchor.Left, Offset = (18, -3), Size = (276, 96), Children = [hud.giftPieceIcons, hud.hintLabel],
        };
        return new Image("gift_streak", Skin.Card.SpriteName)
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0), Offset = (0, 72), Size = (632, 136),
            Children =
            [
                hud.activeBadge,
                hud.lockedBadge,
                new Label("title", "بردهای پیاپی", TextStyles.BodyText) { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-231, 42) },
                hud.progress,
                background,
            ],
            Components = [hud],
        };
    }

    /// <summary>Shows the badge for wins in a row on the main page. Without a win, there is no badge.</summary>
    public static void AddToMainPage(MainPageController page)
    {
        if (GetStreakSprite(WinStreak.WinCount) is not { } badge) return;
        // Draw this button behind the neighbouring icons, so that it doesn't hide their notification badges.
        page.PlaceInGarden(GardenPosition.Streak, new Button("win_streak", badge.Name)
        {
            Size = (108, 108), OnClicked = { static () => Toast.ShowShort("anim_text_streak", "بردهای پیاپی هدیه دارند:\nبیشتر مرحلهها را با آن شروع میکنی") },
        }).SiblingIndex = 0;
    }

    internal static Sprite? GetStreakSprite(int level) => level > 0 ? World.Current.Assets.GetSprite($"streak_{Math.Min(level, 3)}") : null;

    protected override void OnEnabled()
    {
        controller.onGiftLevelChanged.Add(Refresh);
        Refresh(controller.giftLevel);
    }

    protected override void OnDisabled() => controller.onGiftLevelChanged.Remove(Refresh);

    private void Refresh(int level)
    {
        levelLabel.Text = $"{level}/{controller.MaxGiftLevel}";
        progress.Progress = (float)level / Math.Max(1, controller.MaxGiftLevel);
        activeBadge.Sprite = GetStreakSprite(level);
        activeBadge.Active = level > 0;
        lockedBadge.Active = level == 0;

        var rewards = controller.CanLevelHaveGift ? controller.GetRewardsForLevel(level) : [];
        hintLabel.Active = rewards.Count == 0;
        hintLabel.Text = level == 0 ? "این مرحله را ببر\nتا هدیه بگیری"
            : "اگر ببری، هدیهات\nبرای بعد میماند";
        giftPieceIcons.ClearChildren();

        // Use a fixed seed, so that striped pieces don't change their direction each time this preview opens. In the level, the direction is random.
        var random = new RandomStream(0);
        foreach (var (color, booster) in rewards.Index())
        {
            var sprite = BrenmarGiftBoard.BoosterSprite(BrenmarGiftRules.ItemType(booster, random), color);
            giftPieceIcons.Add(new Image($"gift_{booster}", sprite) { Size = (PieceIconSize, PieceIconSize) });
        }
    }
}
