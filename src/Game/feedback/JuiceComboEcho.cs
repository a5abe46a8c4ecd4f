using SkiaSharp;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>
/// The hand-off of a pair of boosters: copies of their pictures glide to one point, swell a little, grow warm and fade.
/// The pieces themselves are never touched.
/// </summary>
public sealed class JuiceComboEcho : BoardFeedback, ILateUpdate
{
    private const int MaxEchoes = 4, MaxSpritesPerEcho = 16;
    private const float MaxHoldSeconds = 0.1f, GlideSeconds = 0.14f;

    private static readonly Color warmColor = new(1, 0.94f, 0.72f);

    /// <summary>A picture as it was seen when the echo began.</summary>
    /// <param name="IsFirstOfEcho">The first of its echo.</param>
    private record struct SpriteCopy(Sprite Sprite, SKRect LocalBounds, Matrix3x2 Transform, Color Color, Vector2 Destination, float HoldSeconds, long BornFrame, bool IsFirstOfEcho)
        : ITimedEffect
    {
        public float Age { get; set; }
        public readonly float Life => HoldSeconds + GlideSeconds;
    }

    private readonly List<SpriteCopy> copies = new(MaxEchoes * MaxSpritesPerEcho);
    private readonly List<SpriteRenderer> capturedRenderers = new(MaxSpritesPerEcho);

    public int ActiveCount
    {
        get
        {
            var echoes = 0;
            foreach (var copy in copies) echoes += copy.IsFirstOfEcho ? 1 : 0;
            return echoes;
        }
    }

    /// <param name="holdTime">Seconds for which the copies rest before they glide.</param>
    public static void Play(Item? first, Item? second, Vector2 position, float holdTime)
    {
        if (!DestructionJuice.SyncImpact || !DestructionJuice.Settings!.stripeAccents) return;
        if (first.Live()?.square.Live()?.field.Live() is not { } board) return;
        SafeCall.TryOrWarn("Juice combo handoff skipped: ", (board, first, second, position, holdTime), static pair =>
            pair.board.Object.GetOrAdd<JuiceComboEcho>().Begin(pair.first!, pair.second, pair.position, Math.Clamp(pair.holdTime, 0, MaxHoldSeconds)));
    }

    private bool Begin(Item first, Item? second, Vector2 center, float hold)
    {
        if (ActiveCount == MaxEchoes) return false;
        capturedRenderers.Clear();
        Capture(first);
        if (second.Exists() && second != first) Capture(second);
        for (var i = 0; i < capturedRenderers.Count && i < MaxSpritesPerEcho; i++)
        {
            var picture = capturedRenderers[i];
            var flip = Matrix3x2.CreateScale(picture.FlipX ? -1 : 1, picture.FlipY ? -1 : 1);
            copies.Add(new SpriteCopy(
                picture.Sprite!, picture.LocalBounds, flip * picture.Object.WorldMatrix, picture.Color,
                center, hold, World.Current.Clock.FrameNumber, IsFirstOfEcho: i == 0));
        }
        return capturedRenderers.Count > 0;
    }

    /// <summary>From back to front.</summary>
    private void Capture(Item item)
    {
        var first = capturedRenderers.Count;
        foreach (var picture in item.GetSpriteRenderers())
        {
            if (picture is not { IsActive: true, Sprite: not null, Color.A: > 0 }) continue;
            var at = capturedRenderers.Count;
            while (at > first && capturedRenderers[at - 1].Order > picture.Order) at--;
            capturedRenderers.Insert(at, picture);
        }
    }

    protected override void OnCreated() => Object.Add(WorldSpaceRenderer.Create("Juice combo handoff", OverlayOrder.Echo, Draw));

    public void LateUpdate()
    {
        if (!DestructionJuice.Enabled) Clear();
        TimedEffects.Advance(copies, World.Current.Clock.DeltaTime);
    }

    protected override void Clear() => copies.Clear();

    private void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var copy in copies)
        {
            var t = Interpolation.InverseLerp(copy.HoldSeconds, copy.Life, copy.Age);
            var moved = Interpolation.SmoothStep(t);
            var size = 1 + 0.12f * MathF.Sin(MathF.PI * t);
            var origin = copy.Transform.Translation;
            var motion = Matrix3x2.CreateScale(size, origin) * Matrix3x2.CreateTranslation((copy.Destination - origin) * moved);
            var color = Color.Lerp(copy.Color, warmColor, 0.7f * moved).WithAlpha(copy.Color.A * Interpolation.FadeOut(0.35f, 1, t));
            painter.Transform = copy.Transform * motion * view;
            painter.Sprite(copy.Sprite, copy.LocalBounds, color);
        }
        painter.Transform = view;
    }
}
