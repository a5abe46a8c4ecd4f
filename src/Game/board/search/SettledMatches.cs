using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Matches that lie on a board at rest: new neighbours that no swap has brought together.</summary>
public static class SettledMatches
{
    /// <summary>Destroys the matches of a board at rest; true when anything changed.</summary>
    public static bool TryDestroySettledMatches(this LevelManager manager)
    {
        if (manager is not { field: { } board, levelData: not null }) return false;
        var visited = new HashSet<Item>();
        var destroyed = new HashSet<Item>();
        var progress = false;
        foreach (var piece in board.GetItems())
        {
            if (!IsAtRest(piece, board) || visited.Contains(piece)) continue;
            var groups = piece.GetMatchesAround();
            if (groups.Count == 0) continue;
            MechanicHits.AssignMatches(groups);
            foreach (var group in groups)
            {
                if (group.items.Count == 0) continue;
                visited.UnionWith(group.items);
                CombineManager.SetNextTypeOfFirst(group);
                Goals.Spread(group);
                foreach (var one in group.items)
                {
                    if (one.Exists() && !one.destroying && !one.falling && one.square != null && destroyed.Add(one)) progress |= Burn(one);
                }
            }
        }
        return progress;
    }

    private static bool IsAtRest(Item piece, FieldBoard board) => piece is
    {
        IsActive: true, IsBusy: false, Combinable: true, dragThis: false, ExitSwapPending73: false,
    } && piece.field == board && piece.square?.Item == piece;

    /// <summary>True when the piece, or what covers it, is no longer as it was.</summary>
    private static bool Burn(Item piece)
    {
        var cell = piece.square!;
        var generation = piece.Juice24Generation;
        var top = cell.GetSubSquare();
        piece.DestroyItem(showScore: false, particles: true);
        return !piece.IsActive || piece.Juice24Generation != generation || piece.destroying || piece.square != cell || cell.GetSubSquare() != top;
    }
}
