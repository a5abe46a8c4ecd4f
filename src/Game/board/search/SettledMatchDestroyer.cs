using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Destroys matches that are still on the board after the pieces have come to rest. Most matches are destroyed earlier, when a piece lands.</summary>
public static class SettledMatchDestroyer
{
    /// <summary>The pieces that the current call of <see cref="TryDestroySettledMatches"/> has already handled, so that none is destroyed twice.</summary>
    private static readonly PerWorldValue<HashSet<Item>> alreadyHandledPieces = new(static () => []);

    public static bool TryDestroySettledMatches(this LevelManager manager)
    {
        if (manager is not { field: { } board, levelData: not null }) return false;
        var handledPieces = SettledMatchDestroyer.alreadyHandledPieces.Value;
        handledPieces.Clear();
        using var matches = ReusableMatchList.RentFromPool();
        var hasChanged = false;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || !IsPieceAtRest(piece, board) || handledPieces.Contains(piece)) continue;
            matches.Clear();
            piece.GetMatchesAround(matches);
            matches.RemoveMatchesOfRunningSwaps();
            if (matches.Count == 0) continue;
            MechanicHits.AssignMatches(matches);
            foreach (var match in matches)
            {
                CombineManager.AssignSpecialTypeToFirstPiece(match);
                LevelGoalAndJellyUpdater.SpreadJelly(match);
                foreach (var matchedPiece in match.items)
                {
                    if (handledPieces.Add(matchedPiece) && matchedPiece is { IsActive: true, destroying: false, falling: false, square: not null })
                        hasChanged |= TryDestroyPiece(matchedPiece);
                }
            }
        }
        return hasChanged;
    }

    private static bool IsPieceAtRest(Item piece, FieldBoard board) => piece is
    {
        IsActive: true, IsBusy: false, Combinable: true, dragThis: false, ExitSwapPending73: false,
    } && piece.field == board && piece.square?.Item == piece;

    /// <summary>Destroys a piece. Returns true if the piece or the layers of its cell have changed.</summary>
    private static bool TryDestroyPiece(Item piece)
    {
        var cell = piece.square!;
        var pieceHandle = piece.CurrentHandle;
        var topLayer = cell.GetSubSquare();
        piece.DestroyItem();
        return !pieceHandle.IsStillValid || piece.destroying || piece.square != cell || cell.GetSubSquare() != topLayer;
    }
}
