/*
 * Shows the rescue map and moves the rescuer along a path that a removal has opened. Choose marks
 * an available cell, Remove asks the service, and React receives the answer and may keep it as the
 * walk. Advance plays that walk and asks for a refresh at its end. Until then asking and walk make
 * HoldsResult true, which keeps Show from moving the rescuer. Choose needs a state from an earlier
 * Show.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The map with its obstacles, and the guide who walks what has been cleared.</summary>
internal sealed class MapBoard : TrioBoard
{
    private const int None = -1;
    private const float StepSeconds = 0.14f;

    private readonly Cell[] cells;
    private readonly Label task = Label("", 33, Type.Body, 10, 18, 555, 80);
    private readonly Label price = Label("", 27, Type.Counter, 14, 2, 377, 68);
    private readonly Image rescuer = Picture("guide", 0, 0, 137, 137);
    private readonly Button remove;
    private RunState? shown;
    private int selected = None;

    /// <summary>A removal was asked for, and its answer is not there yet.</summary>
    private bool asking;

    private OperationResult? walk;
    private float walkAge;

    public MapBoard(PuzzleTrioView view) : base("Rescue Board", view)
    {
        // Built in the constructor body because the click handlers capture this board, which a
        // field initialiser can't do.
        cells = [.. Enumerable.Range(0, MapDefinition.Cells).Select(cell => new Cell(cell, () => Choose(cell)))];
        this.With(
            Panel("Task", Skin.Card, 260, 318, 575, 126).With(task),
            new Element("Map").At(65, 450, 770, 890).With([Panel("Rim", Skin.BoardFrame, -18, -18, 798, 916), .. cells, rescuer]),
            Picture("friend", 35, 283, 200, 153),
            Panel("Price", Skin.Pill, 40, 1354, 405, 75).With(price),
            remove = Button("btn_remove", Skin.Green, "باز کردن راه", 470, 1350, 370, 88, Remove));
    }

    public override bool IsMoving => walk != null;

    public override bool HoldsResult => asking || IsMoving;

    public override void Show(RunState run)
    {
        shown = run;
        var isChosen = TrioCore.Available(run, selected);
        for (var i = 0; i < cells.Length; i++) cells[i].Show(run, i == selected, keyIsAhead: walk is { gotKey: true });
        task.Text = run.hasKey ? "کلید را گرفتی؛ به سمت در برو!" : "مسیر را تا کلید باز کن";
        // None is -1 and no index into the costs, so they are read only after Available has
        // accepted the cell.
        price.Text = isChosen ? $"هزینه: {run.map.costs[selected]} انرژی" : "یک مانع متصل را انتخاب کن";
        remove.Interactable = isChosen && run.phase == Phase.Active;
        // Left out during a removal, or the rescuer could stand at the new position before his
        // walk.
        if (!HoldsResult) Stand(PlaceOf(run.position));
    }

    public override void React(OperationResult result)
    {
        // Any failed result ends the waiting, before the filter by code below returns.
        if (!result.ok) asking = false;
        if (result.code is not ("removed" or "key" or "rescued")) return;
        asking = false;
        selected = None;
        // The walk is null if motion is off or the path has fewer than two cells; the win sound is
        // then played here instead of at the end.
        walk = View.MotionAllowed && result.path.Count >= 2 ? result : null;
        walkAge = 0;
        if (result.code == "removed") View.Tap();
        else if (result.code == "key") View.Sfx("key");
        else if (walk == null) View.Sfx("win");
        if (result.side.Count > 0) View.Sfx("coin");
    }

    public override void Reset() => selected = None;

    /// <summary>The first step of a walk is on the spot.</summary>
    public override void Advance(float seconds)
    {
        if (walk is not { path: var path }) return;
        var steps = (walkAge += seconds) / StepSeconds;
        var step = (int)steps;
        if (step < path.Count)
        {
            // Max gives step 0 the same cell at both ends. At 0.21 seconds steps is 1.5, so he is
            // halfway from path[0] to path[1].
            Stand(Point.Lerp(PlaceOf(path[Math.Max(step - 1, 0)]), PlaceOf(path[step]), steps - step));
            if (step > 0 && path[step - 1] == shown!.map.key) cells[shown.map.key].Show(shown, isSelected: false, keyIsAhead: false);
            return;
        }
        // The code is read before walk is cleared, and walk is cleared before the refresh so that
        // it no longer holds the result back.
        var rescued = walk.code == "rescued";
        walk = null;
        View.Refresh();
        if (!rescued) return;
        View.Sfx("win");
        View.Burst((450, 740), TrioSparks.Most);
    }

    private static Point PlaceOf(int cell) => (10 + 150 * (cell % MapDefinition.Columns), 10 + 144 * (cell / MapDefinition.Columns));

    private void Stand(Point place) => rescuer.At(place.X + 2, place.Y - 2, 137, 137);

    private void Choose(int cell)
    {
        if (!TrioCore.Available(shown!, cell))
        {
            View.Toast(cell == shown!.map.door ? "برای باز شدن در، کلید و مسیر لازم است." : "مانع کنار مسیر روشن را انتخاب کن.");
            return;
        }
        selected = cell;
        View.Refresh();
    }

    private void Remove()
    {
        // The flag goes up first; set after the call, it could undo the clearing done by an answer
        // that had already come.
        asking = true;
        View.Service.RemoveObstacle(selected);
    }

    private sealed class Cell : Element
    {
        private static readonly Color Sand = Color.Hex("#FFE9B0"), Lit = Color.Hex("#C6F871"), Shade = Color.Hex("#4E9A5A");

        private readonly int cell;
        private readonly Button tile;
        private readonly Image obstacle = Picture("hedge", 5, 2, 132, 117), marker = Picture("key", 21, 14, 100, 100);
        private readonly Label cost = Label("", 28, Type.Counter, 0, 0, 44, 42);
        private readonly Image tag;

        public Cell(int cell, Action click) : base($"cell_{cell}")
        {
            this.cell = cell;
            tag = Icon("button_round_violet", 92, 86, 44, 46).With(cost);
            tile = Tile("Button", 0, 0, 142, 136, click).With(obstacle, marker, tag);
            this.At(PlaceOf(cell).X, PlaceOf(cell).Y, 142, 136).With(tile);
        }

        /// <param name="keyIsAhead">The run has the key, but the rescuer is still on his way to it.</param>
        public void Show(RunState run, bool isSelected, bool keyIsAhead)
        {
            var map = run.map;
            var cleared = TrioCore.IsCleared(run, cell);
            tile.Color = isSelected ? Color.Hex("#FFB52A") : cleared ? Sand : TrioCore.Available(run, cell) ? Lit : Shade;
            // Obstacle and price tag vanish together once the cell is cleared, while the marker
            // can still show a door, key or chest.
            obstacle.Active = tag.Active = !cleared;
            obstacle.Sprite = Art(map.costs[cell] switch { 1 => "hedge", 2 => "crate", _ => "rock" });
            cost.Text = $"{map.costs[cell]}";
            marker.Sprite =
                cell == map.door ? Art("door")
                : cell == map.key && (!run.hasKey || keyIsAhead) ? Art("key")
                : map.sides.Contains(cell) && !run.sideClaims.Contains(cell) ? Art("chest")
                : null;
        }
    }
}
