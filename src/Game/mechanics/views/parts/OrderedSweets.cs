/*
 * Shows a sequence of colours in groups of three and marks the current step. Refresh picks the
 * group and stores a scale and an alpha for each sweet; Animate and Fade work from those stored
 * values. Refresh must therefore run first, as the stored scales and alphas start at zero.
 */
namespace Tarnvik.Mechanics;

/// <summary>Three sweets of an order: those that were brought are pale, the one that is wanted now is clear.</summary>
internal sealed class OrderedSweets : BodyPart
{
    private const int Shown = 3;

    private readonly SpriteRenderer[] sweets;
    private readonly Vector2[] scales = new Vector2[Shown];
    private readonly float[] alphas = new float[Shown];

    public OrderedSweets(BodyView body) : base(body) => sweets = Draw("Order candy", 1, Shown);

    public override void Refresh()
    {
        // Stepping back by one keeps the last group in view: with 6 steps, 5 / 3 * 3 = 3, whereas
        // 6 would begin an empty group.
        var done = State.IsComplete ? State.TotalSteps - 1 : State.Progress;
        var first = done / Shown * Shown;
        var size = Body.Size.Y * Math.Clamp(Skin!.orderCandySize, 0.2f, 0.8f);
        for (var i = 0; i < Shown; i++)
        {
            var sweet = sweets[i];
            var step = first + i;
            var color = State.SequenceColorAt(step);
            sweet.Enabled = color >= 0;
            if (color < 0) continue;
            Badge.Paint(sweet, Body.Owner.Driver, color);
            alphas[i] = step < State.Progress ? 0.32f : step == State.Progress ? 1 : 0.55f;
            sweet.Color = sweet.Color.WithAlpha(alphas[i]);
            Place(sweet, new Vector2(Body.Size.X * (i - 1) * Math.Clamp(Skin.orderSlotSpacing, 0.15f, 0.4f), 0.01f * Body.Size.Y), size);
            scales[i] = sweet.Object.Scale;
        }
    }

    public override void Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < Shown; i++)
        {
            var wanted = idleAllowed && Skin is { animateIdle: true } && i == State.Progress % Shown;
            // The pulse multiplies the stored scale, not the current one, so it stays between 0.93
            // and 1.07 and does not build up over frames.
            sweets[i].Object.Scale = scales[i] * (wanted ? 1 + 0.07f * MathF.Sin(3 * now + Body.Phase) : 1);
        }
    }

    public override void Fade(float alpha)
    {
        for (var i = 0; i < Shown; i++) sweets[i].Color = sweets[i].Color.WithAlpha(alphas[i] * alpha);
    }
}
