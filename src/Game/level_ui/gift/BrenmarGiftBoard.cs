using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Where on a board a gift may land, and how.</summary>
public static class BrenmarGiftBoard
{
    /// <summary>A free, plain piece at rest, which chance has put there and not the level's maker.</summary>
    public static bool Eligible(Square? cell) =>
        cell is { IsActive: true, Mechanic: null, field: { } board } && cell.IsFree() && cell.CanGoInto()
        && !cell.subSquares.Exists(static layer => layer.aboveItem || layer.cannotBeDestroy || layer.undestroyable)
        && cell.Item is { IsActive: true, currentType: ItemsTypes.NONE, tutorialItem: false, marmaladeTarget: null } piece
        && piece.square == cell && IsAtRest(piece)
        && board.fieldData.IsCellFilledRandomly(cell.GridPosition);

    public static bool Settled(FieldBoard board) =>
        Array.TrueForAll(board.squaresArray, static cell => cell.Item is not { } piece || IsAtRest(piece));

    public static List<Square> Candidates(FieldBoard board, RandomStream random)
    {
        var cells = board.squaresArray.Where(Eligible).ToList();
        random.Shuffle(cells);
        return cells;
    }

    /// <summary>Null for a kind that has no picture.</summary>
    public static Sprite? BoosterSprite(ItemsTypes type, int color)
    {
        if (PieceTemplates.FindTemplate(PieceTemplates.GetTemplateName(type)) is not { } template) return null;
        var sprites = PieceTemplates.GetSprites(template.Name);
        return sprites.ElementAtOrDefault(color) ?? sprites[0];
    }

    /// <summary>Turns the cell's piece into a special one. What lies under it stays whole.</summary>
    public static bool Place(Square cell, ItemsTypes type)
    {
        if (!Eligible(cell)) return false;
        Item? createdPiece = null;
        cell.Item!.NextType = type;
        cell.Item.ChangeType(newPiece => createdPiece = newPiece, dontDestroyForThisCombine: true, destroyBlock: false);
        return createdPiece != null && cell.Item == createdPiece && createdPiece.currentType == type;
    }

    private static bool IsAtRest(Item piece) =>
        piece is { falling: false, needFall: false, destroying: false, dragThis: false, NextType: ItemsTypes.NONE };
}
