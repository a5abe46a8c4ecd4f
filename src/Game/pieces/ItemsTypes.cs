namespace Tarnvik.Pieces;

/// <summary>
/// The kind of a piece. NONE is a plain sweet. The next five are special pieces, which players earn with larger matches: colour bomb, bear, wrapped and
/// striped. INGREDIENT is a fruit that must leave the board, and SPIRAL a lump of liquorice that breaks next to a match.
/// </summary>
public enum ItemsTypes
{
    NONE,
    MULTICOLOR,
    MARMALADE,
    PACKAGE,
    VERTICAL_STRIPED,
    HORIZONTAL_STRIPED,
    INGREDIENT,
    SPIRAL,
    TimeBomb,
}
