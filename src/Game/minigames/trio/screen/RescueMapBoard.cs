/*
 * Draws the run's obstacle map and turns taps into removal requests. A tap on a tile selects it
 * through SelectCell, the button sends the selection to the service, and the outcome comes back
 * through HandleFeedback, which may start a walk that Advance then plays step by step.
 * displayedRun holds the run last passed to Show; both tile taps and the walk read it, so Show has
 * to come first. While a request or a walk is under way, DelaysResult is true and Show leaves the
 * guide where he is.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The map with its obstacles, and the guide who walks what has been cleared.</summary>
internal sealed class RescueMapBoard : PuzzleBoard
{
    private const int NoCell = -1;
    private const float WalkStepSeconds = 0.14f;

    /// <summary>
    /// The array index equals the cell number, which is also the index into map.costs. Show and
    /// Advance rely on this.
    /// </summary>
    private readonly Cell[] cells;
    private readonly Label taskLabel = Label("", 33, TextStyles.Body, 10, 18, 555, 80);
    private readonly Label priceLabel = Label("", 27, TextStyles.Counter, 14, 2, 377, 68);
    private readonly Image rescuerImage = Picture("guide", 0, 0, 137, 137);
    private readonly Button removeButton;
    private RunState? displayedRun;
    private int selectedCell = NoCell;

    /// <summary>A removal was asked for, and its answer is not there yet.</summary>
    private bool isRemovalPending;

    private OperationResult? walkingResult;
    private float walkSeconds;

    public RescueMapBoard(PuzzleTrioView view) : base("Rescue Board", view)
    {
        cells = [.. Enumerable.Range(0, MapDefinition.CellCount).Select(cell => new Cell(cell, () => SelectCell(cell)))];
        this.With(
            Panel("Task", Skin.Card, 260, 318, 575, 126).With(taskLabel),
            new Element("Map").WithBounds(65, 450, 770, 890).With([Panel("Rim", Skin.BoardFrame, -18, -18, 798, 916), .. cells, rescuerImage]),
            Picture("friend", 35, 283, 200, 153),
            Panel("Price", Skin.Pill, 40, 1354, 405, 75).With(priceLabel),
            removeButton = Button("btn_remove", Skin.GreenButton, "باز کردن راه", 470, 1350, 370, 88, RemoveSelected));
    }

    public override bool IsAnimating => walkingResult != null;

    /// <summary>
    /// The pending flag covers the gap between the request and its answer. Without it, a Show in
    /// that gap would put the guide on the new position before his walk had begun.
    /// </summary>
    public override bool DelaysResult => isRemovalPending || IsAnimating;

    public override void Show(RunState run)
    {
        displayedRun = run;
        // This has to be false while selectedCell is NoCell, because isChosen is what guards the
        // costs[selectedCell] lookup below.
        var isChosen = TrioCore.Available(run, selectedCell);
        for (var i = 0; i < cells.Length; i++) cells[i].Show(run, i == selectedCell, keyIsAhead: walkingResult is { gotKey: true });
        taskLabel.Text = run.hasKey ? "کلید را گرفتی؛ به سمت در برو!" : "مسیر را تا کلید باز کن";
        priceLabel.Text = isChosen ? $"هزینه: {run.map.costs[selectedCell]} انرژی" : "یک مانع متصل را انتخاب کن";
        removeButton.Interactable = isChosen && run.phase == RunPhase.Active;
        if (!DelaysResult) MoveRescuerTo(PositionOf(run.position));
    }

    public override void HandleFeedback(OperationResult result)
    {
        // A refusal ends the wait but keeps the selection, so the player can press the button
        // again.
        if (!result.ok) isRemovalPending = false;
        if (result.code is not ("removed" or "key" or "rescued")) return;
        isRemovalPending = false;
        selectedCell = NoCell;
        // A walk needs motion to be allowed and at least two cells to move between. Otherwise
        // walkingResult stays null and the next Show places the guide directly.
        walkingResult = View.MotionAllowed && result.path.Count >= 2 ? result : null;
        walkSeconds = 0;
        // The win sound is played here only when there is no walk. With one, Advance plays it on
        // arrival.
        if (result.code == "removed") View.PlayTapSound();
        else if (result.code == "key") View.Sfx("key");
        else if (walkingResult == null) View.Sfx("win");
        if (result.side.Count > 0) View.Sfx("coin");
    }

    public override void Reset() => selectedCell = NoCell;

    /// <summary>The first step of a walk is on the spot.</summary>
    public override void Advance(float seconds)
    {
        if (walkingResult is not { path: var path }) return;
        // The whole part of steps is the path index being approached and the fraction is the
        // progress towards it. After 0.35 seconds steps is 2.5, so the guide is halfway between
        // path[1] and path[2]. A path of four cells takes 0.56 seconds.
        var steps = (walkSeconds += seconds) / WalkStepSeconds;
        var step = (int)steps;
        if (step < path.Count)
        {
            MoveRescuerTo(Point.Lerp(PositionOf(path[Math.Max(step - 1, 0)]), PositionOf(path[step]), steps - step));
            // Once the guide has reached the key's cell and is leaving it, that cell is redrawn
            // without the key. A key on the last cell of the path is not matched here; it goes
            // with the refresh after the walk.
            if (step > 0 && path[step - 1] == displayedRun!.map.key) cells[displayedRun.map.key].Show(displayedRun, isSelected: false, keyIsAhead: false);
            return;
        }
        var rescued = walkingResult.code == "rescued";
        // This must be cleared before the refresh. Otherwise DelaysResult would still be true, and
        // Show would neither place the guide on run.position nor hide a key he has reached.
        walkingResult = null;
        View.Refresh();
        if (!rescued) return;
        View.Sfx("win");
        View.Burst((450, 740), TrioSparks.MaxSparks);
    }

    /// <summary>
    /// Cells are numbered row by row. The cell in column 2 of row 1 lies at (310, 154). With tiles
    /// of 142 by 136, the steps of 150 and 144 leave a gap of 8 both ways.
    /// </summary>
    private static Point PositionOf(int cell) => (10 + 150 * (cell % MapDefinition.Columns), 10 + 144 * (cell / MapDefinition.Columns));

    private void MoveRescuerTo(Point place) => rescuerImage.WithBounds(place.X + 2, place.Y - 2, 137, 137);

    private void SelectCell(int cell)
    {
        if (!TrioCore.Available(displayedRun!, cell))
        {
            View.Toast(cell == displayedRun!.map.door ? "برای باز شدن در، کلید و مسیر لازم است." : "مانع کنار مسیر روشن را انتخاب کن.");
            return;
        }
        selectedCell = cell;
        View.Refresh();
    }

    private void RemoveSelected()
    {
        // The flag is set before the call because HandleFeedback clears it. If the answer came
        // during the call, setting the flag afterwards would leave the board waiting.
        isRemovalPending = true;
        View.Service.RemoveObstacle(selectedCell);
    }

    private sealed class Cell : Element
    {
        private static readonly Color ClearedColor = Color.Hex("#FFE9B0"), SelectableColor = Color.Hex("#C6F871"), BlockedColor = Color.Hex("#4E9A5A");

        private readonly int index;
        private readonly Button button;
        private readonly Image obstacleImage = Picture("hedge", 5, 2, 132, 117), itemImage = Picture("key", 21, 14, 100, 100);
        private readonly Label costLabel = Label("", 28, TextStyles.Counter, 0, 0, 44, 42);
        private readonly Image costBadge;

        public Cell(int cell, Action click) : base($"cell_{cell}")
        {
            this.index = cell;
            costBadge = Icon("button_round_violet", 92, 86, 44, 46).With(costLabel);
            button = TileButton("Button", 0, 0, 142, 136, click).With(obstacleImage, itemImage, costBadge);
            this.WithBounds(PositionOf(cell).X, PositionOf(cell).Y, 142, 136).With(button);
        }

        /// <param name="keyIsAhead">The run has the key, but the rescuer is still on his way to it.</param>
        public void Show(RunState run, bool isSelected, bool keyIsAhead)
        {
            var map = run.map;
            var cleared = TrioCore.IsCleared(run, index);
            // The first match wins: the selection colour covers the others, and a cleared cell
            // does not get the selectable colour.
            button.Color = isSelected ? Color.Hex("#FFB52A") : cleared ? ClearedColor : TrioCore.Available(run, index) ? SelectableColor : BlockedColor;
            obstacleImage.Active = costBadge.Active = !cleared;
            obstacleImage.Sprite = PuzzleSprite(map.costs[index] switch { 1 => "hedge", 2 => "crate", _ => "rock" });
            costLabel.Text = $"{map.costs[index]}";
            // The door comes before the key and the key before a chest. A cell with nothing left
            // to collect gets no sprite.
            itemImage.Sprite =
                index == map.door ? PuzzleSprite("door")
                : index == map.key && (!run.hasKey || keyIsAhead) ? PuzzleSprite("key")
                : map.sides.Contains(index) && !run.sideClaims.Contains(index) ? PuzzleSprite("chest")
                : null;
        }
    }
}
