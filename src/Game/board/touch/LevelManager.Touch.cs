namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    public void MouseDown(Vector2 place) => throw new NotImplementedException();
    public void MouseUp(Vector2 place) => throw new NotImplementedException();

    /// <summary>Touches wait while the board resolves. A block that is never lifted lifts itself.</summary>
    public bool DragBlocked { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
}
