using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Places the special pieces of a start gift on the board. Players earn this gift by winning levels in a row.</summary>
public static class BrenmarGiftBoard
{
    /// <summary>True if a special piece may replace the piece in this cell.</summary>
    public static bool Eligible(Square? cell) =>
        cell is { IsActive: true, Mechanic: null, field: { } board } && cell.IsFree() && cell.CanGoInto()
        && !cell.subSquares.Exists(static layer => layer.aboveItem || layer.cannotBeDestroy || layer.undestroyable)
        && cell.Item is { IsActive: true, currentType: ItemsTypes.NONE, tutorialItem: false, marmaladeTarget: null } piece
        && piece.square == cell && IsAtRest(piece)
        // Don't replace pieces that the level's designer has placed: the player may need them.
        && board.fieldData.IsCellFilledRandomly(cell.GridPosition);

    public static bool Settled(FieldBoard board) =>
        Array.TrueForAll(board.squaresArray, static cell => cell.Item is not { } piece || IsAtRest(piece));

    public static List<Square> Candidates(FieldBoard board, RandomStream random)
    {
        var cells = board.squaresArray.Where(Eligible).ToList();
        random.Shuffle(cells);
        return cells;
    }

    public static Sprite? BoosterSprite(ItemsTypes type, int color)
    {
        if (PieceCatalog.FindTemplate(PieceCatalog.GetTemplateName(type)) is not { } template) return null;
        var sprites = PieceCatalog.GetSprites(template.Name);
        return sprites.ElementAtOrDefault(color) ?? sprites[0];
    }

    /// <summary>Turns the piece in a cell into a special piece. Returns false if the piece can't be replaced.</summary>
    public static bool Place(Square cell, ItemsTypes type)
    {
        if (!Eligible(cell)) return false;
        Item? createdPiece = null;
        cell.Item!.NextType = type;
        // Don't damage the layers below the piece, such as sugar.
        cell.Item.ChangeType(newPiece => createdPiece = newPiece, dontDestroyForThisCombine: true, destroyBlock: false);
        return createdPiece != null && cell.Item == createdPiece && createdPiece.currentType == type;
    }

    private static bool IsAtRest(Item piece) =>
        piece is { falling: false, needFall: false, destroying: false, dragThis: false, NextType: ItemsTypes.NONE };
}
