using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>Opens, copies and replaces the database file of a <see cref="DiskStore"/>.</summary>
internal static class StoreFile
{
    public const int Busy = 5, Locked = 6;
    private const int Corrupt = 11, NotADatabase = 26;

    private static readonly string[] sideFiles = ["-wal", "-shm", "-journal"];

    public static string CopyPath(string file) => file + ".copy";

    /// <summary>A lock that keeps other instances of the game from opening the file at the same time. Null if one of them holds it.</summary>
    public static IDisposable? Claim(string file)
    {
        var mark = file + ".opening";
        try { return new FileStream(mark, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose); }
        catch (IOException) when (File.Exists(mark)) { return null; }
    }

    /// <summary>
    /// Returns null if the file can't be used. The connection locks the file for as long as it is open, because a second instance of the game
    /// would overwrite what this one has saved.
    /// </summary>
    /// <param name="mayBeNew">True to accept a missing or empty file as a new store. False to report it as a fault.</param>
    /// <param name="fault">What is wrong with the file, as the end of a sentence such as "The file is damaged".</param>
    public static SqliteConnection? Open(string file, bool mayBeNew, out string fault)
    {
        var exists = File.Exists(file);
        fault = exists ? "is empty" : "is missing";
        if (!mayBeNew && (!exists || new FileInfo(file).Length == 0)) return null;
        if (!exists) SafeFile.CreatePrivate(file).Dispose();

        fault = "is damaged";
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = file,
            Pooling = false,
            DefaultTimeout = 1,
        }.ToString());
        try
        {
            connection.Open();
            Execute(connection, "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
            var table = mayBeNew ? "CREATE TABLE IF NOT EXISTS pairs (key TEXT PRIMARY KEY, value) WITHOUT ROWID;" : "";
            Execute(connection, $"BEGIN EXCLUSIVE; {table} COMMIT");
            // The names of all columns, each with its position in the primary key. 0 means that it isn't part of the key.
            var columns = Execute(connection, "SELECT group_concat(name || pk) FROM pragma_table_info('pairs')");
            if (columns is DBNull) fault = "is empty";
            if (columns is "key1,value0" && Execute(connection, "PRAGMA quick_check(1)") is "ok") return connection;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NotADatabase)
        {
            // "fault" already says that the file is damaged.
        }
        catch
        {
            connection.Dispose();
            throw;
        }
        connection.Dispose();
        return null;
    }

    /// <inheritdoc cref="SafeFile.SetAside"/>
    public static string? SetAside(string file) => SafeFile.SetAside(file, sideFiles);

    /// <summary>Replaces a file with a copy of another. If that fails, the old file stays.</summary>
    public static void Replace(string source, string target)
    {
        var half = target + ".new";
        File.Delete(half);
        using (var from = File.OpenRead(source))
        using (var to = SafeFile.CreatePrivate(half))
        {
            from.CopyTo(to);
            to.Flush(flushToDisk: true);
        }
        SafeFile.Move(half, target);
    }

    /// <summary>Writes a backup of the open store to another file. If that fails, the old backup stays.</summary>
    public static void Copy(SqliteConnection connection, string target)
    {
        var half = target + ".new";
        File.Delete(half);
        SafeFile.CreatePrivate(half).Dispose();
        using (var command = connection.CreateCommand())
        {
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", half);
            command.ExecuteNonQuery();
        }
        using (var written = File.OpenWrite(half)) written.Flush(flushToDisk: true);
        SafeFile.Move(half, target);
    }

    private static object? Execute(SqliteConnection connection, string text)
    {
        using var command = connection.CreateCommand();
        command.CommandText = text;
        return command.ExecuteScalar();
    }
}
