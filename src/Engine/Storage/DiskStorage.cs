using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>Thrown if the saved game can't be opened or written. The message says why.</summary>
public sealed class StorageException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>How a damaged or lost saved game was replaced when it was opened. <c>None</c> if nothing had to be replaced.</summary>
public enum SavedGameRepair { None, RestoredBackup, StartedOver }

/// <summary>Stores the saved game in an SQLite file, which survives crashes. A damaged file is replaced with its backup copy when it is opened.</summary>
public sealed class DiskStorage : KeyValueStorage
{
    private const int SecondsBetweenBackups = 300;

    private readonly string file;
    private readonly SqliteConnection connection;
    private readonly SqliteCommand setCommand, deleteCommand;
    private readonly Dictionary<string, object?> unsavedChanges = [];
    private long? lastBackupTime;

    private DiskStorage(string file, SqliteConnection connection, SavedGameRepair repair)
    {
        this.file = file;
        AppliedRepair = repair;
        this.connection = connection;
        setCommand = CreateCommand("INSERT INTO pairs VALUES ($key, $value) ON CONFLICT DO UPDATE SET value = $value", "$key", "$value");
        deleteCommand = CreateCommand("DELETE FROM pairs WHERE key = $key", "$key");
        using var all = CreateCommand("SELECT key, value FROM pairs");
        using var rows = all.ExecuteReader();
        while (rows.Read()) RestoreSavedValue(rows.GetString(0), FromDatabaseValue(rows.GetValue(1)));
    }

    public SavedGameRepair AppliedRepair { get; }

    /// <summary>For tests: simulates a crash of the game after this many saves. From then on, nothing is written. Null for no crash.</summary>
    public int? SavesUntilSimulatedCrash { get; set; }

    /// <summary>For tests: called at the moment of the simulated crash, so that a test can copy the game's files as the crash would leave them.</summary>
    public Action? OnSimulatedCrash { get; set; }

    /// <param name="file">Created if missing, readable only by the current user.</param>
    /// <param name="warn">Called with a message if a damaged or lost file was replaced.</param>
    public static DiskStorage Open(string file, Action<string>? warn = null)
    {
        try
        {
            // Without this lock, another instance of the game could rename a damaged file while this one has it open.
            using var openingLock = StorageDatabaseFile.TryLockForOpening(file) ?? throw CreateAlreadyRunningError(file);
            var backupFile = StorageDatabaseFile.GetBackupPath(file);
            var repair = SavedGameRepair.None;
            var connection = StorageDatabaseFile.Open(file, canBeNew: !File.Exists(backupFile), out var problem)
                ?? ReplaceDamagedFile(file, backupFile, problem, warn, out repair);
            return new DiskStorage(file, connection, repair);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is StorageDatabaseFile.BusyErrorCode or StorageDatabaseFile.LockedErrorCode)
        {
            throw CreateAlreadyRunningError(file, error);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            throw new StorageException($"The saved game in {file} can't be opened: {error.Message}", error);
        }
    }

    private static StorageException CreateAlreadyRunningError(string file, Exception? cause = null) =>
        new($"The saved game in {file} is in use: the game is already running.", cause);

    private static SqliteConnection ReplaceDamagedFile(string file, string backupFile, string problem, Action<string>? warn, out SavedGameRepair repair)
    {
        var damagedFile = StorageDatabaseFile.RenameDamagedFile(file);
        var message = $"The saved game in {file} {problem}." + (damagedFile == null ? "" : $" It was renamed to {Path.GetFileName(damagedFile)}.");
        if (File.Exists(backupFile))
        {
            StorageDatabaseFile.ReplaceWithCopy(backupFile, file);
            if (StorageDatabaseFile.Open(file, canBeNew: false, out _) is { } connection)
            {
                warn?.Invoke(message + " The last backup is used instead.");
                repair = SavedGameRepair.RestoredBackup;
                return connection;
            }
            StorageDatabaseFile.RenameDamagedFile(file);
        }
        warn?.Invoke(message + " There is no usable backup, so the game starts from the beginning.");
        repair = SavedGameRepair.StartedOver;
        return StorageDatabaseFile.Open(file, canBeNew: true, out _) ?? throw new IOException("a newly created file is already damaged");
    }

    /// <summary>Backs up the game as it was last saved, and closes the file. Changes since the last save are lost.</summary>
    public override void Dispose()
    {
        if (SavesUntilSimulatedCrash != 0) SaveBackup();
        setCommand.Dispose();
        deleteCommand.Dispose();
        connection.Dispose();
        base.Dispose();
    }

    protected override void OnValueChanged(string key, object? value) => unsavedChanges[key] = value;

    protected override void WriteChanges()
    {
        if (unsavedChanges.Count == 0 || SavesUntilSimulatedCrash == 0) return;
        try
        {
            using var transaction = connection.BeginTransaction();
            foreach (var (key, value) in unsavedChanges)
            {
                var command = value == null ? deleteCommand : setCommand;
                command.Transaction = transaction;
                command.Parameters[0].Value = key;
                if (value != null) command.Parameters[1].Value = value is float.NaN ? DBNull.Value : value;
                command.ExecuteNonQuery();
            }
            transaction.Commit();
        }
        catch (SqliteException error)
        {
            // Don't clear unsavedChanges, so that the next save tries to write them again.
            throw new StorageException($"The game could not be saved in {file}: {error.Message}", error);
        }
        unsavedChanges.Clear();
        if (--SavesUntilSimulatedCrash == 0) OnSimulatedCrash?.Invoke();
        if (lastBackupTime is not { } backupTime || Environment.TickCount64 - backupTime > SecondsBetweenBackups * 1000) SaveBackup();
    }

    private void SaveBackup()
    {
        lastBackupTime = Environment.TickCount64;
        try { StorageDatabaseFile.SaveBackup(connection, StorageDatabaseFile.GetBackupPath(file)); }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            // A failed backup isn't fatal: the game itself has been saved, and any older backup is still there.
        }
    }

    private SqliteCommand CreateCommand(string sql, params string[] parameters)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        foreach (var name in parameters) command.Parameters.AddWithValue(name, "");
        return command;
    }

    private static object FromDatabaseValue(object stored) => stored switch
    {
        long integer => (int)integer,
        double number => (float)number,
        string text => text,
        _ => float.NaN, // SQLite has no NaN, so WriteChanges stores null instead
    };
}
