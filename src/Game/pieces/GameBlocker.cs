/*
 * Holds up falling by keeping itself in the level manager's _stopFall list from OnEnabled until
 * Release. Update ends the hold once the piece is no longer being destroyed, or when the level
 * manager or board has changed.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Stops all pieces from falling while the special piece with this component explodes.</summary>
public sealed class GameBlocker : Component, IUpdate
{
    private LevelManager? owner;
    private FieldBoard? board;
    private long acquiredFrame;
    /// <summary>
    /// Never reset, so repeated releases do nothing and enabling the component again doesn't block.
    /// </summary>
    private bool released;

    public Item? item { get; private set; }

    protected override void OnEnabled()
    {
        if (released) return;
        owner = LevelManager.THIS;
        item = Get<Item>();
        board = item?.square?.field;
        acquiredFrame = World.Current.Clock.FrameNumber;
        if (!owner._stopFall.Contains(this)) owner._stopFall.Add(this);
    }

    public void Update()
    {
        var stale = !owner.Exists() || owner != LevelManager.THIS || board != null && board != owner.field;
        // The first frame is skipped because destroying may not be set yet. Without a piece, only
        // a stale owner or board ends the hold here.
        if (!stale && (World.Current.Clock.FrameNumber == acquiredFrame || item is null or { destroying: true })) return;
        Remove();
    }

    public void Release()
    {
        if (released) return;
        released = true;
        owner?._stopFall.Remove(this);
    }

    protected override void OnDisabled() => Remove();
    protected override void OnDestroyed() => Release();

    private void Remove()
    {
        Release();
        Destroy();
    }
}
