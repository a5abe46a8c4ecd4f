namespace Tarnvik.Pieces;

/// <summary>The kind of a piece. 1 to 5 are the special pieces that a match can earn.</summary>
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
