namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>For scripts: wins the stage that is shown, with the pointer and with a look at the solution, as far as its chances reach.</summary>
internal static class TrioAutoPlayer
{
    public static IEnumerator Play(PuzzleTrioView? view)
    {
        while (view.Live()?.DisplayedRun is { phase: RunPhase.Active } run)
        {
            foreach (var name in NextTapTargets(run))
            {
                while (view!.IsEffectPlaying) yield return null;
                yield return SimulatedPointer.Tap(view.SelfAndDescendants().OfType<Element>().First(element => element.Name == name).ScreenCentre);
            }
            while (view!.IsEffectPlaying || view.DisplayedRun is { open.Count: 2 }) yield return null;
            if (view.DisplayedRun?.revision == run.revision) yield break;
        }
    }

    private static IEnumerable<string> NextTapTargets(RunState run) => run.kind switch
    {
        PuzzleKind.Secret => [.. run.answer.SelectMany(static (symbol, slot) => (string[])[$"slot_{slot}", $"symbol_{symbol}"]), "btn_submit"],
        PuzzleKind.Memory => Enumerable.Range(0, TrioCore.CardCount).Except(run.matched).OrderBy(card => run.cards[card]).Take(2)
            .Select(static card => $"card_{card}"),
        _ => [$"cell_{NextObstacle(run)}", "btn_remove"],
    };

    /// <summary>The first on the cheapest way to the key, or to the door.</summary>
    private static int NextObstacle(RunState run)
    {
        var queue = new PriorityQueue<int, int>([(run.hasKey ? run.map.door : run.map.key, 0)]);
        HashSet<int> seen = [run.map.door];
        while (queue.TryDequeue(out var cell, out var cost))
        {
            if (TrioCore.Available(run, cell)) return cell;
            foreach (var next in TrioCore.Neighbors(cell).Where(seen.Add))
            {
                queue.Enqueue(next, cost + (TrioCore.IsCleared(run, next) ? 0 : run.map.costs[next]));
            }
        }
        return run.map.door;
    }
}
