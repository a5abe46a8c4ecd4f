/*
 * Shows how many moves or seconds remain, as a picture with a word and a number on it. The outer
 * class sets up these elements, and LimitUpdater keeps them current by comparing the level and
 * limit on each Update with the pair it stored last. The order inside Update matters: the display
 * is refreshed first, then a new level leaves, then come the pulse and the gain, and the sounds
 * are last because they need a game in play.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The moves or seconds that are left.</summary>
internal sealed class MovesOrTimeMedallion : Image
{
    public MovesOrTimeMedallion() : base("Medallion", "moves_medallion")
    {
        Anchor = Anchor.TopRight;
        Offset = (-20, 20);
        Size = (172, 176);
        var kind = new Label("txt_kind", "", TextStyles.Secondary with { Size = 24, Color = TextColor }) { Anchor = Anchor.At(0.5f, 0.29f), Pivot = (0.5f, 0.5f) };
        var number = new Label("txt_limit", "", TextStyles.Secondary with { Size = 64, Color = TextColor })
        {
            Anchor = Anchor.At(0.5f, 0.54f), Pivot = (0.5f, 0.5f),
        };
        Add(kind);
        Add(number);
        Add(new LimitUpdater(this, kind, number));
    }

    private static Color TextColor { get; } = Color.Hex("#4A1C9C");

    private sealed class LimitUpdater(MovesOrTimeMedallion medallion, Label kind, Label number) : Component, IUpdate
    {
        private const int LowMoves = 5, LowMovesInRiddle = 1, LowSeconds = 10;

        /// <summary>The least that a booster, an offer or a bonus gives.</summary>
        private const int MinShownGain = 5;

        private static readonly Color warningColor = Color.Hex("#E01440");

        /// <summary>
        /// Both pictures are fetched when the updater is constructed, so World.Current and its
        /// assets must be ready before a medallion is created.
        /// </summary>
        private readonly Sprite movesSprite = World.Current.Assets.Sprite("moves_medallion"), timeSprite = World.Current.Assets.Sprite("time_medallion");
        private int shownLimit = int.MinValue;
        private LevelData? level;

        public void Update()
        {
            // Also skips the update while there is no live manager or no level data; the last
            // shown number then stays.
            if (LevelManager.THIS.Live() is not { levelData: { } now } manager || (now == level && now.limit == shownLimit)) return;
            var fresh = now != level;
            var before = shownLimit;
            level = now;
            shownLimit = now.limit;
            var timed = now.limitType == LIMIT.TIME;
            if (fresh)
            {
                medallion.Sprite = timed ? timeSprite : movesSprite;
                kind.Text = timed ? "زمان" : "حرکت";
            }
            number.WriteMovesOrTime(now.limit, timed, small: 0.72f);

            var few = timed ? LowSeconds : manager.IsInRiddle ? LowMovesInRiddle : LowMoves;
            // What was just bought or won is no reason to worry, and neither is the feast, which uses up what was left.
            var rises = !fresh && shownLimit > before;
            var feasts = manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
            // Colour is worked out again at each change, so a warning ends by itself: going from 3
            // to 13 moves sets it back to null.
            number.Color = shownLimit <= few && !rises && !feasts ? warningColor : null;
            if (fresh) return;
            // Below the threshold each further change pulses, so a timed level pulses at 10, 9, 8
            // and so on.
            if (rises || shownLimit <= few) medallion.Pulse(0.1f, 0.3f);
            if (shownLimit >= before + MinShownGain) ShowGain(shownLimit - before);
            // Pulses and gains above may also appear outside play, for instance while a win uses
            // up the moves, but the two sounds below must not.
            if (manager.GameStatus != GameState.Playing) return;
            if (shownLimit == few && before > few) Audio.Play("alert");
            else if (timed && shownLimit <= 0) Audio.Play("timeOut");
        }

        /// <summary>What was won rises into the medallion.</summary>
        private void ShowGain(int more)
        {
            var gift = new Label("gift", $"+{more}", TextStyles.Amount with { Size = 62, Outline = 6, ShadowDistance = 3 }) { Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f) };
            medallion.Add(gift);
            gift.Animate(1, share =>
            {
                // The distance shrinks from 64 to 0 as the eased share goes from 0 to 1, so the
                // label ends at its anchor on the medallion's bottom edge.
                gift.Position = new Vector2(0, -64 * (1 - Eases.OutCubic(share)));
                gift.Scale = new Vector2(Eases.OutBack(MathF.Min(share * 3, 1)));
                gift.Alpha = MathF.Min(1, 4 * (1 - share));
            }).Then(gift.Destroy);
            Audio.Play("getStarIngr");
        }
    }
}
