/*
 * Keeps the medallion in the top right corner in step with the level's limit. The constructor
 * makes the two labels and hands them, with the medallion itself, to the Count component. Its
 * Update compares the level and its limit with what was shown last, and goes on only if one of
 * them differs. It then sets picture, texts and colour, and decides on pulse, gift label and
 * sound.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The moves or seconds that are left.</summary>
internal sealed class Medallion : Image
{
    public Medallion() : base("Medallion", "moves_medallion")
    {
        Anchor = Anchor.TopRight;
        Offset = (-20, 20);
        Size = (172, 176);
        var kind = new Label("txt_kind", "", Type.Second with { Size = 24, Color = Dark }) { Anchor = Anchor.At(0.5f, 0.29f), Pivot = (0.5f, 0.5f) };
        var number = new Label("txt_limit", "", Type.Second with { Size = 64, Color = Dark })
        {
            Anchor = Anchor.At(0.5f, 0.54f), Pivot = (0.5f, 0.5f),
        };
        Add(kind);
        Add(number);
        Add(new Count(this, kind, number));
    }

    private static Color Dark { get; } = Color.Hex("#4A1C9C");

    private sealed class Count(Medallion medallion, Label kind, Label number) : Component, IUpdate
    {
        private const int FewMoves = 5, LastMove = 1, FewSeconds = 10;

        /// <summary>The least that a booster, an offer or a bonus gives.</summary>
        private const int Gift = 5;

        private static readonly Color warning = Color.Hex("#E01440");

        private readonly Sprite moves = World.Current.Assets.Sprite("moves_medallion"), time = World.Current.Assets.Sprite("time_medallion");
        private int shown = int.MinValue;
        private LevelData? level;

        public void Update()
        {
            if (LevelManager.THIS.Live() is not { levelData: { } now } manager || (now == level && now.limit == shown)) return;
            var fresh = now != level;
            // Taken before shown is overwritten, because the rise, the gain and the alert are all
            // measured against the old count.
            var before = shown;
            level = now;
            shown = now.limit;
            var timed = now.limitType == LIMIT.TIME;
            if (fresh)
            {
                medallion.Sprite = timed ? time : moves;
                kind.Text = timed ? "زمان" : "حرکت";
            }
            number.WriteLimit(now.limit, timed, small: 0.72f);

            var few = timed ? FewSeconds : manager.IsInRiddle ? LastMove : FewMoves;
            // What was just bought or won is no reason to worry, and neither is the feast, which uses up what was left.
            var rises = !fresh && shown > before;
            var feasts = manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
            // A gift that lifts the moves from 0 to 5 isn't red, although 5 is within few, because
            // the count rises. The next move, down to 4, turns it red.
            number.Color = shown <= few && !rises && !feasts ? warning : null;
            // On a new level, before is the count of another level or still int.MinValue, so a
            // gain or an alert worked out from it would mean nothing.
            if (fresh) return;
            if (rises || shown <= few) medallion.Pulse(0.1f, 0.3f);
            if (shown >= before + Gift) Welcome(shown - before);
            if (manager.GameStatus != GameState.Playing) return;
            if (shown == few && before > few) Audio.Play("alert");
            else if (timed && shown <= 0) Audio.Play("timeOut");
        }

        /// <summary>What was won rises into the medallion.</summary>
        private void Welcome(int more)
        {
            var gift = new Label("gift", $"+{more}", Type.Amount with { Size = 62, Outline = 6, Drop = 3 }) { Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f) };
            medallion.Add(gift);
            gift.Animate(1, share =>
            {
                gift.Position = new Vector2(0, -64 * (1 - Eases.OutCubic(share)));
                gift.Scale = new Vector2(Eases.OutBack(MathF.Min(share * 3, 1)));
                // Stays opaque for three quarters of the way, then fades: at a share of 0.875 it
                // is 4 * 0.125 = 0.5, and at 1 it is 0, just as the label is destroyed.
                gift.Alpha = MathF.Min(1, 4 * (1 - share));
            }).Then(gift.Destroy);
            Audio.Play("getStarIngr");
        }
    }
}
