namespace Tarnvik.Board;

/// <summary>
/// A short flight of a picture off the board. While it is listed in <see cref="LevelManager.animateItems"/> the turn waits for it.
/// </summary>
public class AnimateItems : Component
{
    /// <summary>The cell or layer that the flight came from.</summary>
    public SceneObject? linkObject { get; set; }

    /// <summary>The number of the cell that the flight belongs to: its layer is not counted again meanwhile.</summary>
    public int linkObjectHash { get; set; }

    /// <summary>The flight goes to a goal.</summary>
    public bool target { get; set; }

    public void InitAnimation(SceneObject obj, Vector2 pos, Vector2 scale, Action? callBack, Sprite? sprite = null) => throw new NotImplementedException();
    public void ReleaseAnimation75() => throw new NotImplementedException();
}
