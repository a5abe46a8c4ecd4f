/*
 * Displays the part of a colour sequence that holds the current step, three candies at a time.
 * Refresh chooses the group from the progress and fills two arrays with each candy's base scale
 * and opacity. Animate pulses the required candy from its base scale, and SetOpacity fades from
 * the base opacity, so both depend on an earlier Refresh.
 */
namespace Tarnvik.Mechanics;

/// <summary>Shows three sweets in the order in which the player must match their colours. Only the current sweet is fully opaque.</summary>
internal sealed class RequiredCandySequenceView : BoardObjectPartView
{
    private const int VisibleCandyCount = 3;

    private readonly SpriteRenderer[] candyRenderers;
    private readonly Vector2[] candyScales = new Vector2[VisibleCandyCount];
    private readonly float[] candyOpacities = new float[VisibleCandyCount];

    public RequiredCandySequenceView(MultiPartObjectView objectView) : base(objectView) =>
        candyRenderers = AddSpriteToObject("Order candy", 1, VisibleCandyCount);

    public override void Refresh()
    {
        var completedSteps = State.IsComplete ? State.TotalSteps - 1 : State.Progress;
        // Integer division rounds down to the start of a group: steps 3, 4 and 5 all give 3, so
        // the candies change together after every third match.
        var firstStep = completedSteps / VisibleCandyCount * VisibleCandyCount;
        var size = ObjectView.BodySize.Y * Math.Clamp(Skin!.orderCandySize, 0.2f, 0.8f);
        for (var i = 0; i < VisibleCandyCount; i++)
        {
            var candyRenderer = candyRenderers[i];
            var step = firstStep + i;
            var color = State.SequenceColorAt(step);
            candyRenderer.Enabled = color >= 0;
            // A step without a colour, such as one past the end of a sequence, hides its candy and
            // needs no sprite or layout.
            if (color < 0) continue;
            CandyColorBadge.SetCandySprite(candyRenderer, ObjectView.Owner.BoardMechanics, color);
            candyOpacities[i] = step < State.Progress ? 0.32f : step == State.Progress ? 1 : 0.55f;
            candyRenderer.Color = candyRenderer.Color.WithAlpha(candyOpacities[i]);
            // The middle candy sits at the centre and the others one spacing to each side: with a
            // width of 2 and a spacing of 0.3, x is -0.6, 0 and 0.6.
            SetPositionAndSize(candyRenderer,
                new Vector2(ObjectView.BodySize.X * (i - 1) * Math.Clamp(Skin.orderSlotSpacing, 0.15f, 0.4f), 0.01f * ObjectView.BodySize.Y), size);
            candyScales[i] = candyRenderer.Object.Scale;
        }
    }

    public override void Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < VisibleCandyCount; i++)
        {
            var isRequiredNow = idleAllowed && Skin is { animateIdle: true } && i == State.Progress % VisibleCandyCount;
            candyRenderers[i].Object.Scale = candyScales[i] * (isRequiredNow ? 1 + 0.07f * MathF.Sin(3 * now + ObjectView.IdleAnimationPhase) : 1);
        }
    }

    public override void SetOpacity(float alpha)
    {
        // Multiplying by the stored opacity keeps the candies' relative strength: at alpha 0.5 a
        // finished one has 0.16 and the current one 0.5.
        for (var i = 0; i < VisibleCandyCount; i++) candyRenderers[i].Color = candyRenderers[i].Color.WithAlpha(candyOpacities[i] * alpha);
    }
}
