namespace Tarnvik.Mechanics;

/// <summary>The sweet that is wanted, at the upper right.</summary>
internal sealed class RequiredColorBadge : MechanicBodyPart
{
    private readonly ColorBadge badge;

    public RequiredColorBadge(MechanicBodyView body) : base(body) => badge = new ColorBadge(body, body.Object, "Required");

    public override void Refresh()
    {
        var cell = Body.CellSize;
        var size = Body.Owner.Size;
        badge.Show(State.IsComplete ? -1 : State.RequiredColor, MechanicReadability.BadgePosition(cell, size),
            MechanicReadability.BadgeSize * MathF.Min(cell.X, cell.Y), MechanicReadability.IconSize * MathF.Min(cell.X, cell.Y));
    }

    public override void Fade(float alpha) => badge.Show(-1, default, 1, 1);
}
