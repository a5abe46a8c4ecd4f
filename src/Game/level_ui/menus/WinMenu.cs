/*
 * Builds the window that follows a won level and fills it anew whenever it is enabled. Build
 * creates the elements with empty texts and hands the ones that change to ResultsUpdater, a
 * component of the window. On enabling, that component switches the stage on, reads the result
 * from LevelManager, NewStars and StarChest, rebuilds the reward row and starts the animation; on
 * disabling, it switches the stage off. The result must therefore stand in LevelManager before the
 * window opens. The buttons lead on, replay the level or copy a boast to the clipboard.
 */
using Tarnvik.Board;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>After a win: score and rewards, below the stars that have come before.</summary>
internal static class WinMenu
{
    public static readonly Point WindowSize = (MenuParts.Width, 690), WindowOffset = (0, 28);

    private static readonly TextStyle scoreStyle = TextStyles.Amount with { Size = 80, Outline = 6, ShadowDistance = 4 };

    public static Window Build(WinCelebration stage)
    {
        var points = new Label("Score", "", scoreStyle)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (360, 110), MinFontSize = 40,
        };
        var record = new Image("record", "seal_red")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-104, 184), Size = (138, 138), Rotation = -8,
            Children = [new Label("رکورد!", TextStyles.PinkTitle with { Size = 30, Outline = 3.4f, OutlineColor = Palette.OnRed })],
        };
        var rewards = new Row("rewards") { Anchor = Anchor.Top, Offset = (0, 60), Gap = 30, FromRight = true };
        var heading = new Label("جایزهها", TextStyles.Body with { Size = 26 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 33) };
        var bar = new ProgressBar("bar", Skin.GoldBar) { Anchor = Anchor.BottomLeft, Offset = (28, -30), Size = (468, 42) };
        var stored = new Label("stars", "", TextStyles.Counter) { Offset = (-14, -1) };
        bar.Add(stored);
        bar.Add(new Image("star", "star") { Anchor = Anchor.Right, Pivot = (0.5f, 0.5f), Offset = (-24, 0), Size = (60, 60) });

        var title = MenuParts.RibbonTitle();
        title.Style = TextStyles.PinkTitle with { Size = 54 };
        var next = MenuParts.MainButton("btn_next", "ادامه", ContinueAfterWin, MenuParts.ForwardIcon());
        next.Offset = (0, 6);

        // Starts inactive, because ResultsUpdater reads the result when the window is switched on.
        // Going back does the same as the main button.
        var window = new Window("MenuComplete", Skin.WindowPanel)
        {
            Active = false, Size = WindowSize, Offset = WindowOffset, BackdropColor = Color.Clear, Back = ContinueAfterWin,
            Children =
            [
                Ribbon(title),
                new Label("امتیاز", TextStyles.Heading with { Size = 27, Color = Color.Hex("#D9C6F7") })
                {
                    Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 150),
                },
                points, record,
                RewardPanel(heading, rewards, bar),
                next,
                new Row("others")
                {
                    Anchor = Anchor.Bottom, Pivot = (0.5f, 0), Offset = (0, 88), Gap = 74, FromRight = true,
                    Children =
                    [
                        MenuParts.RoundButton("btn_share", Skin.RoundBlueButton, "share", "به دوستانت بگو", ShareResult),
                        AgainButton(),
                    ],
                },
            ],
        };
        window.Add(new ResultsUpdater(stage, title, points, record, heading, rewards, bar, stored));
        return window;
    }

    /// <summary>
    /// Looked up at each press instead of being kept, so the static handlers need no reference from
    /// Build. Without a MenuReference it is null, and that null goes on to GUIUtils.
    /// </summary>
    private static SceneObject? MenuWindow => MenuReference.THIS?.MenuComplete;

    private static void ContinueAfterWin() => GUIUtils.ContinueAfterWin(MenuWindow);

    /// <summary>Lower than elsewhere: the stars stand on it.</summary>
    private static Element Ribbon(Label title)
    {
        var ribbon = MenuParts.Ribbon(title);
        ribbon.Offset = (0, 62);
        ribbon.Size = (552, 116);
        return ribbon;
    }

    private static Image RewardPanel(Label heading, Row rewards, ProgressBar bar) => new("fields", Skin.InnerPanel.SpriteName)
    {
        Anchor = Anchor.Top, Offset = (0, 274), Size = (592, 304),
        Children =
        [
            heading, rewards, bar,
            new Image("chest", "chest_star_closed") { Anchor = Anchor.BottomRight, Offset = (-10, -8), Size = (90, 90) },
        ],
    };

    private static Element AgainButton()
    {
        var again = MenuParts.RoundButton("btn_again", Skin.RoundVioletButton, "refresh", "دوباره", static () => GUIUtils.ReplayWonLevel(MenuWindow));
        // Single requires exactly one Button among the direct children of what RoundButton
        // returns. With none or several it throws, and the window is not built.
        again.Children.OfType<Button>().Single().TakesMoney = true;
        var cost = MenuParts.HeartCost();
        cost.Anchor = Anchor.TopLeft;
        cost.Offset = (-4, 22);
        cost.Size = (58, 58);
        // The heart overlaps the button's corner and must not catch the touches meant for it.
        cost.Touchable = false;
        again.Add(cost);
        // To the garden it leads for nothing.
        again.Add(new VisibilityEvents { Opened = () => cost.Active = !NewStars.IsChestFull });
        return again;
    }

    private static void ShareResult()
    {
        var manager = LevelManager.THIS;
        var points = NumberFormat.Grouped(LevelManager.Score);
        // The digits are converted after the sentence is put together, so that those in the
        // level's title change along with the stars and points.
        World.Current.Platform.Clipboard = NumberFormat.ToPersianNumbers($"{LevelTitle.TextFor(manager)} ترنویک را با {manager.stars} ستاره و {points} امتیاز بردم!");
        LevelNotice.Show("متن کپی شد؛ برای دوستانت بفرست");
    }

    /// <summary>
    /// Ties the stage to the window: both are switched on and off together. The elements are the
    /// ones Build made, and each opening overwrites what the previous one left in them.
    /// </summary>
    private sealed class ResultsUpdater(WinCelebration stage, Label title, Label points, Image record, Label heading, Row rewards, ProgressBar bar, Label stored)
        : Component
    {
        protected override void OnDisabled() => stage.Active = false;

        protected override void OnEnabled()
        {
            stage.Active = true;
            var manager = LevelManager.THIS;
            title.Text = TitleFor(manager);
            record.Active = manager.IsHighScore;
            // Stars count only for a first win or a new cup round. A replay with three stars gives
            // 0 here, so a reason takes the place of the star tile.
            var gained = manager.IsNewWin || manager.IsNewCupRound ? manager.stars : 0;
            var needed = StarChest.RequiredStars;
            // Capped at the chest's size: with 18 stars stored, 3 pending and 20 needed, this is
            // 20 rather than 21. The text then says that the chest is full, and the bar ends at 1.
            var has = Math.Min(StarChest.Stars + NewStars.PendingForChest, needed);
            stored.Text = has < needed ? $"{has}/{needed}" : "صندوق پر شد!";

            // The tiles of an earlier opening would otherwise stay in the row beside the new ones.
            rewards.ClearChildren();
            if (manager.winRewardAmount > 0) rewards.Add(RewardTile("coin", manager.winRewardAmount));
            if (gained > 0) rewards.Add(RewardTile("star", gained));
            // Must be settled before the reason is added, since that label is a child of the row
            // too and would make the heading appear with no reward below it.
            heading.Active = rewards.Children.Count > 0;
            // Beside a coin tile the text gets 350: 166 + 30 + 350 = 546 fits the panel's 592.
            // Alone it may take 520.
            if (gained == 0) rewards.Add(new Label(NoStarsReason, TextStyles.Secondary) { Size = (heading.Active ? 350 : 520, 124), Wraps = true });
            RunCoroutine(AnimateScoreAndStars(LevelManager.Score, (float)has / needed));
        }

        /// <summary>
        /// The first match wins: a cup round comes before the end of the road, and that one needs a
        /// new win, so replaying the last level gets the plain praise.
        /// </summary>
        private static string TitleFor(LevelManager manager) =>
            LevelTitle.CupRoundOf(manager) != null ? $"{LevelTitle.TextFor(manager)} را بردی!"
            : manager.IsNewWin && manager.currentLevel == LoadingManager.GetLastLevelNum() ? "به آخر راه رسیدی!"
            : "آفرین!";

        /// <summary>
        /// Used only when no stars were gained. A player with a single won level is told that stars
        /// start with the next one; otherwise the level counts as won before.
        /// </summary>
        private static string NoStarsReason =>
            Main_marhaleHA.LevelsWon == 1 ? "از مرحلهٔ بعد، ستارههایت این صندوق را پر میکنند" : "این مرحله را پیشتر برده بودی";

        private IEnumerator AnimateScoreAndStars(int score, float filled)
        {
            var tweens = World.Current.Tweens;
            // Score and bar are reset before the first wait, or a reopened window would show the
            // old result for 0.3 seconds.
            points.Text = "0";
            bar.Value = 0;
            yield return Wait.Seconds(0.3f);
            Audio.Play("count_up");
            yield return tweens.Start(0.8f, share => points.Text = NumberFormat.Grouped((int)MathF.Round(score * share)), this).WithEase(Eases.OutQuad);
            foreach (var reward in rewards.Children)
            {
                // The sine is 0 at both ends and 1 halfway, so the tile moves 18 units and returns
                // to its place. The hop isn't awaited: it lasts 0.35 seconds and the next starts
                // after 0.12, so they overlap like a wave.
                tweens.Start(0.35f, share => reward.Position = new Vector2(0, 18 * MathF.Sin(share * MathF.PI)), reward);
                yield return Wait.Seconds(0.12f);
            }
            yield return tweens.Start(0.6f, share => bar.Value = filled * share, this).WithEase(Eases.OutQuad);
        }

        private static Element RewardTile(string icon, int amount) => new Image($"reward_{icon}", Skin.Row.SpriteName)
        {
            Size = (166, 124),
            Children =
            [
                new Image("icon", icon) { Anchor = Anchor.Top, Offset = (0, 4), Size = (84, 84) },
                new Label("amount", $"+{amount}", TextStyles.Number with { Size = 31, Outline = 3.6f }) { Anchor = Anchor.Bottom, Offset = (0, -6) },
            ],
        };
    }
}
