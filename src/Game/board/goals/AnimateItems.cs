namespace Tarnvik.Board;

/// <summary>
/// Something on its way off the board. While it is listed in <see cref="LevelManager.animateItems"/> the turn waits for it,
/// so it leaves the list in every case: on arrival, when the board changes under it, and when it is destroyed.
/// </summary>
public abstract class AnimateItems : Component
{
    private LevelManager? animationOwner75;

    /// <summary>The layer that flies, and the number of the cell that it lay on: it is not counted again meanwhile.</summary>
    public SceneObject? linkObject { get; private set; }

    public int linkObjectHash { get; private set; }

    /// <summary>The flight goes to a goal.</summary>
    public bool target { get; protected init; }

    public void LinkToLayer(SceneObject layer, int cellId) => (linkObject, linkObjectHash) = (layer, cellId);

    /// <summary>Lets the turn wait for this flight.</summary>
    protected void DelayTurnEnd()
    {
        if (!LevelManager.THIS.Exists()) return;
        animationOwner75 = LevelManager.THIS;
        if (!animationOwner75.animateItems.Contains(this)) animationOwner75.animateItems.Add(this);
    }

    protected void ReleaseAnimation75()
    {
        if (animationOwner75 is not { } manager) return;
        animationOwner75 = null;
        if (manager.animateItems.Remove(this) && manager.Exists()) manager.RequestSettledAudit68();
    }

    protected override void OnDisabled() => ReleaseAnimation75();
}
