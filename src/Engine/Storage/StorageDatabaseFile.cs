using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>Opens, copies and replaces the database file of a <see cref="DiskStorage"/>.</summary>
internal static class StorageDatabaseFile
{
    public const int BusyErrorCode = 5, LockedErrorCode = 6;
    private const int CorruptErrorCode = 11, NotADatabaseErrorCode = 26;

    private static readonly string[] relatedFileSuffixes = ["-wal", "-shm", "-journal"];

    public static string GetBackupPath(string file) => file + ".copy";

    /// <summary>
    /// Stops other instances of the game from opening the file until the returned lock is disposed. Returns null if another instance is currently opening the
    /// file.
    /// </summary>
    public static IDisposable? TryLockForOpening(string file)
    {
        var lockFile = file + ".opening";
        try { return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose); }
        catch (IOException) when (File.Exists(lockFile)) { return null; }
    }

    /// <summary>Opens the database and locks it until the connection is closed. Returns null if the file is missing, empty or damaged.</summary>
    /// <param name="canBeNew">True to accept a missing or empty file as a new database. False to report it as a problem.</param>
    /// <param name="problem">Why the file can't be used, for example "is missing".</param>
    public static SqliteConnection? Open(string file, bool canBeNew, out string problem)
    {
        var exists = File.Exists(file);
        problem = exists ? "is empty" : "is missing";
        if (!canBeNew && (!exists || new FileInfo(file).Length == 0)) return null;
        if (!exists) CrashSafeFile.CreateOwnerOnlyFile(file).Dispose();

        problem = "is damaged";
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = file,
            Pooling = false,
            DefaultTimeout = 1,
        }.ToString());
        try
        {
            connection.Open();
            // Without the lock, a second instance of the game would overwrite what this one has saved.
            ExecuteSql(connection, "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
            var table = canBeNew ? "CREATE TABLE IF NOT EXISTS pairs (key TEXT PRIMARY KEY, value) WITHOUT ROWID;" : "";
            ExecuteSql(connection, $"BEGIN EXCLUSIVE; {table} COMMIT");
            // List each column's name and its position in the primary key (0 if the column isn't part of the key). The expected table gives "key1,value0".
            var columns = ExecuteSql(connection, "SELECT group_concat(name || pk) FROM pragma_table_info('pairs')");
            if (columns is DBNull) problem = "is empty";
            if (columns is "key1,value0" && ExecuteSql(connection, "PRAGMA quick_check(1)") is "ok") return connection;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is CorruptErrorCode or NotADatabaseErrorCode)
        {
            // Nothing to do here: the variable "problem" already says that the file is damaged.
        }
        catch
        {
            connection.Dispose();
            throw;
        }
        connection.Dispose();
        return null;
    }

    /// <inheritdoc cref="CrashSafeFile.RenameDamagedFile"/>
    public static string? RenameDamagedFile(string file) => CrashSafeFile.RenameDamagedFile(file, relatedFileSuffixes);

    /// <summary>Replaces a file with a copy of another. If that fails, the old file stays.</summary>
    public static void ReplaceWithCopy(string source, string target)
    {
        var temporaryFile = target + ".new";
        File.Delete(temporaryFile);
        using (var from = File.OpenRead(source))
        using (var to = CrashSafeFile.CreateOwnerOnlyFile(temporaryFile))
        {
            from.CopyTo(to);
            to.Flush(flushToDisk: true);
        }
        CrashSafeFile.Move(temporaryFile, target);
    }

    /// <summary>Writes a backup of the open database to another file. If that fails, the old backup stays.</summary>
    public static void SaveBackup(SqliteConnection connection, string target)
    {
        var temporaryFile = target + ".new";
        File.Delete(temporaryFile);
        CrashSafeFile.CreateOwnerOnlyFile(temporaryFile).Dispose();
        using (var command = connection.CreateCommand())
        {
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", temporaryFile);
            command.ExecuteNonQuery();
        }
        using (var written = File.OpenWrite(temporaryFile)) written.Flush(flushToDisk: true);
        CrashSafeFile.Move(temporaryFile, target);
    }

    private static object? ExecuteSql(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }
}
