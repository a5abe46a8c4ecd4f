using Tarnvik.Pieces;
using static Tarnvik.Minigames.RescueModel;

namespace Tarnvik.Minigames;

/// <summary>The board of the duck rescue minigame. The player matches pieces on this board to collect energy for the lift that saves the duck.</summary>
internal sealed class DuckRescueBoardView
{
    public const float Pitch = 137;

    public static readonly Vector2 Position = new(0, -410);

    private static readonly Color LightCellColor = Color.FromHex("#3F4D88"), DarkCellColor = Color.FromHex("#333E74");
    private static readonly Color SelectedCellColor = new(1, 0.86f, 0.32f), HintedCellColor = Color.FromHex("#9CECFF");

    private readonly IReadOnlyList<Sprite> pieceSprites = PieceCatalog.GetSprites("Item");
    private readonly Image[] cells = new Image[Count];
    private readonly Image[] pieces = new Image[Count];

    /// <param name="onCellSwiped">Called with the cell in which the drag began, and with the finger's movement in pixels (y points downwards).</param>
    public DuckRescueBoardView(Action<int> onCellTapped, Action<int, Point> onCellSwiped)
    {
        foreach (var i in Enumerable.Range(0, Count))
        {
            var center = GetCellCenter(i);
            cells[i] = MinigameUi.Panel($"Cell {i}", center.X, center.Y, 130, 130, GetCellColor(i));
            cells[i].BlocksTouches = true;
            cells[i].Add(new TouchEvents
            {
                MinDragPixels = RescueView.MinSwipePixels, OnClicked = _ => onCellTapped(i), OnDragEnded = touch => onCellSwiped(i, touch.TotalMovement),
            });
            pieces[i] = MinigameUi.Picture($"Piece {i}", center.X, center.Y, 122, 122, pieceSprites[0]);
        }
        // Add the pieces after all cells. Otherwise a moving piece would disappear behind the background of other cells.
        var clippedPieces = MinigameUi.Rect("Clipped Pieces", 0, 0, 830, 830).WithChildren([.. cells, .. pieces]);
        clippedPieces.ClipsContent = true;
        Root = MinigameUi.Rect("Rescue Board", Position.X, Position.Y, 876, 876).WithChildren(
            MinigameUi.Panel("Board Rim", 0, -3, 906, 912, Skin.BoardFrame), clippedPieces);
    }

    public Element Root { get; }

    public static Vector2 GetCellCenter(int cell) => new Vector2(cell % Width - 2.5f, cell / Width - 2.5f) * Pitch;

    public void Paint(IReadOnlyList<int> board)
    {
        for (var i = 0; i < Count; i++)
        {
            pieces[i].Sprite = pieceSprites[board[i]];
            pieces[i].Position = GetCellCenter(i);
            pieces[i].Scale = Vector2.One;
        }
    }

    public void ShowSwap(int firstCell, int secondCell, float progress)
    {
        pieces[firstCell].Position = Vector2.Lerp(GetCellCenter(firstCell), GetCellCenter(secondCell), progress);
        pieces[secondCell].Position = Vector2.Lerp(GetCellCenter(secondCell), GetCellCenter(firstCell), progress);
    }

    public void ShowShrinkingPieces(int[] removedCells, float scale)
    {
        foreach (var cell in removedCells) pieces[cell].Scale = new(scale);
    }

    /// <summary>Draws the pieces as they fall from their source cells. New pieces have negative source cells and start above the board.</summary>
    public void ShowFallingPieces(int[] sourceCells, float progress)
    {
        for (var i = 0; i < Count; i++)
        {
            var start = sourceCells[i] >= 0 ? GetCellCenter(sourceCells[i]) : GetCellCenter(i) with { Y = (2.5f - sourceCells[i]) * Pitch };
            pieces[i].Position = Vector2.Lerp(start, GetCellCenter(i), progress);
        }
    }

    public void HighlightCells(int? selectedCell, (int A, int B)? hintedSwap, float pulse)
    {
        for (var i = 0; i < Count; i++)
        {
            var isHinted = hintedSwap is var (a, b) && (i == a || i == b);
            cells[i].Color = i == selectedCell ? SelectedCellColor : isHinted ? Color.Lerp(GetCellColor(i), HintedCellColor, pulse) : GetCellColor(i);
        }
    }

    private static Color GetCellColor(int cell) => (cell + cell / Width) % 2 == 0 ? LightCellColor : DarkCellColor;
}
