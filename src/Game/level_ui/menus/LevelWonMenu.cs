/*
 * Builds the window for a won level once and fills it with the results each time it is enabled.
 * WinResultsUpdater switches the celebration on, sets the title, record badge and rewards from the
 * level manager, and then starts a coroutine that counts up the score and fills the star chest
 * bar. The player leaves by continuing or replaying, and both pass this window to GUIUtils.
 * Sharing only copies a text to the clipboard and leaves the window open.
 */
using Tarnvik.Board;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>
/// Creates the window that opens after a won level, with the score and the rewards. The stars above the window belong to <see cref="WinCelebration"/>.
/// </summary>
internal static class LevelWonMenu
{
    public static readonly Point WindowSize = (WindowParts.DefaultWindowWidth, 690), WindowOffset = (0, 28);

    private static readonly TextStyle scoreStyle = TextStyles.LargeAmount with { FontSize = 80, OutlineWidth = 6, ShadowDistance = 4 };

    public static Window Build(WinCelebration celebration)
    {
        var scoreLabel = new Label("Score", "", scoreStyle)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (360, 110), MinFontSize = 40,
        };
        var highScoreBadge = new Image("record", "seal_red")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-104, 184), Size = (138, 138), Rotation = -8,
            Children = [new Label("رکورد!", TextStyles.TitleOnPink with { FontSize = 30, OutlineWidth = 3.4f, OutlineColor = Palette.OutlineOnRed })],
        };
        var rewardRow = new Row("rewards") { Anchor = Anchor.Top, Offset = (0, 60), ChildSpacing = 30, IsRightToLeft = true };
        var rewardsHeading = new Label("جایزهها", TextStyles.BodyText with { FontSize = 26 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 33) };
        var starChestBar = new ProgressBar("bar", Skin.GoldBar) { Anchor = Anchor.BottomLeft, Offset = (28, -30), Size = (468, 42) };
        var starChestLabel = new Label("stars", "", TextStyles.CounterNumber) { Offset = (-14, -1) };
        starChestBar.Add(starChestLabel);
        starChestBar.Add(new Image("star", "star") { Anchor = Anchor.Right, Pivot = (0.5f, 0.5f), Offset = (-24, 0), Size = (60, 60) });

        // The label is created apart from the ribbon because the updater changes its text on each
        // opening.
        var titleLabel = WindowParts.CreateRibbonLabel();
        titleLabel.Style = TextStyles.TitleOnPink with { FontSize = 54 };
        var continueButton = WindowParts.CreateMainButton("btn_next", "ادامه", ContinueAfterWin, WindowParts.CreateArrowIcon());
        continueButton.Offset = (0, 6);

        // The back key does the same as the continue button, so leaving that way also goes through
        // ContinueAfterWin instead of just closing the window.
        var window = new Window("MenuComplete", Skin.WindowPanel)
        {
            Active = false, Size = WindowSize, Offset = WindowOffset, BackdropColor = Color.Transparent, BackKeyAction = ContinueAfterWin,
            Children =
            [
                CreateRibbon(titleLabel),
                new Label("امتیاز", TextStyles.Heading with { FontSize = 27, Color = Color.FromHex("#D9C6F7") })
                {
                    Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 150),
                },
                scoreLabel, highScoreBadge,
                CreateRewardPanel(rewardsHeading, rewardRow, starChestBar),
                continueButton,
                new Row("others")
                {
                    Anchor = Anchor.Bottom, Pivot = (0.5f, 0), Offset = (0, 88), ChildSpacing = 74, IsRightToLeft = true,
                    Children =
                    [
                        WindowParts.CreateRoundButton("btn_share", Skin.RoundBlueButton, "share", "به دوستانت بگو", ShareResult),
                        CreateReplayButton(),
                    ],
                },
            ],
        };
        window.Add(new WinResultsUpdater(celebration, titleLabel, scoreLabel, highScoreBadge, rewardsHeading, rewardRow, starChestBar, starChestLabel));
        return window;
    }

    /// <summary>
    /// Looked up at each press rather than stored, and null if there is no MenuReference.
    /// </summary>
    private static SceneObject? LevelWonWindow => MenuReference.THIS?.MenuComplete;

    private static void ContinueAfterWin() => GUIUtils.ContinueAfterWin(LevelWonWindow);

    /// <summary>Creates the ribbon with the window's title. It is lower than in other windows, because the stars stand on it.</summary>
    private static Element CreateRibbon(Label titleLabel)
    {
        var ribbon = WindowParts.CreateTitleRibbon(titleLabel);
        ribbon.Offset = (0, 62);
        ribbon.Size = (552, 116);
        return ribbon;
    }

    private static Image CreateRewardPanel(Label rewardsHeading, Row rewardRow, ProgressBar starChestBar) => new("fields", Skin.InnerPanel.SpriteName)
    {
        Anchor = Anchor.Top, Offset = (0, 274), Size = (592, 304),
        Children =
        [
            rewardsHeading, rewardRow, starChestBar,
            new Image("chest", "chest_star_closed") { Anchor = Anchor.BottomRight, Offset = (-10, -8), Size = (90, 90) },
        ],
    };

    private static Element CreateReplayButton()
    {
        var replayButton = WindowParts.CreateRoundButton(
            "btn_again", Skin.RoundVioletButton, "refresh", "دوباره", static () => GUIUtils.ReplayWonLevel(LevelWonWindow));
        // The round button is an element that contains the real button as a child. Single throws
        // if there isn't exactly one, so a change to CreateRoundButton shows up here at once. With
        // HasCost, the button ignores presses just after it appears, which prevents an accidental
        // replay.
        replayButton.Children.OfType<Button>().Single().HasCost = true;
        var heartCostImage = WindowParts.CreateHeartCostIcon();
        heartCostImage.Anchor = Anchor.TopLeft;
        heartCostImage.Offset = (-4, 22);
        heartCostImage.Size = (58, 58);
        // The heart lies over the button, so it must not take part in touches itself.
        heartCostImage.IsTouchable = false;
        replayButton.Add(heartCostImage);
        // If the star chest is full, this button leads to the chest on the main page instead. This costs no heart, so hide the price.
        replayButton.Add(new VisibilityEvents { Opened = () => heartCostImage.Active = !NewlyWonStars.WillChestBeFull });
        return replayButton;
    }

    private static void ShareResult()
    {
        var manager = LevelManager.THIS;
        var scoreText = NumberAndTimeFormat.FormatThousands(LevelManager.Score);
        // The digits are converted after the whole sentence is put together, so the level title,
        // the stars and the score all get the same kind of digits.
        World.Current.Platform.Clipboard = NumberAndTimeFormat.ToPersianDigitsAndSeparators(
            $"{LevelTitle.GetTitle(manager)} ترنویک را با {manager.stars} ستاره و {scoreText} امتیاز بردم!");
        MessageWindow.Show("متن کپی شد؛ برای دوستانت بفرست");
    }

    private sealed class WinResultsUpdater(
        WinCelebration celebration, Label titleLabel, Label scoreLabel, Image highScoreBadge, Label rewardsHeading, Row rewardRow, ProgressBar starChestBar,
        Label starChestLabel)
        : Component
    {
        /// <summary>
        /// The celebration is a sibling of this window on the canvas, not a child, so it doesn't
        /// disappear with the window and must be switched off here.
        /// </summary>
        protected override void OnDisabled() => celebration.Active = false;

        protected override void OnEnabled()
        {
            celebration.Active = true;
            var manager = LevelManager.THIS;
            titleLabel.Text = GetTitle(manager);
            highScoreBadge.Active = manager.IsNewHighScore;
            // Stars count only for the first win of a level or in a new cup round. Winning an old
            // level again with three stars gives 0 here, which leads to the explanation below
            // instead of a star tile.
            var gainedStars = manager.IsFirstWinOfLevel || manager.IsNewCupRound ? manager.stars : 0;
            var requiredStars = StarChest.RequiredStarCount;
            // Adds the stars that are still waiting to the ones already in the chest, and caps the
            // sum. If 20 are required, 18 in the chest and 3 waiting give 20 instead of 21, so the
            // label says that the chest is full and the bar stops at its end.
            var collectedStars = Math.Min(StarChest.Stars + NewlyWonStars.StarCountWaitingForChest, requiredStars);
            starChestLabel.Text = collectedStars < requiredStars ? $"{collectedStars}/{requiredStars}" : "صندوق پر شد!";

            // Remove the tiles of the previous win first, because the row is reused.
            rewardRow.ClearChildren();
            if (manager.winRewardAmount > 0) rewardRow.Add(CreateRewardTile("coin", manager.winRewardAmount));
            if (gainedStars > 0) rewardRow.Add(CreateRewardTile("star", gainedStars));
            // Must run before the explanation is added, since that label is also a child of the
            // row and would make the heading appear without any reward.
            rewardsHeading.Active = rewardRow.Children.Count > 0;
            // The explanation is narrower if a coin tile stands beside it: 166 + 30 + 350 = 546
            // fits into the panel's 592. Alone, it can use 520.
            if (gainedStars == 0)
                rewardRow.Add(new Label(NoNewStarsExplanation, TextStyles.SecondaryText)
                {
                    Size = (rewardsHeading.Active ? 350 : 520, 124), WrapsLines = true
                });
            // The cast to float is needed, because dividing two integers would give 0 until the
            // chest is full.
            RunCoroutine(AnimateScoreAndStars(LevelManager.Score, (float)collectedStars / requiredStars));
        }

        /// <summary>
        /// A cup round takes priority, so its title also appears if the level is the last one. The
        /// text about the end of the road needs a first win of the last level; replaying that level
        /// gives the general praise.
        /// </summary>
        private static string GetTitle(LevelManager manager) =>
            LevelTitle.GetCupRound(manager) != null ? $"{LevelTitle.GetTitle(manager)} را بردی!"
            : manager.IsFirstWinOfLevel && manager.currentLevel == LoadingManager.GetLastLevelNum() ? "به آخر راه رسیدی!"
            : "آفرین!";

        /// <summary>
        /// Used only if no stars were gained. With exactly one level won, it says that stars fill
        /// the chest from the next level on; otherwise it says that the level had been won before.
        /// </summary>
        private static string NoNewStarsExplanation =>
            Main_marhaleHA.WonLevelCount == 1 ? "از مرحلهٔ بعد، ستارههایت این صندوق را پر میکنند" : "این مرحله را پیشتر برده بودی";

        /// <summary>
        /// Plays the steps one after another: a pause of 0.3 seconds, the score for 0.8, the
        /// rewards at intervals of 0.12, and the bar for 0.6. With two rewards, this takes about
        /// 0.3 + 0.8 + 0.24 + 0.6 = 1.94 seconds.
        /// </summary>
        private IEnumerator AnimateScoreAndStars(int score, float starChestFraction)
        {
            var tweens = World.Current.Tweens;
            // Reset the score and the bar before the pause, or the values of the previous win
            // would be visible during it.
            scoreLabel.Text = "0";
            starChestBar.Progress = 0;
            yield return Wait.Seconds(0.3f);
            Audio.Play("count_up");
            // Yielding the tween makes the coroutine wait for it, so the rewards don't move until
            // the score is complete. Rounding keeps the shown number whole: at half progress, a
            // score of 5000 reads as 2500.
            yield return tweens.Start(0.8f, progress => scoreLabel.Text = NumberAndTimeFormat.FormatThousands((int)MathF.Round(score * progress)), this)
                .WithEase(Easings.OutQuad);
            foreach (var reward in rewardRow.Children)
            {
                // This tween isn't awaited, so each hop of 0.35 seconds overlaps the next, which
                // starts after 0.12. The sine rises from 0 to 1 and falls back to 0, so the tile
                // moves by up to 18 and ends where it began. An explanation label in the row hops
                // too.
                tweens.Start(0.35f, progress => reward.Position = new Vector2(0, 18 * MathF.Sin(progress * MathF.PI)), reward);
                yield return Wait.Seconds(0.12f);
            }
            // Multiplying by the fraction makes the bar end at the chest's real level: 5 of 20
            // stars stop it at 0.25.
            yield return tweens.Start(0.6f, progress => starChestBar.Progress = starChestFraction * progress, this).WithEase(Easings.OutQuad);
        }

        private static Element CreateRewardTile(string iconSpriteName, int amount) => new Image($"reward_{iconSpriteName}", Skin.Row.SpriteName)
        {
            Size = (166, 124),
            Children =
            [
                new Image("icon", iconSpriteName) { Anchor = Anchor.Top, Offset = (0, 4), Size = (84, 84) },
                new Label("amount", $"+{amount}", TextStyles.Number with { FontSize = 31, OutlineWidth = 3.6f }) { Anchor = Anchor.Bottom, Offset = (0, -6) },
            ],
        };
    }
}
