using static Tarnvik.Minigames.BrenmarPuzzleTrio.MapDefinition;
using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The rules of the rescue puzzle, in which the player removes obstacles to reach first a key and then a door.</summary>
public static partial class TrioCore
{
    public const int RescueChestCoins = 10;

    public static List<int> Neighbors(int cell)
    {
        var neighbors = new List<int>(4);
        if (cell % Columns > 0) neighbors.Add(cell - 1);
        if (cell % Columns < Columns - 1) neighbors.Add(cell + 1);
        if (cell >= Columns) neighbors.Add(cell - Columns);
        if (cell < CellCount - Columns) neighbors.Add(cell + Columns);
        return neighbors;
    }

    public static List<int> Reachable(RunState run) => [.. FindReachableCells(run, run.map.start).Keys];

    /// <summary>Returns the shortest path between two cells, including both cells. Empty if there is no path.</summary>
    public static List<int> Path(RunState run, int from, int to)
    {
        var previousCells = FindReachableCells(run, from);
        if (!previousCells.ContainsKey(to)) return [];
        List<int> path = [to];
        while (path[0] != from) path.Insert(0, previousCells[path[0]]);
        return path;
    }

    public static bool IsCleared(RunState run, int cell) => run.map.costs[cell] == 0 || run.removed.Contains(cell);

    /// <summary>
    /// True if this cell contains an obstacle, and the rescuer can reach a neighbouring cell. Doesn't check whether the player has enough energy.
    /// </summary>
    public static bool Available(RunState run, int cell) =>
        IsValidCell(cell) && !IsCleared(run, cell) && Neighbors(cell).Intersect(Reachable(run)).Any();

    public static OperationResult Remove(RunState run, int cell, long time)
    {
        if (!Active(run, PuzzleKind.Rescue, time)) return CreateRefusal("expired");
        if (!Available(run, cell)) return CreateRefusal("notAdjacent");
        var map = run.map;
        if (run.currency < map.costs[cell]) return CreateRefusal("noCurrency");
        run.currency -= map.costs[cell];
        run.removed.Add(cell);
        run.revision++;

        var gotKey = !run.hasKey && Reachable(run).Contains(map.key);
        // Find the way before the key opens the door. Otherwise, it could lead through the locked door.
        var path = Path(run, run.position, gotKey ? map.key : cell);
        run.hasKey |= gotKey;
        var reached = Reachable(run);
        var chests = map.sides.Intersect(reached).Except(run.sideClaims).ToList();
        run.sideClaims.AddRange(chests);
        run.coins += RescueChestCoins * chests.Count;

        run.position = gotKey ? map.key : cell;
        var result = CreateSuccess(gotKey ? "key" : "removed") with { cost = map.costs[cell], gotKey = gotKey, side = chests, path = path };
        if (!run.hasKey || !reached.Contains(map.door)) return result;

        path.AddRange(Path(run, run.position, map.door).Skip(1));
        run.position = map.door;
        Win(run);
        return result with { code = "rescued" };
    }

    private static void SetUpRescuePuzzle(RunState run, uint seed)
    {
        run.map = StageMap(run.config, run.stage, seed);
        run.removed.Clear();
        run.sideClaims.Clear();
        run.hasKey = false;
        run.position = run.map.start;
    }

    /// <summary>Returns the map of a stage. The seed determines which map comes first, and how the maps are mirrored.</summary>
    private static MapDefinition StageMap(TrioConfiguration config, int stage, uint seed)
    {
        var map = config.maps[(stage + seed % config.maps.Length) % config.maps.Length];
        var mirrorMode = (seed - stage) & 3;
        return new MapDefinition
        {
            start = Mirror(map.start),
            key = Mirror(map.key),
            door = Mirror(map.door),
            sides = [.. map.sides.Select(Mirror)],
            costs = [.. Enumerable.Range(0, CellCount).Select(cell => map.costs[Mirror(cell)])],
        };

        int Mirror(int cell)
        {
            var (row, column) = Math.DivRem(cell, Columns);
            return ((mirrorMode & 2) == 0 ? row : Rows - 1 - row) * Columns + ((mirrorMode & 1) == 0 ? column : Columns - 1 - column);
        }
    }

    private static bool Passable(RunState run, int cell) => (run.hasKey || cell != run.map.door) && IsCleared(run, cell);

    /// <summary>Finds all cells that the rescuer can reach, nearest first. Maps each cell to the cell before it on the shortest path.</summary>
    private static OrderedDictionary<int, int> FindReachableCells(RunState run, int from)
    {
        var previousCells = new OrderedDictionary<int, int> { [from] = from };
        for (var i = 0; i < previousCells.Count; i++)
        {
            var cell = previousCells.GetAt(i).Key;
            foreach (var next in Neighbors(cell))
            {
                if (Passable(run, next)) previousCells.TryAdd(next, cell);
            }
        }
        return previousCells;
    }

    private static bool IsRescueStateValid(RunState run) =>
        run is { map: not null, removed: not null, sideClaims: not null }
        && run.map.IsValid() && run.removed.TrueForAll(IsValidCell) && IsValidCell(run.position);
}
