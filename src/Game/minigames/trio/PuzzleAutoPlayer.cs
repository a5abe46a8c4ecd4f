namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Plays one stage of the open puzzle automatically, for test scripts. Stops early if the player can't pay for the next move.</summary>
internal static class PuzzleAutoPlayer
{
    public static IEnumerator Play(PuzzleTrioView? view)
    {
        while (view.NullIfDestroyed()?.DisplayedPuzzleState is { phase: PuzzleRunPhase.Active } run)
        {
            foreach (var name in GetNextTapTargets(run))
            {
                while (view!.IsAnimationPlaying) yield return null;
                yield return SimulatedPointer.Tap(view.GetSelfAndDescendants().OfType<Element>().First(element => element.Name == name).ScreenCentre);
            }
            while (view!.IsAnimationPlaying || view.DisplayedPuzzleState is { open.Count: 2 }) yield return null;
            if (view.DisplayedPuzzleState?.revision == run.revision) yield break;
        }
    }

    private static IEnumerable<string> GetNextTapTargets(RunState run) => run.kind switch
    {
        PuzzleKind.SecretRecipe => [.. run.answer.SelectMany(static (symbol, slot) => (string[])[$"slot_{slot}", $"symbol_{symbol}"]), "btn_submit"],
        PuzzleKind.Memory => Enumerable.Range(0, TrioCore.MemoryCardCount).Except(run.matched).OrderBy(card => run.cards[card]).Take(2)
            .Select(static card => $"card_{card}"),
        _ => [$"cell_{FindNextObstacle(run)}", "btn_remove"],
    };

    /// <summary>Returns the first obstacle on the cheapest way to the key or, if the player already has the key, to the door.</summary>
    private static int FindNextObstacle(RunState run)
    {
        var queue = new PriorityQueue<int, int>([(run.hasKey ? run.map.door : run.map.key, 0)]);
        HashSet<int> visitedCells = [run.map.door];
        while (queue.TryDequeue(out var cell, out var cost))
        {
            if (TrioCore.Available(run, cell)) return cell;
            foreach (var neighbor in TrioCore.Neighbors(cell).Where(visitedCells.Add))
            {
                queue.Enqueue(neighbor, cost + (TrioCore.IsCleared(run, neighbor) ? 0 : run.map.costs[neighbor]));
            }
        }
        return run.map.door;
    }
}
