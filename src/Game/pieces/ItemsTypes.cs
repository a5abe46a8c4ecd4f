namespace Tarnvik.Pieces;

/// <summary>The kinds of pieces on the board. Players create special pieces by matching more than three pieces.</summary>
public enum ItemsTypes
{
    /// <summary>A plain sweet.</summary>
    NONE,
    /// <summary>The colour bomb, a special piece.</summary>
    MULTICOLOR,
    /// <summary>The gummy bear, a special piece that sends out little bears to destroy other pieces.</summary>
    MARMALADE,
    /// <summary>The wrapped piece, a special piece that explodes.</summary>
    PACKAGE,
    VERTICAL_STRIPED,
    HORIZONTAL_STRIPED,
    /// <summary>A fruit that the player must bring to an exit of the board. Pieces that carry a bird also have this type.</summary>
    INGREDIENT,
    /// <summary>A lump of liquorice, which is destroyed by a match next to it.</summary>
    SPIRAL,
    TimeBomb,
}
