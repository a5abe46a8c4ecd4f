/*
 * Passes destroyed pieces and cells on to each TargetCounter of the level, which decides for
 * itself whether they count.
 */
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Reports destroyed pieces and layers to all goals of the level.</summary>
public sealed class Target(LevelData level)
{
    public void CheckItems(params ReadOnlySpan<Item?> items)
    {
        foreach (var item in items)
        {
            if (item.Exists()) ChallengeProgress.Record(item, item.GetSprite());
        }
        foreach (var counter in level.TargetCounters) counter.CheckTarget(items);
    }

    public void CheckSquares(IReadOnlyList<Square?> squares)
    {
        // Goals of type Clear ignore calls with afterDestroy set, so marshmallows never count
        // through here.
        foreach (var counter in level.TargetCounters) counter.CheckTarget(squares, afterDestroy: true);
    }

    public void CheckSquare(params IReadOnlyList<Square?> squares) => CheckSquares(squares);
}
