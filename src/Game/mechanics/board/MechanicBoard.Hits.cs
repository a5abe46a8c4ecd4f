using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Handles hits that affect several objects, and starts the search for new matches after a hit.</summary>
public sealed partial class MechanicBoard
{
    /// <summary>For each uncovered cell, the ID of the event (such as an explosion) that removed the cover.</summary>
    private readonly Dictionary<Square, long> revealEvents = [];

    private int matchRequestDepth;
    private bool matchRequested;

    public void MarkRevealed(Square cell, long eventId) => revealEvents[cell] = eventId;

    /// <summary>
    /// Returns true if the event that causes this hit, such as an explosion, has also uncovered the cell. The hit must then not damage the uncovered object.
    /// </summary>
    public static bool SuppressRevealHit(Square cell, MechanicHit hit) =>
        hit.EventId > 0 && cell.field is { fieldData.mechanics.Count: > 0 } board
        && board.Object.Get<MechanicBoard>() is { } mechanics && mechanics.revealEvents.GetValueOrDefault(cell) == hit.EventId;

    /// <summary>Starts a search for matches. If a group of linked objects is being cleared, the search is delayed until the whole group is done.</summary>
    public void RequestMatches()
    {
        if (matchRequestDepth > 0) matchRequested = true;
        else LevelManager.THIS.NullIfDestroyed()?.FindMatches();
    }

    /// <summary>Clears the whole cluster of connected honeycombs after a hit has cleared one of them (the source).</summary>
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
