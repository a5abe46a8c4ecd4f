using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What each kind of piece decides for itself.</summary>
public interface IItemInterface
{
    /// <summary>The piece's turn to act: a special piece fires, a plain one goes back to its pool.</summary>
    void Destroy(Item? piece, Item? swapPartner);

    /// <summary>Whether hits and blasts destroy it.</summary>
    bool IsExplodable { get; }

    void SetOrder(int order);

    /// <summary>The piece that stands on the board: another one when this is only a part of it.</summary>
    Item GetParentItem();
}

/// <summary>What a flying bear can aim at: a piece or a cell.</summary>
public interface IMarmaladeTargetable
{
    /// <summary>The flight that has claimed this target.</summary>
    SceneObject? GetMarmaladeTarget { get; set; }

    SceneObject Object { get; }

    /// <summary>The piece itself, or the one that stands on the cell.</summary>
    Item? GetItem { get; }
}

public interface IColorChangable
{
    void OnColorChanged(int color);
}

public interface IColorGenerator
{
    /// <param name="cell">Where the piece will stand; null when it has no place yet.</param>
    int GenColor(Square? cell);
}
