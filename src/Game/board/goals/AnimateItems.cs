namespace Tarnvik.Board;

/// <summary>Base class for animations that can delay the end of the turn, such as a fruit that flies to the icon of its goal.</summary>
public abstract class AnimateItems : Component
{
    private LevelManager? animationOwner75;

    /// <summary>The cell layer that this animation shows, such as sugar. Null if the animation shows something else.</summary>
    public SceneObject? linkObject { get; private set; }

    /// <summary>The ID of the cell that contained the animated layer.</summary>
    public int linkObjectHash { get; private set; }

    /// <summary>True if new matches must wait for the end of this animation. An example is a fruit that flies to its target.</summary>
    public bool target { get; protected init; }

    /// <summary>The goal to whose icon the piece or object flies. Null if the animation shows something else.</summary>
    public TargetCounter? Goal { get; protected init; }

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
