using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Hits that concern more than one object, and the searches for matches that they ask for.</summary>
public sealed partial class MechanicBoard
{
    /// <summary>The event that last uncovered a cell.</summary>
    private readonly Dictionary<Square, long> revealEvents = [];

    private int matchRequestDepth;
    private bool matchRequested;

    public void MarkRevealed(Square cell, long eventId) => revealEvents[cell] = eventId;

    /// <summary>True when this very event uncovered the cell: it must not hit what lay below as well.</summary>
    public static bool SuppressRevealHit(Square cell, MechanicHit hit) =>
        hit.EventId > 0 && cell.field is { fieldData.mechanics.Count: > 0 } board
        && board.Object.Get<MechanicBoard>() is { } mechanics && mechanics.revealEvents.GetValueOrDefault(cell) == hit.EventId;

    /// <summary>Looks for matches, now or once a whole cluster has been shown.</summary>
    public void RequestMatches()
    {
        if (matchRequestDepth > 0) matchRequested = true;
        else LevelManager.THIS.NullIfDestroyed()?.FindMatches();
    }

    /// <summary>One member of a cluster is complete: all that touch it are complete with it.</summary>
    public void CompleteFocusCluster(MechanicInstance source, MechanicHit hit, int previousProgress)
    {
        var cluster = FindLinkedCluster(source, hit);
        var before = cluster.ConvertAll(member => member == source ? previousProgress : member.State.Progress);
        foreach (var member in cluster)
        {
            if (member != source) member.State.CompleteLinkedCluster(hit);
        }

        matchRequestDepth++;
        try
        {
            for (var i = 0; i < cluster.Count; i++) cluster[i].PresentHit(hit, MechanicHitResult.Completed, 0, before[i], hadCover: false);
        }
        finally
        {
            matchRequestDepth--;
            if (matchRequestDepth == 0 && matchRequested)
            {
                matchRequested = false;
                RequestMatches();
            }
        }
    }

    private List<MechanicInstance> FindLinkedCluster(MechanicInstance source, MechanicHit hit)
    {
        var cluster = new List<MechanicInstance> { source };
        for (var i = 0; i < cluster.Count; i++)
        {
            var position = new GridPos(cluster[i].Placement.column, cluster[i].Placement.row);
            foreach (var neighbourOffset in (ReadOnlySpan<GridPos>)[(-1, 0), (1, 0), (0, -1), (0, 1)])
            {
                var neighbourPosition = position + neighbourOffset;
                if (field.GetSquare(neighbourPosition.X, neighbourPosition.Y)?.Mechanic is not { } neighbour || cluster.Contains(neighbour)) continue;
                if (neighbour.CanJoinFocusCluster(source, hit)) cluster.Add(neighbour);
            }
        }
        return cluster;
    }
}
