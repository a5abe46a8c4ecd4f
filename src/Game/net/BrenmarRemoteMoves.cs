using System.Globalization;

namespace Tarnvik.Net;

/// <summary>Lets the server change the number of moves in certain levels. If any entry is invalid, the whole table is ignored.</summary>
public static class BrenmarRemoteMoves
{
    public const string CacheKey = "Brenmar.RemoteMoves.v1";

    private const string LevelFileRevision = "asset", NoMoveLimitRevision = "not_move_limited";
    private const int MaxTableEntries = 10_000, MaxLevel = 1_000_000, MaxMoves = 500, MaxCacheLength = 200_000, DigestLength = 64;

    public sealed class Entry
    {
        public int level { get; set; }
        public int moves { get; set; }
    }

    /// <summary>A table of move limits for certain levels, as sent by the server. The game saves this table for its next start.</summary>
    public sealed class Snapshot
    {
        /// <summary>A hash of all entries, with which the game checks that the table is complete and unchanged.</summary>
        public string? revision { get; set; }

        public int count { get; set; } = -1;
        public Entry?[]? entries { get; set; }
    }

    private sealed record LevelMovesTable(string Revision, IReadOnlyDictionary<int, int> MovesByLevel);

    /// <summary>The move limits that the server has set for certain levels. Null until <see cref="EnsureLoaded"/> has read the saved limits.</summary>
    private static readonly PerWorldValue<LevelMovesTable?> loadedMovesTable = new();

    private static LevelMovesTable Current
    {
        get
        {
            EnsureLoaded();
            return loadedMovesTable.Value!;
        }
    }

    public static string Revision => Current.Revision;
    public static int Count => Current.MovesByLevel.Count;

    /// <summary>Loads the saved table of moves. If no table was saved, each level begins with the number of moves in its level file.</summary>
    public static void EnsureLoaded()
    {
        if (loadedMovesTable.Value != null) return;
        loadedMovesTable.Value = new LevelMovesTable(LevelFileRevision, new Dictionary<int, int>());
        var savedJson = World.Current.Storage.GetText(CacheKey);
        if (savedJson.Length is 0 or > MaxCacheLength) return;
        if (Json.Read(savedJson, NetJsonContext.Default.Snapshot) is not { } snapshot) Log.Warning("BrenmarMoves: invalid local cache ignored.");
        else if (Validate(snapshot, out var moves)) loadedMovesTable.Value = new LevelMovesTable(snapshot.revision!, moves);
    }

    /// <summary>Replaces all move limits that the server has set earlier. If the new limits are invalid, returns false and changes nothing.</summary>
    public static bool TryReplace(string? newRevision, int count, Entry?[]? entries)
    {
        var current = Current;
        var snapshot = new Snapshot { revision = newRevision, count = count, entries = entries };
        if (!Validate(snapshot, out var moves)) return false;
        if (snapshot.revision == current.Revision) return true;
        loadedMovesTable.Value = new LevelMovesTable(snapshot.revision!, moves);
        try
        {
            World.Current.Storage.Set(CacheKey, Json.Write(snapshot, NetJsonContext.Default.Snapshot));
            World.Current.Storage.Save();
        }
        catch (StorageException)
        {
            Log.Warning("BrenmarMoves: settings loaded but cache could not be saved.");
        }
        return true;
    }

    /// <summary>
    /// Returns the number of moves for a level. The server can override the number from the level file. The revision tells which version of the server's
    /// numbers was used.
    /// </summary>
    public static (int Moves, string Revision) ResolveInitialMoves(int level, int levelFileMoves, bool hasMoveLimit)
    {
        if (!hasMoveLimit) return (levelFileMoves, NoMoveLimitRevision);
        var current = Current;
        return (current.MovesByLevel.GetValueOrDefault(level, levelFileMoves), current.Revision);
    }

    public static bool Validate(Snapshot snapshot, out Dictionary<int, int> moves)
    {
        moves = [];
        if (snapshot is not { entries: { } entries, revision.Length: DigestLength, count: >= 0 and <= MaxTableEntries }) return false;
        if (snapshot.count != entries.Length) return false;
        var lastLevel = 0;
        foreach (var entry in entries)
        {
            if (entry == null || entry.level <= lastLevel || entry.level > MaxLevel || entry.moves is < 1 or > MaxMoves) return false;
            moves[lastLevel = entry.level] = entry.moves;
        }
        return SignatureScheme.Sha256Sum($"[{string.Join(',', moves.Select(FormatEntryAsJson))}]") == snapshot.revision;
    }

    /// <summary>Formats an entry exactly as the server does. With any other format, the hash of the table would be different.</summary>
    private static string FormatEntryAsJson(KeyValuePair<int, int> entry) =>
        string.Create(CultureInfo.InvariantCulture, $$"""{"level":{{entry.Key}},"moves":{{entry.Value}}}""");
}
