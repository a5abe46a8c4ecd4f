/*
 * Shows an order in groups of three and moves to the next group when one is done. Refresh stores
 * the opacity and scale of each sweet, and Animate and Fade multiply these stored values, so
 * repeated calls don't add up. Refresh must run before Animate, as the scales start at zero.
 */
namespace Tarnvik.Mechanics;

/// <summary>Three sweets of an order: those that were brought are pale, the one that is wanted now is clear.</summary>
internal sealed class CandySequence : MechanicBodyPart
{
    private const int VisibleCount = 3;

    private readonly SpriteRenderer[] candies;
    private readonly Vector2[] restScales = new Vector2[VisibleCount];
    private readonly float[] alphas = new float[VisibleCount];

    public CandySequence(MechanicBodyView body) : base(body) => candies = AddSprite("Order candy", 1, VisibleCount);

    public override void Refresh()
    {
        // A complete order steps back to its last sweet. With 6 steps, done is 5 and first is 3,
        // so the last group stays instead of an empty one.
        var done = State.IsComplete ? State.TotalSteps - 1 : State.Progress;
        // Whole-number division rounds down to the group's start: 4 gives 3.
        var first = done / VisibleCount * VisibleCount;
        var size = Body.BodySize.Y * Math.Clamp(Skin!.orderCandySize, 0.2f, 0.8f);
        for (var i = 0; i < VisibleCount; i++)
        {
            var sweet = candies[i];
            var step = first + i;
            var color = State.SequenceColorAt(step);
            sweet.Enabled = color >= 0;
            if (color < 0) continue;
            ColorBadge.SetPieceSprite(sweet, Body.Owner.Driver, color);
            alphas[i] = step < State.Progress ? 0.32f : step == State.Progress ? 1 : 0.55f;
            sweet.Color = sweet.Color.WithAlpha(alphas[i]);
            Place(sweet, new Vector2(Body.BodySize.X * (i - 1) * Math.Clamp(Skin.orderSlotSpacing, 0.15f, 0.4f), 0.01f * Body.BodySize.Y), size);
            restScales[i] = sweet.Object.Scale;
        }
    }

    public override void Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < VisibleCount; i++)
        {
            var wanted = idleAllowed && Skin is { animateIdle: true } && i == State.Progress % VisibleCount;
            candies[i].Object.Scale = restScales[i] * (wanted ? 1 + 0.07f * MathF.Sin(3 * now + Body.Phase) : 1);
        }
    }

    public override void Fade(float alpha)
    {
        for (var i = 0; i < VisibleCount; i++) candies[i].Color = candies[i].Color.WithAlpha(alphas[i] * alpha);
    }
}
