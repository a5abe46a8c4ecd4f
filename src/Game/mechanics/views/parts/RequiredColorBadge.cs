namespace Tarnvik.Mechanics;

/// <summary>A badge near the upper right corner of an object. The badge shows the colour that the next match must have.</summary>
internal sealed class RequiredColorBadge : BoardObjectPartView
{
    private readonly CandyColorBadge badge;

    public RequiredColorBadge(MultiPartObjectView objectView) : base(objectView) => badge = new CandyColorBadge(objectView, objectView.RootObject, "Required");

    public override void Refresh()
    {
        var cell = ObjectView.CellSize;
        var size = ObjectView.Owner.Size;
        badge.Show(State.IsComplete ? -1 : State.RequiredColor, MechanicReadability.GetBadgePosition(cell, size),
            MechanicReadability.BadgeSizeInCells * MathF.Min(cell.X, cell.Y), MechanicReadability.BadgeIconSizeInCells * MathF.Min(cell.X, cell.Y));
    }

    public override void SetOpacity(float alpha) => badge.Show(-1, default, 1, 1);
}
