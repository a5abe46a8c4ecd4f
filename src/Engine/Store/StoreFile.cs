using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>What is done with the files of a <see cref="DiskStore"/> as a whole.</summary>
internal static class StoreFile
{
    public const int Busy = 5, Locked = 6;
    private const int Corrupt = 11, NotADatabase = 26;

    private static readonly string[] sideFiles = ["-wal", "-shm", "-journal"];

    public static string CopyPath(string file) => file + ".copy";

    /// <summary>Held while a game opens the file, so that one after the other finds it as it is. Null while another game holds it.</summary>
    public static IDisposable? Claim(string file)
    {
        var mark = file + ".opening";
        try { return new FileStream(mark, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose); }
        catch (IOException) when (File.Exists(mark)) { return null; }
    }

    /// <summary>
    /// Null when the file can't be used. The connection keeps it to itself: a second game would overwrite what this one has saved.
    /// </summary>
    /// <param name="mayBeNew">A missing or empty file is a new one, not a lost one.</param>
    /// <param name="fault">What is wrong with it, as the end of a sentence.</param>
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
            // Each column, and its place in the key.
            var columns = Execute(connection, "SELECT group_concat(name || pk) FROM pragma_table_info('pairs')");
            if (columns is DBNull) fault = "is empty";
            if (columns is "key1,value0" && Execute(connection, "PRAGMA quick_check(1)") is "ok") return connection;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NotADatabase)
        {
            // Told by the fault.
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

    /// <summary>Puts a copy of one file in the place of another, whole or not at all.</summary>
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

    /// <summary>Writes the store as it stands into a second file, whole or not at all.</summary>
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
