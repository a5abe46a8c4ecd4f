namespace Tarnvik.Mechanics;

/// <summary>
/// Shows which colour an object will need after the current one. This badge has only a coloured dot. The badge for the current colour shows a sweet instead.
/// </summary>
internal sealed class NextColorBadge(MechanicBodyView body) : MechanicBodyPartView(body)
{
    private readonly CandyColorBadge badge = new(body, body.ViewObject, "Next") { HasDotInsteadOfCandy = true };

    public override void Refresh()
    {
        var cell = MathF.Min(BodyView.CellSize.X, BodyView.CellSize.Y);
        var corner = new Vector2(BodyView.Owner.Size.X, -BodyView.Owner.Size.Y) * BodyView.CellSize * 0.49f + new Vector2(-0.24f, 0.24f) * cell;
        badge.Show(State.NextRequiredColor, corner, 0.46f * cell, 0.31f * cell);
    }

    public override void SetOpacity(float opacity) => badge.Show(-1, default, 1, 1);
}
