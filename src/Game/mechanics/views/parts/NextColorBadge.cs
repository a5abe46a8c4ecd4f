namespace Tarnvik.Mechanics;

/// <summary>A coloured dot on an object. It shows which colour must be matched after the current one.</summary>
internal sealed class NextColorBadge(MultiPartObjectView objectView) : BoardObjectPartView(objectView)
{
    private readonly CandyColorBadge badge = new(objectView, objectView.RootObject, "Next") { ShowsDotInsteadOfCandy = true };

    public override void Refresh()
    {
        var cell = MathF.Min(ObjectView.CellSize.X, ObjectView.CellSize.Y);
        var corner = new Vector2(ObjectView.Owner.Size.X, -ObjectView.Owner.Size.Y) * ObjectView.CellSize * 0.49f + new Vector2(-0.24f, 0.24f) * cell;
        badge.Show(State.NextRequiredColor, corner, 0.46f * cell, 0.31f * cell);
    }

    public override void SetOpacity(float opacity) => badge.Show(-1, default, 1, 1);
}
