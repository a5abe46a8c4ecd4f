namespace Tarnvik.Mechanics;

/// <summary>Draws a roller blind with a separate image for each stage of opening. The blind always rolls up towards its upper edge.</summary>
internal sealed class SpriteRollerBlindView : RollerBlindView
{
    private readonly SpriteRenderer blindRenderer;

    public SpriteRollerBlindView(MechanicInstance owner) : base(owner) => blindRenderer = AddSprite(RootObject, null);

    public override void Refresh()
    {
        var stepSprites = Skin!.blindsStates;
        var coveredRows = Owner.Size.Y - State.Progress + RemainingRollUpFraction;
        blindRenderer.Sprite = stepSprites[Math.Clamp(State.Progress, 0, stepSprites.Length - 1)];
        blindRenderer.Color = Tint;
        blindRenderer.Enabled = coveredRows > 0;
        var height = coveredRows * CellSize.Y * CellFillRatio;
        blindRenderer.Object.Scale = new Vector2(SizeOnBoard.X, height) / Vector2.Max(blindRenderer.Sprite.WorldSize, new Vector2(0.01f));
        RootObject.WorldPosition = CenterPosition + new Vector2(0, (SizeOnBoard.Y - height) / 2);
    }
}
