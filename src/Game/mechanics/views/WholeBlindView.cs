/*
 * Draws what is left of a blind as one sprite, scaled in height and pinned to the top.
 */
namespace Tarnvik.Mechanics;

/// <summary>A blind with one picture for each step. It always rolls up towards its top.</summary>
internal sealed class WholeBlindView : RollingView
{
    private readonly SpriteRenderer body;

    public WholeBlindView(MechanicInstance owner) : base(owner) => body = Draw(Object, null);

    public override void Refresh()
    {
        var states = Skin!.blindsStates;
        // With 4 rows, progress 3 and no Trailing, 1 row remains; at 0 the sprite is hidden.
        var rows = Owner.Size.Y - State.Progress + Trailing;
        body.Sprite = states[Math.Clamp(State.Progress, 0, states.Length - 1)];
        body.Color = Tint;
        body.Enabled = rows > 0;
        var height = rows * CellSize.Y * Fill;
        body.Object.Scale = new Vector2(Room.X, height) / Vector2.Max(body.Sprite.WorldSize, new Vector2(0.01f));
        // The centre rises by half the height that has gone.
        Object.WorldPosition = Middle + new Vector2(0, (Room.Y - height) / 2);
    }
}
