/*
 * Draws the map of the rescue puzzle and plays the walk that follows a removed obstacle. A click
 * on a cell goes to SelectCell, and the remove button sends the selected cell to the service. The
 * result comes back through PlayActionEffects, which may start a walk that Advance then moves
 * forward in time. The pending flag and the result being animated are shared by these steps: while
 * either is set, Show leaves the rescuer where he is and the result window is held back. Show must
 * have run before a cell is clicked, because SelectCell reads the displayed state.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The board of the rescue puzzle: a map with obstacles, and a character (the rescuer) who walks along the cleared way.</summary>
internal sealed class FriendRescueBoard : PuzzleBoard
{
    private const int NoCell = -1;
    private const float SecondsPerWalkedCell = 0.14f;

    private readonly Cell[] cells;
    private readonly Label taskLabel = Label("", 33, TextStyles.BodyText, 10, 18, 555, 80);
    private readonly Label obstaclePriceLabel = Label("", 27, TextStyles.CounterNumber, 14, 2, 377, 68);
    private readonly Image rescuerImage = Picture("guide", 0, 0, 137, 137);
    private readonly Button removeObstacleButton;
    private RunState? displayedPuzzleState;
    /// <summary>
    /// Show hands NoCell to TrioCore.Available like a real cell and reads the costs with it only on
    /// a yes, so that check has to refuse -1.
    /// </summary>
    private int selectedCell = NoCell;

    /// <summary>True from the player's command to remove an obstacle until the service returns the result.</summary>
    private bool isObstacleRemovalPending;

    private OperationResult? obstacleRemovalBeingAnimated;
    private float rescuerWalkSeconds;

    public FriendRescueBoard(PuzzleTrioView view) : base("Rescue Board", view)
    {
        cells = [.. Enumerable.Range(0, MapDefinition.CellCount).Select(cell => new Cell(cell, () => SelectCell(cell)))];
        this.WithChildren(
            Panel("Task", Skin.Card, 260, 318, 575, 126).WithChildren(taskLabel),
            new Element("Map").WithBounds(65, 450, 770, 890).WithChildren([Panel("Rim", Skin.BoardFrame, -18, -18, 798, 916), .. cells, rescuerImage]),
            Picture("friend", 35, 283, 200, 153),
            Panel("Price", Skin.CounterBackground, 40, 1354, 405, 75).WithChildren(obstaclePriceLabel),
            removeObstacleButton = Button("btn_remove", Skin.GreenButton, "باز کردن راه", 470, 1350, 370, 88, RemoveSelectedObstacle));
    }

    public override bool IsAnimating => obstacleRemovalBeingAnimated != null;

    public override bool ShouldDelayResultWindow => isObstacleRemovalPending || IsAnimating;

    public override void Show(RunState run)
    {
        displayedPuzzleState = run;
        var isSelectionRemovable = TrioCore.Available(run, selectedCell);
        for (var i = 0; i < cells.Length; i++) cells[i].Show(run, i == selectedCell, isKeyStillShown: obstacleRemovalBeingAnimated is { gotKey: true });
        taskLabel.Text = run.hasKey ? "کلید را گرفتی؛ به سمت در برو!" : "مسیر را تا کلید باز کن";
        obstaclePriceLabel.Text = isSelectionRemovable ? $"هزینه: {run.map.costs[selectedCell]} انرژی" : "یک مانع متصل را انتخاب کن";
        removeObstacleButton.IsInteractable = isSelectionRemovable && run.phase == PuzzleRunPhase.Active;
        // The run may already hold the position at the end of the path, so placing him here during
        // a removal would make him jump there before the walk.
        if (!ShouldDelayResultWindow) MoveRescuerTo(GetCellPosition(run.position));
    }

    public override void PlayActionEffects(OperationResult result)
    {
        // A refused removal ends the wait too, whatever its code is; without this the result
        // window would stay held back.
        if (!result.ok) isObstacleRemovalPending = false;
        if (result.code is not ("removed" or "key" or "rescued")) return;
        isObstacleRemovalPending = false;
        selectedCell = NoCell;
        // A path of fewer than two cells has nothing to walk, and without a walk the next Show
        // places the rescuer directly.
        obstacleRemovalBeingAnimated = View.MotionAllowed && result.path.Count >= 2 ? result : null;
        rescuerWalkSeconds = 0;
        // The win sound waits for Advance when there is a walk, so that it is heard on arrival.
        if (result.code == "removed") View.PlayTapSound();
        else if (result.code == "key") View.Sfx("key");
        else if (obstacleRemovalBeingAnimated == null) View.Sfx("win");
        if (result.side.Count > 0) View.Sfx("coin");
    }

    public override void Reset() => selectedCell = NoCell;

    /// <summary>Moves the rescuer along his path. The path begins with the cell in which he stands, so he doesn't move during the first step.</summary>
    public override void Advance(float seconds)
    {
        if (obstacleRemovalBeingAnimated is not { path: var path }) return;
        // With a path of 3 cells, 0.35 seconds give a progress of 2.5: step 2, halfway from
        // path[1] to path[2]. The walk ends at 3 * 0.14 = 0.42 seconds.
        var stepProgress = (rescuerWalkSeconds += seconds) / SecondsPerWalkedCell;
        var stepIndex = (int)stepProgress;
        if (stepIndex < path.Count)
        {
            MoveRescuerTo(Point.Lerp(GetCellPosition(path[Math.Max(stepIndex - 1, 0)]), GetCellPosition(path[stepIndex]), stepProgress - stepIndex));
            // Once he has reached the key's cell, that cell alone is redrawn without the key. If
            // the key ends the path, this is left to the refresh after the walk.
            if (stepIndex > 0 && path[stepIndex - 1] == displayedPuzzleState!.map.key)
                cells[displayedPuzzleState.map.key].Show(displayedPuzzleState, isSelected: false, isKeyStillShown: false);
            return;
        }
        var isRescued = obstacleRemovalBeingAnimated.code == "rescued";
        // Cleared before the refresh, so that a Show it leads to no longer counts him as walking.
        obstacleRemovalBeingAnimated = null;
        View.Refresh();
        if (!isRescued) return;
        View.Sfx("win");
        View.Burst((450, 740), PuzzleSparks.MaxSparks);
    }

    /// <summary>
    /// Cells are 150 apart across and 144 down, which leaves a gap of 8 between tiles of 142 by
    /// 136.
    /// </summary>
    private static Point GetCellPosition(int cell) => (10 + 150 * (cell % MapDefinition.Columns), 10 + 144 * (cell / MapDefinition.Columns));

    private void MoveRescuerTo(Point position) => rescuerImage.WithBounds(position.X + 2, position.Y - 2, 137, 137);

    private void SelectCell(int cell)
    {
        if (!TrioCore.Available(displayedPuzzleState!, cell))
        {
            View.Toast(cell == displayedPuzzleState!.map.door ? "برای باز شدن در، کلید و مسیر لازم است." : "مانع کنار مسیر روشن را انتخاب کن.");
            return;
        }
        selectedCell = cell;
        View.Refresh();
    }

    private void RemoveSelectedObstacle()
    {
        // Set before the call, so that a result which arrives during it can clear the flag again.
        isObstacleRemovalPending = true;
        View.Service.RemoveObstacle(selectedCell);
    }

    private sealed class Cell : Element
    {
        private static readonly Color ClearedColor = Color.FromHex("#FFE9B0"), SelectableColor = Color.FromHex("#C6F871"),
            BlockedColor = Color.FromHex("#4E9A5A");

        private readonly int index;
        private readonly Button button;
        private readonly Image obstacleImage = Picture("hedge", 5, 2, 132, 117), itemImage = Picture("key", 21, 14, 100, 100);
        private readonly Label costLabel = Label("", 28, TextStyles.CounterNumber, 0, 0, 44, 42);
        private readonly Image costBadge;

        public Cell(int cell, Action onClick) : base($"cell_{cell}")
        {
            this.index = cell;
            costBadge = Icon("button_round_violet", 92, 86, 44, 46).WithChildren(costLabel);
            button = CreateTileButton("Button", 0, 0, 142, 136, onClick).WithChildren(obstacleImage, itemImage, costBadge);
            this.WithBounds(GetCellPosition(cell).X, GetCellPosition(cell).Y, 142, 136).WithChildren(button);
        }

        /// <param name="isKeyStillShown">True while the rescuer is still walking to the key. The saved state already counts the key as collected.</param>
        public void Show(RunState run, bool isSelected, bool isKeyStillShown)
        {
            var map = run.map;
            var isCleared = TrioCore.IsCleared(run, index);
            // The first match wins, so a selected cell keeps the selection colour even though it
            // is also available.
            button.Color = isSelected ? Color.FromHex("#FFB52A") : isCleared ? ClearedColor : TrioCore.Available(run, index) ? SelectableColor : BlockedColor;
            obstacleImage.Active = costBadge.Active = !isCleared;
            obstacleImage.Sprite = GetPuzzleSprite(map.costs[index] switch { 1 => "hedge", 2 => "crate", _ => "rock" });
            costLabel.Text = $"{map.costs[index]}";
            // The door comes first, then the key until it is collected and reached, then a side
            // chest that isn't claimed yet; other cells get no picture.
            itemImage.Sprite =
                index == map.door ? GetPuzzleSprite("door")
                : index == map.key && (!run.hasKey || isKeyStillShown) ? GetPuzzleSprite("key")
                : map.sides.Contains(index) && !run.sideClaims.Contains(index) ? GetPuzzleSprite("chest")
                : null;
        }
    }
}
