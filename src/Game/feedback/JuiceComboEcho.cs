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
    /// <param name="Leads">The first of its echo.</param>
    private record struct Copy(Sprite Sprite, SKRect Area, Matrix3x2 Place, Color Color, Vector2 Center, float Hold, long BornFrame, bool Leads)
        : IShortLived
    {
        public float Age { get; set; }
        public readonly float Life => Hold + Glide;
    }

    private readonly List<Copy> copies = new(MostEchoes * MostParts);
    private readonly List<SpriteRenderer> pictures = new(MostParts);

    public int Active
    {
        get
        {
            var echoes = 0;
            foreach (var copy in copies) echoes += copy.Leads ? 1 : 0;
            return echoes;
        }
    }

    /// <param name="holdTime">Seconds for which the copies rest before they glide.</param>
    public static void Play(Item? first, Item? second, Vector2 position, float holdTime)
    {
        if (!DestructionJuice.SyncImpact || !DestructionJuice.Settings!.stripeAccents) return;
        if (first.Live()?.square.Live()?.field.Live() is not { } board) return;
        Guard.Try("Juice combo handoff skipped: ", (board, first, second, position, holdTime), static pair =>
            pair.board.Object.GetOrAdd<JuiceComboEcho>().Begin(pair.first!, pair.second, pair.position, Math.Clamp(pair.holdTime, 0, LongestHold)));
    }

    private bool Begin(Item first, Item? second, Vector2 center, float hold)
    {
        if (Active == MostEchoes) return false;
        pictures.Clear();
        Capture(first);
        if (second.Exists() && second != first) Capture(second);
        for (var i = 0; i < pictures.Count && i < MostParts; i++)
        {
            var picture = pictures[i];
            var flip = Matrix3x2.CreateScale(picture.FlipX ? -1 : 1, picture.FlipY ? -1 : 1);
            copies.Add(new Copy(
                picture.Sprite!, picture.LocalBounds, flip * picture.Object.ToWorld, picture.Color,
                center, hold, World.Current.Clock.FrameNumber, Leads: i == 0));
        }
        return pictures.Count > 0;
    }

    /// <summary>From back to front.</summary>
    private void Capture(Item item)
    {
        var first = pictures.Count;
        foreach (var picture in item.GetSpriteRenderers())
        {
            if (picture is not { IsActive: true, Sprite: not null, Color.A: > 0 }) continue;
            var at = pictures.Count;
            while (at > first && pictures[at - 1].Order > picture.Order) at--;
            pictures.Insert(at, picture);
        }
    }

    protected override void OnCreated() => Object.Add(WorldOverlay.Of("Juice combo handoff", OverlayOrder.Echo, Draw));

    public void LateUpdate()
    {
        if (!DestructionJuice.Enabled) Clear();
        ShortLived.Advance(copies, World.Current.Clock.DeltaTime);
    }

    protected override void Clear() => copies.Clear();

    private void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var copy in copies)
        {
            var t = Ramp.Between(copy.Hold, copy.Life, copy.Age);
            var moved = Ramp.Smooth(t);
            var size = 1 + 0.12f * MathF.Sin(MathF.PI * t);
            var origin = copy.Place.Translation;
            var motion = Matrix3x2.CreateScale(size, origin) * Matrix3x2.CreateTranslation((copy.Center - origin) * moved);
            var color = Color.Lerp(copy.Color, warm, 0.7f * moved).WithAlpha(copy.Color.A * Ramp.Fade(0.35f, 1, t));
            painter.Transform = copy.Place * motion * view;
            painter.Sprite(copy.Sprite, copy.Area, color);
        }
        painter.Transform = view;
    }
}
