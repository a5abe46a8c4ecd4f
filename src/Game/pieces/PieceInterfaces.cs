using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The behaviour that differs between the kinds of pieces, such as plain sweets, striped pieces and time bombs.</summary>
public interface IItemInterface
{
    /// <summary>Called when the piece is destroyed. A special piece starts its effect. Other pieces are removed from the board.</summary>
    void Destroy(Item? piece, Item? swapPartner);

    /// <summary>True if hits and explosions can destroy the piece.</summary>
    bool IsExplodable { get; }

    void SetOrder(int order);

    /// <summary>Returns the larger piece that this piece is a part of. No piece has parts yet, so every piece returns itself.</summary>
    Item GetParentItem();
}

/// <summary>A target for the little bears that fly off when a bear piece is destroyed: either a piece or a cell.</summary>
public interface IMarmaladeTargetable
{
    /// <summary>The flying bear that has chosen this target. Other bears then choose other targets. Null if no bear has chosen it.</summary>
    SceneObject? GetMarmaladeTarget { get; set; }

    SceneObject Object { get; }

    /// <summary>If the target is a piece, the piece itself. If the target is a cell, the piece in that cell.</summary>
    Item? GetItem { get; }
}

public interface IColorChangable
{
    void OnColorChanged(int color);
}

public interface IColorGenerator
{
    /// <param name="cell">The cell of the piece that gets the colour. Null if the piece has no cell yet.</param>
    int GenColor(Square? cell);
}
