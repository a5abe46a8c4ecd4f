using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const double NewPieceProtectionSeconds = 0.5;

    private double protectedUntil;

    /// <summary>The frame in which it took another piece's place, and that of the match or swap whose chain of effects has hit it.</summary>
    private long replacementFrame, effectChainStartFrame;

    /// <summary>
    /// The hit that destroys it now, or the match that has earned the change.
    /// A blast that it has survived says nothing about what it may become later.
    /// </summary>
    private MechanicHit CurrentDestructionHit => destroying || MechanicImpact.Kind == MechanicHitKind.Match ? MechanicImpact : default;

    /// <summary>Turns into the pending kind. The callback gets the new piece, or null when the cell shields the old one.</summary>
    public void ChangeType(Action<Item?>? callback = null, bool dontDestroyForThisCombine = false, bool destroyBlock = true)
    {
        if (MechanicInteractions.IsShielded(square, CurrentDestructionHit))
        {
            NextType = ItemsTypes.NONE;
            callback?.Invoke(null);
            return;
        }
        if (NextType != ItemsTypes.NONE && IsActive) ReplaceWithNextType(callback, dontDestroyForThisCombine, destroyBlock);
    }

    public void SetType(ItemsTypes newType, bool destroyBlock = true)
    {
        NextType = newType;
        ChangeType(destroyBlock: destroyBlock);
    }

    private void ReplaceWithNextType(Action<Item?>? callback, bool survivesCurrentMatch, bool destroyBlock)
    {
        var cell = square;
        var sounds = SoundBase.Instance;
        var newType = NextType;
        if (LevelManager.THIS.GameStatus != GameState.PrepareGame)
        {
            sounds.PlaySpecialPieceSound(newType == ItemsTypes.PACKAGE ? sounds.appearPackage : sounds.appearStipedColorBomb);
        }
        NextType = ItemsTypes.NONE;
        // The piece has left its cell and others have come: there is no room for another kind.
        if (cell?.Item != null && cell.Item != this || cell?.GenItem(false, newType, color) is not { } newPiece)
        {
            callback?.Invoke(null);
            return;
        }
        if (explodedItem != null) newPiece.combinationID = explodedItem.Id;
        newPiece.dontDestroyForThisCombine = survivesCurrentMatch;
        newPiece.replacementFrame = World.Current.Clock.FrameNumber;
        newPiece.protectedUntil = 0;
        newPiece.debugType = newType;
        newPiece.square = cell;
        newPiece.field = cell.field;
        cell.Item = newPiece;
        newPiece.Object.WorldPosition = cell.Object.WorldPosition;
        if (destroyBlock) cell.DestroyBlock(false, CurrentDestructionHit);
        if (square?.Item == this) square.Item = null;
        callback?.Invoke(newPiece);
        // What burns leaves by itself.
        if (destroying) return;
        square = null;
        ObjectPooler.Instance.PutBack(Object);
    }

    /// <summary>Frees the cell while the rest of the piece still fades. What the piece is about to become stays there.</summary>
    public void LeaveOwnCell()
    {
        if (square?.Item != this) return;
        if (NextType != ItemsTypes.NONE) ChangeType(null, dontDestroyForThisCombine: true, destroyBlock: false);
        else square.Item = null;
    }

    /// <summary>Turns every piece of the board that has a pending kind.</summary>
    public void CheckAndChangeTypes()
    {
        if (LevelManager.THIS.GameStatus != GameState.Playing || (square?.field ?? field) is not { } board) return;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { destroying: false, NextType: not ItemsTypes.NONE } piece) piece.ChangeType(null, true, true);
        }
    }

    /// <summary>Adds the matches through this piece's cell, with the special pieces they earn.</summary>
    public void GetMatchesAround(PooledMatches matches)
    {
        if (square == null) return;
        var previousCount = matches.Count;
        CombineManager.CheckCombines(square.FindMatchesAround(), matches);
        LevelManager.THIS.combo += matches.Count - previousCount;
    }

    // ---- what every piece checks from time to time

    internal void RunPeriodicChecks()
    {
        CheckTypeChange();
        if (!IsActive) return;
        UpdateNewPieceProtection();
        TriggerSquareBelowCheck();
    }

    /// <summary>Somebody asked for another kind.</summary>
    public void CheckTypeChange()
    {
        if (currentType == debugType || currentType == ItemsTypes.INGREDIENT || NextType != ItemsTypes.NONE) return;
        SetType(debugType);
    }

    /// <summary>A new piece is safe only from effects that were under way at its birth, as those of its own match are.</summary>
    /// <param name="effectSource">The special piece whose effect reaches it; null for a match, a swap or a tool.</param>
    internal void RecordEffectChainStart(Item? effectSource)
    {
        effectChainStartFrame = effectSource?.effectChainStartFrame ?? World.Current.Clock.FrameNumber;
        if (effectSource == null || effectChainStartFrame > replacementFrame) dontDestroyForThisCombine = false;
    }

    private void UpdateNewPieceProtection()
    {
        if (!dontDestroyForThisCombine)
        {
            protectedUntil = 0;
            return;
        }
        var now = World.Current.Clock.GameTime;
        if (protectedUntil == 0) protectedUntil = now + NewPieceProtectionSeconds;
        else if (now >= protectedUntil) dontDestroyForThisCombine = false;
    }
}
