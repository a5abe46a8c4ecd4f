using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Creates a hit with a new ID for each event, such as an explosion. Objects use this ID to ignore repeated hits from the same event.</summary>
public static class MechanicHits
{
    private static readonly PerWorldValue<long> serial = new();

    public static MechanicHit New(MechanicHitKind kind, int color) =>
        new(++serial.Value, LevelManager.THIS.NullIfDestroyed()?.moveID ?? 0, kind, color);

    /// <summary>Treats matches that share a piece as one event, so that they hit an object next to them only once.</summary>
    public static void AssignMatches(ReusableMatchList matches)
    {
        if (LevelManager.THIS.NullIfDestroyed()?.field is { fieldData.mechanics.Count: 0 }) return;
        foreach (var cluster in FindClustersOfTouchingMatches(matches))
        {
            var hit = New(MechanicHitKind.Match, cluster[0].color);
            // Don't damage neighbouring objects twice. If an earlier match of this move is already destroying one of the pieces, reuse the hit of that match.
            var burningPiece = cluster.Find(piece => piece.destroying
                && piece.MechanicImpact is { EventId: > 0, Kind: MechanicHitKind.Match } earlier && earlier.MoveId == hit.MoveId);
            if (burningPiece != null) hit = burningPiece.MechanicImpact;
            foreach (var piece in cluster)
            {
                if (!piece.destroying) piece.MechanicImpact = hit;
            }
        }
    }

    private static List<List<Item>> FindClustersOfTouchingMatches(ReusableMatchList matches)
    {
        var clusters = new List<List<Item>>();
        foreach (var match in matches)
        {
            var cluster = match.items.Where(static piece => piece.Exists()).Distinct().ToList();
            if (cluster.Count == 0) continue;
            for (var i = clusters.Count - 1; i >= 0; i--)
            {
                if (!clusters[i].Exists(cluster.Contains)) continue;
                cluster.AddRange(clusters[i].Where(piece => !cluster.Contains(piece)).ToArray());
                clusters.RemoveAt(i);
            }
            clusters.Add(cluster);
        }
        return clusters;
    }
}
