using SkiaSharp;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>When two special pieces are combined, shows copies of both that glide to one point and fade out.</summary>
public sealed class JuiceComboEcho : BoardEffectComponent, ILateUpdate
{
    private const int MaxEchoes = 4, MaxSpritesPerEcho = 16;
    private const float MaxHoldSeconds = 0.1f, GlideSeconds = 0.14f;

    private static readonly Color warmColor = new(1, 0.94f, 0.72f);

    /// <summary>A copy of a piece's sprite, as it looked when the effect began.</summary>
    /// <param name="IsFirstOfEcho">True for the first sprite of each effect, so that the running effects can be counted.</param>
    private record struct SpriteCopy(
        Sprite Sprite, SKRect LocalBounds, Matrix3x2 Transform, Color Color, Vector2 Destination, float HoldSeconds, long BornFrame, bool IsFirstOfEcho)
        : ITimedEffect
    {
        public float Age { get; set; }
        public readonly float Life => HoldSeconds + GlideSeconds;
    }

    private readonly List<SpriteCopy> spriteCopies = new(MaxEchoes * MaxSpritesPerEcho);
    private readonly List<SpriteRenderer> capturedRenderers = new(MaxSpritesPerEcho);

    public int ActiveCount
    {
        get
        {
            var echoes = 0;
            foreach (var copy in spriteCopies) echoes += copy.IsFirstOfEcho ? 1 : 0;
            return echoes;
        }
    }

    /// <summary>Shows images of two combined pieces that move to the given position and fade out on the way.</summary>
    /// <param name="holdTime">How many seconds the images stay in place before they start to move.</param>
    public static void Play(Item? first, Item? second, Vector2 position, float holdTime)
    {
        if (!DestructionJuice.SyncImpact || !DestructionJuice.Settings!.stripeAccents) return;
        if (first.NullIfDestroyed()?.square.NullIfDestroyed()?.field.NullIfDestroyed() is not { } board) return;
        SafeCall.TryOrWarn("Juice combo handoff skipped: ", (board, first, second, position, holdTime), static pair =>
            pair.board.Object.GetOrAddComponent<JuiceComboEcho>().Begin(pair.first!, pair.second, pair.position, Math.Clamp(pair.holdTime, 0, MaxHoldSeconds)));
    }

    private bool Begin(Item first, Item? second, Vector2 center, float holdSeconds)
    {
        if (ActiveCount == MaxEchoes) return false;
        capturedRenderers.Clear();
        Capture(first);
        if (second.Exists() && second != first) Capture(second);
        for (var i = 0; i < capturedRenderers.Count && i < MaxSpritesPerEcho; i++)
        {
            var renderer = capturedRenderers[i];
            var flip = Matrix3x2.CreateScale(renderer.IsFlippedHorizontally ? -1 : 1, renderer.IsFlippedVertically ? -1 : 1);
            spriteCopies.Add(new SpriteCopy(
                renderer.Sprite!, renderer.LocalBounds, flip * renderer.Object.WorldMatrix, renderer.Color,
                center, holdSeconds, World.Current.Clock.FrameNumber, IsFirstOfEcho: i == 0));
        }
        return capturedRenderers.Count > 0;
    }

    /// <summary>Adds the visible sprites of a piece to the list, sorted from back to front.</summary>
    private void Capture(Item item)
    {
        var first = capturedRenderers.Count;
        foreach (var renderer in item.GetSpriteRenderers())
        {
            if (renderer is not { IsActive: true, Sprite: not null, Color.A: > 0 }) continue;
            var insertIndex = capturedRenderers.Count;
            while (insertIndex > first && capturedRenderers[insertIndex - 1].OrderInLayer > renderer.OrderInLayer) insertIndex--;
            capturedRenderers.Insert(insertIndex, renderer);
        }
    }

    protected override void OnCreated() => Object.Add(WorldSpaceRenderer.Create("Juice combo handoff", BoardEffectDrawOrder.Echo, Draw));

    public void LateUpdate()
    {
        if (!DestructionJuice.Enabled) Clear();
        TimedEffects.Advance(spriteCopies, World.Current.Clock.DeltaTime);
    }

    protected override void Clear() => spriteCopies.Clear();

    private void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var copy in spriteCopies)
        {
            var t = Interpolation.InverseLerp(copy.HoldSeconds, copy.Life, copy.Age);
            var glideProgress = Interpolation.SmoothStep(t);
            var size = 1 + 0.12f * MathF.Sin(MathF.PI * t);
            var origin = copy.Transform.Translation;
            var motion = Matrix3x2.CreateScale(size, origin) * Matrix3x2.CreateTranslation((copy.Destination - origin) * glideProgress);
            var color = Color.Lerp(copy.Color, warmColor, 0.7f * glideProgress).WithAlpha(copy.Color.A * Interpolation.SmoothStepDown(0.35f, 1, t));
            painter.Transform = copy.Transform * motion * view;
            painter.DrawSprite(copy.Sprite, copy.LocalBounds, color);
        }
        painter.Transform = view;
    }
}
