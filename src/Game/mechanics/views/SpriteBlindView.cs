/*
 * Shrinks a single sprite upwards as the state progresses, with the upper edge held in place.
 */
namespace Tarnvik.Mechanics;

/// <summary>A blind with one picture for each step. It always rolls up towards its top.</summary>
internal sealed class SpriteBlindView : RollingBlindView
{
    private readonly SpriteRenderer body;

    public SpriteBlindView(MechanicInstance owner) : base(owner) => body = AddSprite(Object, null);

    public override void Refresh()
    {
        var states = Skin!.blindsStates;
        // A blind 3 rows high at progress 1 with StepShareLeft at 0.5 covers 2.5 rows.
        var rows = Owner.Size.Y - State.Progress + StepShareLeft;
        body.Sprite = states[Math.Clamp(State.Progress, 0, states.Length - 1)];
        body.Color = Tint;
        body.Enabled = rows > 0;
        var height = rows * CellSize.Y * CellFillShare;
        body.Object.Scale = new Vector2(ObjectSize.X, height) / Vector2.Max(body.Sprite.WorldSize, new Vector2(0.01f));
        // Moving the centre up by half the lost height keeps the top still.
        Object.WorldPosition = Centre + new Vector2(0, (ObjectSize.Y - height) / 2);
    }
}
