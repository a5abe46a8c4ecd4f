namespace Tarnvik.Mechanics;

/// <summary>Shows which sweet an object needs now, on a badge at its upper right.</summary>
internal sealed class RequiredColorBadge : MechanicBodyPartView
{
    private readonly CandyColorBadge badge;

    public RequiredColorBadge(MechanicBodyView body) : base(body) => badge = new CandyColorBadge(body, body.ViewObject, "Required");

    public override void Refresh()
    {
        var cell = BodyView.CellSize;
        var size = BodyView.Owner.Size;
        badge.Show(State.IsComplete ? -1 : State.RequiredColor, MechanicReadability.GetBadgePosition(cell, size),
            MechanicReadability.BadgeSizeInCells * MathF.Min(cell.X, cell.Y), MechanicReadability.BadgeIconSizeInCells * MathF.Min(cell.X, cell.Y));
    }

    public override void SetOpacity(float alpha) => badge.Show(-1, default, 1, 1);
}
