/*
 * Builds the window for the start of a level once, mostly with empty texts, and fills it in again
 * whenever it is enabled. Build creates the labels, rows and images and passes them to small
 * updater components, whose OnEnabled methods read the current level and the player's progress.
 * The goal tiles are rebuilt on each opening, while the booster cards are created once and only
 * change their look. Each card shares its BoostIcon with a BoosterCardUpdater, which watches
 * whether the booster is chosen.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Creates the window that shows the goals of a level and lets the player choose boosters before the start.</summary>
internal static class LevelStartMenu
{
    private static readonly TextStyle headingStyle = TextStyles.BodyText with { FontSize = 26 };

    public static Window Build()
    {
        var titleLabel = new Label("title", "", Skin.LevelBanner.TextStyle) { Offset = (0, -5) };
        var limitKindLabel = new Label("moves", "", headingStyle) { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (88, 34) };
        var limitLabel = new Label("limit", "", TextStyles.BodyText with { FontSize = 52, Color = Color.FromHex("#4A1C9C") }) { Offset = (0, -3) };
        var limitImage = new Image("medallion", "moves_medallion")
        {
            Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (88, 135), Size = (122, 125), Children = [limitLabel],
        };
        var goalRow = new Row("goals") { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-206, 130), IsRightToLeft = true, ChildSpacing = 8 };
        var boosterRow = new Row("boosters") { Anchor = Anchor.Top, Offset = (0, 454), IsRightToLeft = true, ChildSpacing = 6 };
        var goalsHeading = new Label("txt_goals", "", headingStyle) { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-206, 34) };
        var taskLabel = new Label("txt_task", "", TextStyles.BodyText with { LineHeightRatio = 1.2f })
        {
            Anchor = Anchor.Bottom, Offset = (0, -16), Size = (548, 76), WrapsLines = true, MinFontSize = 17,
        };
        var adviceLabel = new Label("txt_boosters", "", TextStyles.Heading with { FontSize = 29 })
        {
            Anchor = Anchor.Top, Offset = (0, 404), Size = (580, 44), MinFontSize = 20,
        };
        // The cards get the advice label because a tap on a card writes the booster's description
        // into it.
        foreach (var booster in Boosters.BoostersUsableBeforeLevel) boosterRow.Add(CreateBoosterCard(booster, adviceLabel));

        var window = new Window("MenuPlay", Skin.WindowPanel) { Active = false, Size = (WindowParts.DefaultWindowWidth, 776), Offset = (0, -12) };
        // This can't move into the initializer above, because the window variable isn't assigned
        // until that expression has finished.
        window.BackKeyAction = window.Close;
        window.WithChildren(
            new Image("banner", Skin.LevelBanner.SpriteName)
            {
                Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 12), Size = (424, 136), Children = [titleLabel],
            },
            new Image("fields", Skin.InnerPanel.SpriteName)
            {
                Anchor = Anchor.Top, Offset = (0, 100), Size = (592, 298),
                Children =
                [
                    limitKindLabel, limitImage,
                    new CustomDrawing("line", DrawSeparator) { Anchor = Anchor.TopLeft, Offset = (174, 26), Size = (4, 170) },
                    goalsHeading, goalRow, taskLabel,
                ],
            },
            new HardLevelBadge { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-68, 20) },
            adviceLabel, boosterRow,
            // Don't set HasCost here. Buttons with a cost ignore presses just after they appear, but experienced players press this one at once.
            WindowParts.CreateMainButton("btn_play", "بازی", GUIUtils.StartGame, WindowParts.CreateArrowIcon(), WindowParts.CreateHeartCostIcon()),
            WindowParts.CreateCloseButton(window.Close));
        // The updaters keep references to the elements created above. An element that is replaced
        // later would no longer receive its text, so change the existing elements instead.
        window.Add(new LevelInfoUpdater(titleLabel, limitKindLabel, limitImage, limitLabel));
        window.Add(new GoalsUpdater(goalsHeading, goalRow, taskLabel));
        window.Add(new BoosterAdviceUpdater(adviceLabel));
        return window;
    }

    private static void DrawSeparator(Painter painter, Point size) => painter.DrawRect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), Color.FromHex("#CDB9F2"));

    /// <summary>
    /// Builds one card with the images for all its states stacked on it. The BoostIcon gets the
    /// counter, plus sign, lock and check mark, while BoosterCardUpdater gets the parts whose look
    /// depends on unlocking or choosing.
    /// </summary>
    private static Element CreateBoosterCard(Booster booster, Label adviceLabel)
    {
        var countLabel = new Label("txt_count", "", TextStyles.CounterNumber) { Offset = (0, -1) };
        var countBadge = new Image("counter", "badge_green")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-30, 130), Size = (46, 48), Children = [countLabel],
        };
        // The plus sign has the same anchor and offset as the counter and would cover it, so it
        // starts hidden.
        var plusIcon = new Image("plus", "button_round_green")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-30, 130), Size = (50, 52), Active = false,
            Children = [new Image("sign", "plus") { Size = (36, 36), Offset = (0, -2) }],
        };
        var lockIcon = new Image("Lock", "lock") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 82), Size = (64, 64), Active = false };
        var checkMark = new Image("check", "check") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (30, 35), Size = (58, 58), Active = false };
        var boosterImage = new Image("icon", booster.SpriteName) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 80), Size = (82, 82) };
        var ringImage = new Image("ring", "booster_button") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 82), Size = (118, 122) };
        var nameLabel = new Label("name", booster.Name, TextStyles.BodyText with { FontSize = 25 })
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -37), Size = (124, 40), MinFontSize = 18,
        };
        var icon = new BoostIcon { type = booster.Kind, boostCount = countLabel, counter = countBadge, plus = plusIcon, Lock = lockIcon, check = checkMark };
        var cardButton = new Button($"Boost_{booster.Kind}", Skin.Card)
        {
            Size = (146, 216), IsToggleButton = true, OnClicked = { icon.ActivateBoost },
            Children = [ringImage, boosterImage, checkMark, countBadge, plusIcon, lockIcon, nameLabel], Components = [icon],
        };
        // Each tap replaces the text above the boosters, whether it chooses the booster or not.
        // The general advice returns the next time the window is enabled, when
        // BoosterAdviceUpdater sets the label again.
        cardButton.OnClicked.Add(() => adviceLabel.Text = booster.Description);
        cardButton.Add(new BoosterCardUpdater(booster, icon, cardButton, ringImage, boosterImage, nameLabel));
        return cardButton;
    }

    private sealed class LevelInfoUpdater(Label titleLabel, Label limitKindLabel, Image limitImage, Label limitLabel) : Component
    {
        protected override void OnEnabled()
        {
            var manager = LevelManager.THIS;
            // Without level data, the texts of the previous opening stay as they are.
            if (manager.levelData is not { } level) return;
            titleLabel.Text = LevelTitle.GetTitle(manager);
            var isTimed = level.limitType == LIMIT.TIME;
            limitKindLabel.Text = isTimed ? "زمان" : "حرکت";
            limitImage.Sprite = World.Current.Assets.GetSprite(isTimed ? "time_medallion" : "moves_medallion");
            limitLabel.ShowMovesOrTime(level.limit, isTimed, longTextScale: 0.7f);
        }
    }

    private sealed class GoalsUpdater(Label headingLabel, Row goalRow, Label taskLabel) : Component
    {
        protected override void OnEnabled()
        {
            if (LevelManager.THIS.levelData is not { } level) return;
            // The number of boards is only mentioned if there are at least two.
            headingLabel.Text = level.fields.Count > 1 ? $"هدفها، در {level.fields.Count} صفحه" : "هدفها";
            taskLabel.Text = TargetGUIGroup.GetGoalsText(level);
            // The row outlives each opening, so without this the tiles of earlier openings would
            // pile up.
            goalRow.ClearChildren();
            // The list is needed for its count and then for the loop. Going through the lazy query
            // twice would count the blocks on the boards twice.
            var all = LevelGoalInfo.GetGoalsWithAmounts(level).ToList();
            // Makes the square tiles as large as fits in a width of 376, but at most 118. The 8 is
            // the ChildSpacing of the goal row, so change both together. Three goals would allow
            // (376 - 16) / 3 = 120 and get 118; four goals get (376 - 24) / 4 = 88. Math.Max keeps
            // the divisor at 1 if there are no goals.
            var side = MathF.Min(118, (376f - 8 * (all.Count - 1)) / Math.Max(1, all.Count));
            foreach (var (goal, amount) in all) goalRow.Add(WindowParts.CreateLevelGoalTile(LevelGoalInfo.GetGoalSprite(level, goal), amount, (side, side)));
        }
    }

    /// <summary>Sets the text above the boosters, for example the name of a newly unlocked booster or advice for a riddle level.</summary>
    private sealed class BoosterAdviceUpdater(Label adviceLabel) : Component
    {
        /// <summary>
        /// Checks the cases in order of priority: a newly unlocked booster comes before the advice
        /// for a riddle level, and the general text comes last. A booster counts as new only while
        /// the highest level equals its required level exactly, and if several match, the first in
        /// the list is named.
        /// </summary>
        protected override void OnEnabled() =>
            adviceLabel.Text = Boosters.BoostersUsableBeforeLevel.FirstOrDefault(static candidate => candidate.RequiredLevel == Player.HighestLevel)
                is { } booster
                ? $"کمکی تازه باز شد: {booster.Name}"
                : LevelManager.THIS.levelData is { IsRiddle: true } ? GameplayAdviceTopics.RiddleLevelTopic.Advice
                : "کمکیهایت را انتخاب کن";
    }

    /// <summary>Updates the card of a booster. It shows whether the booster is chosen, or which level unlocks it.</summary>
    private sealed class BoosterCardUpdater(Booster booster, BoostIcon icon, Button cardButton, Image ringImage, Image boosterImage, Label nameLabel)
        : Component, IUpdate
    {
        private readonly Assets assets = World.Current.Assets;
        /// <summary>
        /// Starts as null, which equals neither true nor false, so the first Update sets the
        /// sprites even if the booster isn't chosen.
        /// </summary>
        private bool? wasChosen;

        protected override void OnEnabled()
        {
            // Runs on each opening, because the player may have reached a new level since the last
            // one.
            var isUnlocked = Player.HighestLevel >= booster.RequiredLevel;
            boosterImage.IsGrey = !isUnlocked;
            boosterImage.Alpha = isUnlocked ? 1 : 0.5f;
            // The level shown is one higher than the value compared above. A booster with
            // RequiredLevel 7 unlocks when HighestLevel is 7, and until then its card names level
            // 8.
            nameLabel.Text = isUnlocked ? booster.Name : $"مرحله {booster.RequiredLevel + 1}";
            if (isUnlocked) icon.UnLockBoost();
            else icon.LockBoost();
        }

        public void Update()
        {
            // The choice is stored in the BoostIcon, so this compares it with the last value seen
            // and looks up sprites only after a change.
            if (wasChosen == icon.checkOn) return;
            wasChosen = icon.checkOn;
            cardButton.Sprite = assets.GetSprite(icon.checkOn ? "list_row_me" : "card");
            ringImage.Sprite = assets.GetSprite(icon.checkOn ? "booster_button_armed" : "booster_button");
        }
    }
}
