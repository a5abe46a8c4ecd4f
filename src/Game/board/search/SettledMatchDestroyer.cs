using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Matches that lie on a board at rest: new neighbours that no swap has brought together.</summary>
public static class SettledMatchDestroyer
{
    /// <summary>Pieces that belong to a match that was found before.</summary>
    private static readonly WorldLocal<HashSet<Item>> matchedPieces = new(static () => []);

    /// <summary>Destroys the matches of a board at rest; true when anything changed.</summary>
    public static bool TryDestroySettledMatches(this LevelManager manager)
    {
        if (manager is not { field: { } board, levelData: not null }) return false;
        var seen = SettledMatchDestroyer.matchedPieces.Value;
        seen.Clear();
        using var groups = PooledMatches.Rent();
        var progress = false;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || !IsAtRest(piece, board) || seen.Contains(piece)) continue;
            groups.Clear();
            piece.GetMatchesAround(groups);
            groups.RemoveSwapMatches();
            if (groups.Count == 0) continue;
            MechanicHits.AssignMatches(groups);
            foreach (var group in groups)
            {
                CombineManager.SetNextTypeOfFirst(group);
                GoalReporter.SpreadJelly(group);
                foreach (var one in group.items)
                {
                    if (seen.Add(one) && one is { IsActive: true, destroying: false, falling: false, square: not null }) progress |= TryDestroy(one);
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
    private static bool TryDestroy(Item piece)
    {
        var cell = piece.square!;
        var before = piece.Handle;
        var top = cell.GetSubSquare();
        piece.DestroyItem();
        return !before.IsValid || piece.destroying || piece.square != cell || cell.GetSubSquare() != top;
    }
}
