/*
 * Displays the remaining moves or seconds of the current level, and draws attention to low values
 * and to gains. The counter itself only lays out an image and two labels; the nested updater holds
 * the state and changes all three. Its Update polls LevelManager instead of waiting for an event,
 * and remembers the last level and limit to detect a change. A new level only refreshes the
 * display, while a change within a level can also cause a pulse, a rising number and a sound.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

internal sealed class MovesOrTimeCounter : Image
{
    public MovesOrTimeCounter() : base("Medallion", "moves_medallion")
    {
        Anchor = Anchor.TopRight;
        Offset = (-20, 20);
        Size = (172, 176);
        var kindLabel = new Label(
            "txt_kind", "", TextStyles.SecondaryText with { FontSize = 24, Color = TextColor })
        { Anchor = Anchor.At(0.5f, 0.29f), Pivot = (0.5f, 0.5f) };
        var limitLabel = new Label("txt_limit", "", TextStyles.SecondaryText with { FontSize = 64, Color = TextColor })
        {
            Anchor = Anchor.At(0.5f, 0.54f), Pivot = (0.5f, 0.5f),
        };
        Add(kindLabel);
        Add(limitLabel);
        Add(new MovesOrTimeUpdater(this, kindLabel, limitLabel));
    }

    private static Color TextColor { get; } = Color.FromHex("#4A1C9C");

    private sealed class MovesOrTimeUpdater(MovesOrTimeCounter counter, Label unitLabel, Label remainingLabel) : Component, IUpdate
    {
        private const int LowMovesThreshold = 5, LowMovesThresholdInRiddle = 1, LowSecondsThreshold = 10;

        /// <summary>The smallest gain of moves or seconds that is animated. Every booster, offer and bonus adds at least this number.</summary>
        private const int MinAddedAmountToAnimate = 5;

        private static readonly Color warningColor = Color.FromHex("#E01440");

        private readonly Sprite movesSprite = World.Current.Assets.GetSprite("moves_medallion"), timeSprite = World.Current.Assets.GetSprite("time_medallion");
        /// <summary>
        /// Only a placeholder until the first level is found. The level field is null then, so that
        /// first pass counts as a new level and returns before anything is added to or subtracted
        /// from this value.
        /// </summary>
        private int shownMovesOrSeconds = int.MinValue;
        private LevelData? level;

        public void Update()
        {
            if (LevelManager.THIS.NullIfDestroyed() is not { levelData: { } currentLevel } manager
                || (currentLevel == level && currentLevel.limit == shownMovesOrSeconds)) return;
            var isNewLevel = currentLevel != level;
            var previousLimit = shownMovesOrSeconds;
            level = currentLevel;
            shownMovesOrSeconds = currentLevel.limit;
            var timed = currentLevel.limitType == LIMIT.TIME;
            if (isNewLevel)
            {
                // The image and the unit are set once per level, so the code relies on limitType
                // staying the same while a level is played.
                counter.Sprite = timed ? timeSprite : movesSprite;
                unitLabel.Text = timed ? "زمان" : "حرکت";
            }
            remainingLabel.ShowMovesOrTime(currentLevel.limit, timed, longTextScale: 0.72f);

            // The time check comes first, so a riddle lowers the threshold only in levels with
            // limited moves. With 4 moves left, a normal level warns (4 <= 5), but a riddle waits
            // until 1.
            var lowThreshold = timed ? LowSecondsThreshold : manager.IsSolvingRiddle ? LowMovesThresholdInRiddle : LowMovesThreshold;
            // Don't use the warning colour if the player has just gained moves or time, or after a win, when the celebration uses up the remaining moves.
            var hasRisen = !isNewLevel && shownMovesOrSeconds > previousLimit;
            var isWon = manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
            remainingLabel.Color = shownMovesOrSeconds <= lowThreshold && !hasRisen && !isWon ? warningColor : null;
            if (isNewLevel) return;
            if (hasRisen || shownMovesOrSeconds <= lowThreshold) counter.Pulse(0.1f, 0.3f);
            // Going from 3 to 8 shows "+5". Going from 3 to 6 only pulses, because 6 is less than
            // 3 + 5.
            if (shownMovesOrSeconds >= previousLimit + MinAddedAmountToAnimate) AnimateAddedMovesOrTime(shownMovesOrSeconds - previousLimit);
            if (manager.GameStatus != GameState.Playing) return;
            // Requiring a higher previous value limits the alert to the way down: 6 to 5 moves
            // plays it, but a booster that lifts 0 to 5 doesn't.
            if (shownMovesOrSeconds == lowThreshold && previousLimit > lowThreshold) Audio.Play("alert");
            else if (timed && shownMovesOrSeconds <= 0) Audio.Play("timeOut");
        }

        /// <summary>Shows the gained moves or seconds as a number that rises into the counter.</summary>
        private void AnimateAddedMovesOrTime(int addedAmount)
        {
            var gift = new Label("gift", $"+{addedAmount}", TextStyles.LargeAmount with { FontSize = 62, OutlineWidth = 6, ShadowDistance = 3 })
            {
                Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f)
            };
            counter.Add(gift);
            gift.Animate(1, progress =>
            {
                gift.Position = new Vector2(0, -64 * (1 - Easings.OutCubic(progress)));
                // The factor 3 ends the growth after a third of the animation; Min then holds the
                // input of the easing at 1 for the rest.
                gift.Scale = new Vector2(Easings.OutBack(MathF.Min(progress * 3, 1)));
                gift.Alpha = MathF.Min(1, 4 * (1 - progress));
            }).OnCompleted(gift.Destroy);
            Audio.Play("getStarIngr");
        }
    }
}
