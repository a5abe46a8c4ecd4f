/*
 * Play checks the settings and the board, then has Begin store the sprites, placements and colours
 * of both pieces as one echo on that board's component. LateUpdate passes the shared list of
 * echoes to ShortLived.Advance, and Draw derives each copy's place, size and colour from its
 * echo's age. Nothing here reads the pieces after Begin, so they may change or vanish while the
 * copies glide.
 */
using SkiaSharp;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>
/// The hand-off of a pair of boosters: copies of their pictures glide to one point, swell a little, grow warm and fade.
/// The pieces themselves are never touched.
/// </summary>
public sealed class JuiceComboEcho : BoardFeedback, ILateUpdate
{
    private const int MostEchoes = 4, MostParts = 16;
    private const float LongestHold = 0.1f, Glide = 0.14f;

    private static readonly Color warm = new(1, 0.94f, 0.72f);

    /// <summary>A picture as it was seen when the echo began.</summary>
    private readonly record struct Part(Sprite Sprite, SKRect Area, Matrix3x2 Place, Color Color);

    private record struct Echo(List<Part> Parts, Vector2 Center, float Hold, long BornFrame) : IShortLived
    {
        public float Age { get; set; }
        public readonly float Life => Hold + Glide;
    }

    private readonly List<Echo> echoes = new(MostEchoes);

    public int Active => echoes.Count;

    /// <param name="holdTime">Seconds for which the copies rest before they glide.</param>
    public static void Play(Item? first, Item? second, Vector2 position, float holdTime)
    {
        if (!DestructionJuice.SyncImpact || DestructionJuice.Settings is not { stripeAccents: true, comboEcho: true }) return;
        if (first.Live()?.square.Live()?.field.Live() is not { } board) return;
        Guard.Try("Juice combo handoff skipped: ", () =>
            board.Object.GetOrAdd<JuiceComboEcho>().Begin(first!, second, position, Math.Clamp(holdTime, 0, LongestHold)));
    }

    private bool Begin(Item first, Item? second, Vector2 center, float hold)
    {
        if (echoes.Count == MostEchoes) return false;
        var parts = Capture(first);
        // A piece paired with itself is captured once, or its copies would be drawn twice. The
        // second piece's parts come last, so they lie on top and are the first to fall to the
        // limit.
        if (second.Exists() && second != first) parts = parts.Concat(Capture(second));
        var echo = new Echo([.. parts.Take(MostParts)], center, hold, World.Current.Clock.FrameNumber);
        if (echo.Parts.Count == 0) return false;
        echoes.Add(echo);
        return true;
    }

    /// <summary>
    /// Sorts within one piece only. The flip comes before the world matrix, so that it mirrors the
    /// picture about its own origin and not the world's.
    /// </summary>
    private static IEnumerable<Part> Capture(Item item) =>
        from picture in item.GetSpriteRenderers()
        where picture is { IsActive: true, Sprite: not null, Color.A: > 0 }
        orderby picture.Order
        let flip = Matrix3x2.CreateScale(picture.FlipX ? -1 : 1, picture.FlipY ? -1 : 1)
        select new Part(picture.Sprite!, picture.LocalBounds, flip * picture.Object.ToWorld, picture.Color);

    protected override void OnCreated() => Object.Add(WorldOverlay.Of("Juice combo handoff", OverlayOrder.Echo, Draw));

    public void LateUpdate()
    {
        if (!DestructionJuice.Enabled) Clear();
        ShortLived.Advance(echoes, World.Current.Clock.DeltaTime);
    }

    protected override void Clear() => echoes.Clear();

    private void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var echo in echoes)
        {
            // Stays 0 during the hold and reaches 1 when the glide ends. With a hold of 0.1 the
            // life is 0.24, so an age of 0.17 gives 0.5, where the size peaks at 1.12.
            var t = Ramp.Between(echo.Hold, echo.Life, echo.Age);
            var moved = Ramp.Smooth(t);
            var size = 1 + 0.12f * MathF.Sin(MathF.PI * t);
            foreach (var part in echo.Parts)
            {
                var origin = part.Place.Translation;
                // Each part swells around its own origin and then moves by its own distance, so
                // that all parts of the echo end on the same point.
                var motion = Matrix3x2.CreateScale(size, origin) * Matrix3x2.CreateTranslation((echo.Center - origin) * moved);
                var color = Color.Lerp(part.Color, warm, 0.7f * moved).WithAlpha(part.Color.A * Ramp.Fade(0.35f, 1, t));
                painter.Transform = part.Place * motion * view;
                painter.Sprite(part.Sprite, part.Area, color);
            }
        }
        painter.Transform = view;
    }
}
