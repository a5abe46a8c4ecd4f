/*
 * Exposes the cell's piece and a settable target object through `IMarmaladeTargetable`.
 */
namespace Tarnvik.Board;

public partial class Square : IMarmaladeTargetable
{
    public SceneObject? GetMarmaladeTarget { get => marmaladeTarget; set => marmaladeTarget = value; }
    public Item? GetItem => Item;
}
