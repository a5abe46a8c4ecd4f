namespace Tarnvik.Mechanics;

/// <summary>The colour that will be wanted next, at the lower right. It is only a dot: a sweet on a plate says what is wanted now.</summary>
internal sealed class NextColorBadge(MechanicBodyView body) : MechanicBodyPart(body)
{
    private readonly ColorBadge badge = new(body, body.Object, "Next") { ShowsDotOnly = true };

    public override void Refresh()
    {
        var cell = MathF.Min(Body.CellSize.X, Body.CellSize.Y);
        var corner = new Vector2(Body.Owner.Size.X, -Body.Owner.Size.Y) * Body.CellSize * 0.49f + new Vector2(-0.24f, 0.24f) * cell;
        badge.Show(State.NextRequiredColor, corner, 0.46f * cell, 0.31f * cell);
    }

    public override void Fade(float alpha) => badge.Show(-1, default, 1, 1);
}
