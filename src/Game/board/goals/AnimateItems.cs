using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// A short flight of a picture off the board. While it is listed in <see cref="LevelManager.animateItems"/> the turn waits
/// for it, so it leaves the list in every case: on arrival, when the board changes under it, and when it is destroyed.
/// </summary>
public class AnimateItems : Component
{
    private const float Spin = 1000;
    private const float CurveEnd = 0.5f;

    private LevelManager? animationOwner75;

    /// <summary>The cell or layer that the flight came from.</summary>
    public SceneObject? linkObject { get; set; }

    /// <summary>The number of the cell that the flight belongs to: its layer is not counted again meanwhile.</summary>
    public int linkObjectHash { get; set; }

    /// <summary>The flight goes to a goal.</summary>
    public bool target { get; set; }

    /// <summary>Lets the turn wait for this flight.</summary>
    public void List()
    {
        if (!LevelManager.THIS.Exists()) return;
        animationOwner75 = LevelManager.THIS;
        if (!animationOwner75.animateItems.Contains(this)) animationOwner75.animateItems.Add(this);
    }

    /// <param name="obj">Where the flight begins; without a sprite it also gives the picture.</param>
    /// <param name="callBack">Run on arrival, unless the level has gone on to another board or try.</param>
    public void InitAnimation(SceneObject obj, Vector2 pos, Vector2 scale, Action? callBack, Sprite? sprite = null)
    {
        try
        {
            List();
            if (callBack == null && !target && sprite == null && TryFracture(obj))
            {
                Run(Guarded(FinishDecorativeTicket()));
                return;
            }
            Object.Add(new SpriteRenderer { Sprite = sprite ?? PictureOf(obj), Layer = Layers.Ui, Order = 10 });
            Object.WorldPosition = obj.WorldPosition;
            Object.Scale = scale;
            Run(Guarded(Fly(pos, callBack)));
        }
        catch
        {
            End();
            throw;
        }
    }

    public void ReleaseAnimation75()
    {
        if (animationOwner75 is not { } owner) return;
        animationOwner75 = null;
        if (owner.animateItems.Remove(this) && owner.Exists()) owner.RequestSettledAudit68();
    }

    protected override void OnDisabled() => ReleaseAnimation75();

    private void End()
    {
        ReleaseAnimation75();
        Object.Destroy();
    }

    private static Sprite? PictureOf(SceneObject obj) =>
        obj.Get<Item>()?.GetSprite() ?? obj.GetInChildren<SpriteRenderer>()?.Sprite;

    /// <summary>Breaks a layer into pieces where it stands.</summary>
    private static bool TryFracture(SceneObject obj)
    {
        if (!obj.Exists() || !obj.Get<Square>().Exists()) return false;
        if (!DestructionJuice.Enabled || DestructionJuice.Settings is not { legacyObstacleFracture: true, materialFragments: true }) return false;
        var board = obj.GetInParents<FieldBoard>() ?? LevelManager.THIS.field;
        return Guard.Try("Juice fracture fallback: ", () =>
            DestructionJuiceVisuals.Ensure(board)?.Fracture(obj.GetInChildren<SpriteRenderer>()) ?? false);
    }

    /// <summary>The turn waits a moment for the pieces to be seen.</summary>
    private IEnumerator FinishDecorativeTicket()
    {
        yield return null;
        if (DestructionJuice.Settings is not { overlapDecorativeTails: true }) yield return Wait.Seconds(0.52f);
    }

    /// <summary>A short arc, spinning and shrinking to half the size.</summary>
    private IEnumerator Fly(Vector2 to, Action? arrived)
    {
        var random = World.Current.Decoration;
        var clock = World.Current.Clock;
        var from = Object.Position;
        var x = new Curve((0, from.X), (0.4f, to.X));
        var y = new Curve((0, from.Y), (0.2f, from.Y + random.Range(-2f, 0.5f)), (CurveEnd, to.Y));
        var speed = random.Range(0.4f, 0.6f);
        var start = clock.Time;
        var size = Object.Scale;
        if (linkObject.Live()?.Get<Square>() is { } layer && new Vector2(layer.sizeInSquares.X, layer.sizeInSquares.Y).Length() >= 2) size /= 2;

        for (var covered = 0f; covered < CurveEnd;)
        {
            covered = (float)(clock.Time - start) * speed;
            Object.Position = new Vector2(x.At(covered), y.At(covered));
            Object.Rotation -= Spin * clock.DeltaTime;
            Object.Scale = size * (1 - 0.5f * Math.Clamp(2 * covered, 0, 1));
            yield return null;
        }
        arrived?.Invoke();
    }

    /// <summary>Steps the flight while its board is still the one that is played, and ends it in every case.</summary>
    private IEnumerator Guarded(IEnumerator steps)
    {
        var stamp = animationOwner75?.Stamp;
        try
        {
            while (stamp?.IsCurrent != false && steps.MoveNext()) yield return steps.Current;
        }
        finally
        {
            if (!IsDestroyed) End();
        }
    }
}
