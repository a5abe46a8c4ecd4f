using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const double NewPieceProtectionSeconds = 0.5;

    private double protectedUntil;

    /// <summary>These frame numbers protect a new special piece from effects that began before the piece was created.</summary>
    private long replacementFrame, effectChainStartFrame;

    /// <summary>The hit that is destroying this piece, if any. A match counts even while <see cref="destroying"/> is still false.</summary>
    private MechanicHit CurrentDestructionHit => destroying || MechanicImpact.Kind == MechanicHitKind.Match ? MechanicImpact : default;

    /// <summary>Replaces this piece with a new one of the kind in <see cref="NextType"/>, which must be set first.</summary>
    /// <param name="callback">Gets the new piece, or null if the piece couldn't be replaced.</param>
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
        // Give up if another piece has taken the cell in the meantime, or if no new piece can be created.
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
        // A piece that is being destroyed returns to its pool later, at the end of its own animation.
        if (destroying) return;
        square = null;
        ObjectPooler.Instance.PutBack(Object);
    }

    /// <summary>Frees the cell of a piece that is being removed. If the piece is about to turn into another kind, the new piece takes the cell.</summary>
    public void LeaveOwnCell()
    {
        if (square?.Item != this) return;
        if (NextType != ItemsTypes.NONE) ChangeType(null, dontDestroyForThisCombine: true, destroyBlock: false);
        else square.Item = null;
    }

    /// <summary>Replaces all pieces on the board that are waiting to change into another kind, except those that are being destroyed.</summary>
    public void CheckAndChangeTypes()
    {
        if (LevelManager.THIS.GameStatus != GameState.Playing || (square?.field ?? field) is not { } board) return;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { destroying: false, NextType: not ItemsTypes.NONE } piece) piece.ChangeType(null, true, true);
        }
    }

    /// <summary>Searches the connected pieces that have the same colour as this piece, and adds all matches to <paramref name="matches"/>.</summary>
    public void GetMatchesAround(ReusableMatchList matches)
    {
        if (square == null) return;
        var previousCount = matches.Count;
        CombineManager.CheckCombines(square.FindMatchesAround(), matches);
        LevelManager.THIS.combo += matches.Count - previousCount;
    }

    // ---- periodic checks

    internal void RunPeriodicUpdate()
    {
        CheckTypeChange();
        if (!IsActive) return;
        UpdateNewPieceProtection();
        TriggerSquareBelowCheck();
    }

    /// <summary>Replaces the piece if another kind was requested in <see cref="debugType"/>, for example by a debug key.</summary>
    public void CheckTypeChange()
    {
        if (currentType == debugType || currentType == ItemsTypes.INGREDIENT || NextType != ItemsTypes.NONE) return;
        SetType(debugType);
    }

    /// <summary>
    /// Records when the chain reaction that hits this piece began. A new special piece survives chain reactions that began before the piece was created.
    /// </summary>
    /// <param name="effectSource">The special piece whose effect hits this piece. Null for a match, a swap or a booster.</param>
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
