namespace Tarnvik.Board;

/// <summary>Base class for animations of pieces and layers that leave the board. Such an animation can delay the end of the turn.</summary>
public abstract class AnimateItems : Component
{
    private LevelManager? animationOwner75;

    /// <summary>The layer that this animation shows.</summary>
    public SceneObject? linkObject { get; private set; }

    /// <summary>The ID of the cell that contained the animated layer.</summary>
    public int linkObjectHash { get; private set; }

    /// <summary>True if the animation shows a piece or layer that flies to the icon of a goal.</summary>
    public bool target { get; protected init; }

    public void LinkToLayer(SceneObject layer, int cellId) => (linkObject, linkObjectHash) = (layer, cellId);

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

    // Let the turn end even if the animation is destroyed before it has finished.
    protected override void OnDisabled() => ReleaseAnimation75();
}
