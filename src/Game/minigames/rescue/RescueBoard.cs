/*
 * Builds the grid of cells and pieces and moves the pieces on request. The constructor wires taps
 * and drags to the two callbacks, which receive the cell number. Paint sets sprites, positions and
 * scales from a board, whereas the Show methods change just positions or scales for a moment of an
 * animation. Their effects last until they are overwritten, so a Paint should follow when the
 * board's contents change.
 */
using Tarnvik.Pieces;
using static Tarnvik.Minigames.RescueModel;

namespace Tarnvik.Minigames;

/// <summary>The cells and pieces as they are seen. It knows poses, not rules or time.</summary>
internal sealed class RescueBoard
{
    public const float Pitch = 137;

    public static readonly Vector2 Position = new(0, -410);

    private static readonly Color LightCellColor = Color.Hex("#3F4D88"), DarkCellColor = Color.Hex("#333E74");
    private static readonly Color SelectedCellColor = new(1, 0.86f, 0.32f), HintedCellColor = Color.Hex("#9CECFF");

    /// <summary>
    /// Indexed by the numbers on the board, so there must be a sprite for each piece colour from 0
    /// to 3.
    /// </summary>
    private readonly IReadOnlyList<Sprite> pieceSprites = PieceTemplates.Sprites("Item");
    private readonly Image[] cells = new Image[Count];
    private readonly Image[] pieces = new Image[Count];

    /// <param name="swipe">Hears the way in pixels, y down.</param>
    public RescueBoard(Action<int> tap, Action<int, Point> swipe)
    {
        // A foreach variable is new in each round, so each callback keeps its own cell number. The
        // variable of a for loop would be shared, and all cells would report its last value.
        foreach (var i in Enumerable.Range(0, Count))
        {
            var centre = CellCentre(i);
            cells[i] = UiKit.Panel($"Cell {i}", centre.X, centre.Y, 130, 130, CellColor(i));
            cells[i].BlocksTouches = true;
            cells[i].Add(new TouchEvents { Clicked = _ => tap(i), DragEnded = touch => swipe(i, touch.TotalDelta) });
            pieces[i] = UiKit.Picture($"Piece {i}", centre.X, centre.Y, 122, 122, pieceSprites[0]);
        }
        // Pieces after all cells, or they would slide behind their neighbours' ground.
        var clipped = UiKit.Rect("Clipped Pieces", 0, 0, 830, 830).With([.. cells, .. pieces]);
        // Hides new pieces until they fall in. The area ends 415 above the centre, and the lowest
        // waiting piece starts with its lower edge at 479.5 - 61 = 418.5.
        clipped.Clips = true;
        Root = UiKit.Rect("Rescue Board", Position.X, Position.Y, 876, 876).With(
            UiKit.Panel("Board Rim", 0, -3, 906, 912, Skin.BoardFrame), clipped);
    }

    public Element Root { get; }

    /// <summary>
    /// Cell 0 is at the lower left. Cell 7 is in column 1 and row 1, so its centre is -1.5 * 137 =
    /// -205.5 on both axes.
    /// </summary>
    public static Vector2 CellCentre(int cell) => new Vector2(cell % Width - 2.5f, cell / Width - 2.5f) * Pitch;

    /// <summary>Every piece at rest.</summary>
    public void Paint(IReadOnlyList<int> board)
    {
        for (var i = 0; i < Count; i++)
        {
            pieces[i].Sprite = pieceSprites[board[i]];
            pieces[i].Position = CellCentre(i);
            pieces[i].Scale = Vector2.One;
        }
    }

    public void ShowSwap(int a, int b, float share)
    {
        pieces[a].Position = Vector2.Lerp(CellCentre(a), CellCentre(b), share);
        pieces[b].Position = Vector2.Lerp(CellCentre(b), CellCentre(a), share);
    }

    public void ShowRemoval(int[] removed, float scale)
    {
        foreach (var cell in removed) pieces[cell].Scale = new(scale);
    }

    /// <summary>New pieces come from above the top row.</summary>
    public void ShowFall(int[] source, float share)
    {
        for (var i = 0; i < Count; i++)
        {
            // A source of -1 starts at 3.5 * 137 = 479.5, one pitch above the top row, and -2
            // starts one pitch higher, so new pieces fall as an evenly spaced stack.
            var start = source[i] >= 0 ? CellCentre(source[i]) : CellCentre(i) with { Y = (2.5f - source[i]) * Pitch };
            pieces[i].Position = Vector2.Lerp(start, CellCentre(i), share);
        }
    }

    public void HighlightCells(int? selected, (int A, int B)? hint, float pulse)
    {
        for (var i = 0; i < Count; i++)
        {
            var hinted = hint is var (a, b) && (i == a || i == b);
            // Selection wins over the hint. Cells that are neither get their base colour back, so
            // passing null for both clears the highlights.
            cells[i].Color = i == selected ? SelectedCellColor : hinted ? Color.Lerp(CellColor(i), HintedCellColor, pulse) : CellColor(i);
        }
    }

    /// <summary>
    /// Adding the row shifts the pattern by one per row. With an even width, the cell number alone
    /// would give vertical stripes.
    /// </summary>
    private static Color CellColor(int cell) => (cell + cell / Width) % 2 == 0 ? LightCellColor : DarkCellColor;
}
