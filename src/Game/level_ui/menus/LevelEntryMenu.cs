/*
 * Builds the window shown before a level, with its limit, goals, advice and booster cards. Build
 * runs once and creates the window inactive; small updater components then fill it from
 * LevelManager and Player each time they are enabled, so the same window serves any level. Each
 * booster card joins a BoostIcon, which handles the taps, with a CardUpdater, which sets the
 * locked look and follows the chosen state. The play button passes control to GUIUtils.StartGame.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Before a level: what it wants, what there is to win it with, and the boosters to take along.</summary>
internal static class LevelEntryMenu
{
    private static readonly TextStyle headingStyle = TextStyles.Body with { Size = 26 };

    public static Window Build()
    {
        var title = new Label("title", "", Skin.Banner.TextStyle) { Offset = (0, -5) };
        var moves = new Label("moves", "", headingStyle) { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (88, 34) };
        var limit = new Label("limit", "", TextStyles.Body with { Size = 52, Color = Color.Hex("#4A1C9C") }) { Offset = (0, -3) };
        var medallion = new Image("medallion", "moves_medallion")
        {
            Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (88, 135), Size = (122, 125), Children = [limit],
        };
        var goals = new Row("goals") { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-206, 130), FromRight = true, Gap = 8 };
        var boosters = new Row("boosters") { Anchor = Anchor.Top, Offset = (0, 454), FromRight = true, Gap = 6 };
        var goalsHeading = new Label("txt_goals", "", headingStyle) { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-206, 34) };
        var task = new Label("txt_task", "", TextStyles.Body with { LineHeight = 1.2f })
        {
            Anchor = Anchor.Bottom, Offset = (0, -16), Size = (548, 76), Wraps = true, MinFontSize = 17,
        };
        var advice = new Label("txt_boosters", "", TextStyles.Heading with { Size = 29 })
        {
            Anchor = Anchor.Top, Offset = (0, 404), Size = (580, 44), MinFontSize = 20,
        };
        // The cards share one advice label, so a tap on any of them replaces the text there.
        foreach (var booster in Boosters.BeforePlay) boosters.Add(BoosterCard(booster, advice));

        var window = new Window("MenuPlay", Skin.WindowPanel) { Active = false, Size = (MenuParts.Width, 776), Offset = (0, -12) };
        window.Back = window.Close;
        window.With(
            new Image("banner", Skin.Banner.SpriteName)
            {
                Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 12), Size = (424, 136), Children = [title],
            },
            new Image("fields", Skin.InnerPanel.SpriteName)
            {
                Anchor = Anchor.Top, Offset = (0, 100), Size = (592, 298),
                Children =
                [
                    moves, medallion,
                    new CustomDrawing("line", DrawLine) { Anchor = Anchor.TopLeft, Offset = (174, 26), Size = (4, 170) },
                    goalsHeading, goals, task,
                ],
            },
            new HardLevelBadge { Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-68, 20) },
            advice, boosters,
            // No TakesMoney, though it costs a heart: who plays on and on presses it as soon as it comes.
            MenuParts.MainButton("btn_play", "بازی", GUIUtils.StartGame, MenuParts.ForwardIcon(), MenuParts.HeartCost()),
            MenuParts.CloseButton(window.Close));
        // The updaters receive the labels and rows that they fill. Level data is read when they
        // are enabled and not here, because the level may not be chosen yet when the window is
        // built.
        window.Add(new LevelInfoUpdater(title, moves, medallion, limit));
        window.Add(new GoalsUpdater(goalsHeading, goals, task));
        window.Add(new AdviceUpdater(advice));
        return window;
    }

    private static void DrawLine(Painter painter, Point size) => painter.Rect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), Color.Hex("#CDB9F2"));

    private static Element BoosterCard(Booster booster, Label advice)
    {
        var count = new Label("txt_count", "", TextStyles.Counter) { Offset = (0, -1) };
        var counter = new Image("counter", "badge_green")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-30, 130), Size = (46, 48), Children = [count],
        };
        // Takes the same place as the counter, so the two aren't meant to be visible together; the
        // plus starts hidden.
        var plus = new Image("plus", "button_round_green")
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-30, 130), Size = (50, 52), Active = false,
            Children = [new Image("sign", "plus") { Size = (36, 36), Offset = (0, -2) }],
        };
        var padlock = new Image("Lock", "lock") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 82), Size = (64, 64), Active = false };
        var check = new Image("check", "check") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (30, 35), Size = (58, 58), Active = false };
        var picture = new Image("icon", booster.Picture) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 80), Size = (82, 82) };
        var ring = new Image("ring", "booster_button") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 82), Size = (118, 122) };
        var name = new Label("name", booster.Name, TextStyles.Body with { Size = 25 })
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -37), Size = (124, 40), MinFontSize = 18,
        };
        // Gets its visual parts before CardUpdater is created, which relies on counter and plus
        // being set.
        var icon = new BoostIcon { type = booster.Kind, boostCount = count, counter = counter, plus = plus, Lock = padlock, check = check };
        var card = new Button($"Boost_{booster.Kind}", Skin.Card)
        {
            Size = (146, 216), IsSwitch = true, Clicked = { icon.ActivateBoost },
            Children = [ring, picture, check, counter, plus, padlock, name], Components = [icon],
        };
        // Shows the description until another card is tapped or AdviceUpdater writes its text
        // again at the next enabling.
        card.Clicked.Add(() => advice.Text = booster.Description);
        card.Add(new CardUpdater(booster, icon, card, ring, picture, name));
        return card;
    }

    /// <summary>Fills the window with the level that was chosen.</summary>
    private sealed class LevelInfoUpdater(Label title, Label moves, Image medallion, Label limit) : Component
    {
        protected override void OnEnabled()
        {
            var manager = LevelManager.THIS;
            // Without level data the previous texts stay as they are.
            if (manager.levelData is not { } level) return;
            title.Text = LevelTitle.TextFor(manager);
            // The limit type decides the heading, the medallion and the number format together, so
            // that they match.
            var timed = level.limitType == LIMIT.TIME;
            moves.Text = timed ? "زمان" : "حرکت";
            medallion.Sprite = World.Current.Assets.Sprite(timed ? "time_medallion" : "moves_medallion");
            limit.WriteMovesOrTime(level.limit, timed, small: 0.7f);
        }
    }

    /// <summary>The goals as pictures with their amounts, and in words.</summary>
    private sealed class GoalsUpdater(Label heading, Row goals, Label task) : Component
    {
        protected override void OnEnabled()
        {
            if (LevelManager.THIS.levelData is not { } level) return;
            // The number of boards is mentioned only if there is more than one; a level with 3
            // boards gets a heading that says 3.
            heading.Text = level.fields.Count > 1 ? $"هدفها، در {level.fields.Count} صفحه" : "هدفها";
            task.Text = TargetGUIGroup.DescribeGoals(level);
            // The window is reused, so without this the tiles of the previous level would remain
            // beside the new ones.
            goals.ClearChildren();
            var all = GoalInfo.GoalsWithAmounts(level).ToList();
            // Fits the square tiles into a width of 376 with gaps of 8, which must match the Gap
            // of the goals row. Three goals would allow (376 - 16) / 3 = 120 and are capped at
            // 118; four shrink to (376 - 24) / 4 = 88. Math.Max prevents a division by zero when
            // there are no goals.
            var side = MathF.Min(118, (376f - 8 * (all.Count - 1)) / Math.Max(1, all.Count));
            foreach (var (goal, amount) in all) goals.Add(MenuParts.GoalTile(GoalInfo.SpriteOf(level, goal), amount, (side, side)));
        }
    }

    /// <summary>Names a booster that has just opened. What it does is said when it is tapped. A riddle needs none.</summary>
    private sealed class AdviceUpdater(Label advice) : Component
    {
        /// <summary>
        /// A newly opened booster takes precedence over the riddle advice, and the general text
        /// comes last. The test is for equality, so a booster with OpensAfterLevel 5 is announced
        /// while the highest level is 5 and no longer at 6. If several match, the first is named.
        /// </summary>
        protected override void OnEnabled() =>
            advice.Text = Boosters.BeforePlay.FirstOrDefault(static one => one.OpensAfterLevel == Player.HighestLevel) is { } booster
                ? $"کمکی تازه باز شد: {booster.Name}"
                : LevelManager.THIS.levelData is { IsRiddle: true } ? AdviceTopics.Riddle.Advice
                : "کمکیهایت را انتخاب کن";
    }

    /// <summary>A chosen card is golden; one that the player has not earned yet is locked.</summary>
    private sealed class CardUpdater(Booster booster, BoostIcon icon, Button card, Image ring, Image picture, Label name) : Component, IUpdate
    {
        private readonly Assets assets = World.Current.Assets;
        /// <summary>
        /// Null until the first update, so that the first comparison always differs and the sprites
        /// are set once even for a card that isn't chosen.
        /// </summary>
        private bool? wasChosen;

        protected override void OnEnabled()
        {
            // A booster with OpensAfterLevel 5 is open from highest level 5 on. Before that, its
            // card shows level 6 in place of the name, the first level it can be used in.
            var open = Player.HighestLevel >= booster.OpensAfterLevel;
            picture.IsGrey = !open;
            picture.Alpha = open ? 1 : 0.5f;
            name.Text = open ? booster.Name : $"مرحله {booster.OpensAfterLevel + 1}";
            if (open)
            {
                icon.UnLockBoost();
                return;
            }
            icon.LockBoost();
            // Follows LockBoost so that these values are the last ones set: a locked card shows
            // neither a count nor a plus.
            icon.counter!.Active = icon.plus!.Active = false;
        }

        public void Update()
        {
            // The chosen state is compared on each update, but sprites are looked up only when it
            // has changed.
            if (wasChosen == icon.checkOn) return;
            wasChosen = icon.checkOn;
            card.Sprite = assets.Sprite(icon.checkOn ? "list_row_me" : "card");
            ring.Sprite = assets.Sprite(icon.checkOn ? "booster_button_armed" : "booster_button");
        }
    }
}
