using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>Thrown if the store can't be opened or written. The message says why.</summary>
public sealed class StoreException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>What replaced a damaged store: its backup copy, or nothing, so that the game starts over. None if it was intact.</summary>
public enum StoreRepair { None, Copy, Nothing }

/// <summary>
/// A store in an SQLite file. Saved values survive a crash of the game or the computer.
/// If the file is damaged when it is opened, a backup copy beside it takes its place.
/// </summary>
public sealed class DiskStore : Store
{
    private const int SecondsBetweenCopies = 300;

    private readonly string file;
    private readonly SqliteConnection connection;
    private readonly SqliteCommand put, remove;
    private readonly Dictionary<string, object?> changes = [];
    private long? copiedAt;

    private DiskStore(string file, SqliteConnection connection, StoreRepair repair)
    {
        this.file = file;
        Repair = repair;
        this.connection = connection;
        put = CreateCommand("INSERT INTO pairs VALUES ($key, $value) ON CONFLICT DO UPDATE SET value = $value", "$key", "$value");
        remove = CreateCommand("DELETE FROM pairs WHERE key = $key", "$key");
        using var all = CreateCommand("SELECT key, value FROM pairs");
        using var rows = all.ExecuteReader();
        while (rows.Read()) Restore(rows.GetString(0), Value(rows.GetValue(1)));
    }

    /// <summary>Tells whether the file was damaged when it was opened, and what replaced it.</summary>
    public StoreRepair Repair { get; }

    /// <summary>For tests: simulates a crash of the game after this many saves. From then on, nothing is written. Null for no crash.</summary>
    public int? SavesUntilCrash { get; set; }

    /// <summary>For tests: called right after the last save before the simulated crash, so that the state of other files can be recorded.</summary>
    public Action? Crashed { get; set; }

    /// <param name="file">Created if missing, readable only by the current user.</param>
    /// <param name="say">Called with a message if the file was damaged.</param>
    public static DiskStore Open(string file, Action<string>? say = null)
    {
        try
        {
            // Without this lock, another instance of the game could rename a damaged file while this one has it open.
            using var claim = StoreFile.Claim(file) ?? throw AlreadyRunningError(file);
            var copy = StoreFile.CopyPath(file);
            var repair = StoreRepair.None;
            var connection = StoreFile.Open(file, mayBeNew: !File.Exists(copy), out var fault) ?? Recover(file, copy, fault, say, out repair);
            return new DiskStore(file, connection, repair);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is StoreFile.Busy or StoreFile.Locked)
        {
            throw AlreadyRunningError(file, error);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            throw new StoreException($"The saved game in {file} can't be opened: {error.Message}", error);
        }
    }

    private static StoreException AlreadyRunningError(string file, Exception? cause = null) =>
        new($"The saved game in {file} is in use: the game is running already.", cause);

    private static SqliteConnection Recover(string file, string copy, string fault, Action<string>? say, out StoreRepair repair)
    {
        var aside = StoreFile.SetAside(file);
        var message = $"The saved game in {file} {fault}." + (aside == null ? "" : $" It was set aside as {Path.GetFileName(aside)}.");
        if (File.Exists(copy))
        {
            StoreFile.Replace(copy, file);
            if (StoreFile.Open(file, mayBeNew: false, out _) is { } good)
            {
                say?.Invoke(message + " The last good copy is used.");
                repair = StoreRepair.Copy;
                return good;
            }
            StoreFile.SetAside(file);
        }
        say?.Invoke(message + " There is no good copy: the game begins anew.");
        repair = StoreRepair.Nothing;
        return StoreFile.Open(file, mayBeNew: true, out _) ?? throw new IOException("a new file is damaged at once");
    }

    /// <summary>Writes a last backup copy. Changes that haven't been saved are lost.</summary>
    public override void Dispose()
    {
        if (SavesUntilCrash != 0) Copy();
        put.Dispose();
        remove.Dispose();
        connection.Dispose();
        base.Dispose();
    }

    protected override void Changed(string key, object? value) => changes[key] = value;

    protected override void Write()
    {
        if (changes.Count == 0 || SavesUntilCrash == 0) return;
        try
        {
            using var transaction = connection.BeginTransaction();
            foreach (var (key, value) in changes)
            {
                var command = value == null ? remove : put;
                command.Transaction = transaction;
                command.Parameters[0].Value = key;
                if (value != null) command.Parameters[1].Value = value is float.NaN ? DBNull.Value : value;
                command.ExecuteNonQuery();
            }
            transaction.Commit();
        }
        catch (SqliteException error)
        {
            // The changes aren't cleared, so that the next save tries them again.
            throw new StoreException($"The game could not be saved in {file}: {error.Message}", error);
        }
        changes.Clear();
        if (--SavesUntilCrash == 0) Crashed?.Invoke();
        if (copiedAt is not { } then || Environment.TickCount64 - then > SecondsBetweenCopies * 1000) Copy();
    }

    private void Copy()
    {
        copiedAt = Environment.TickCount64;
        try { StoreFile.Copy(connection, StoreFile.CopyPath(file)); }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            // Not fatal: the store itself has been saved, and the older backup is still there.
        }
    }

    private SqliteCommand CreateCommand(string text, params string[] parameters)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        foreach (var name in parameters) command.Parameters.AddWithValue(name, "");
        return command;
    }

    private static object Value(object stored) => stored switch
    {
        long whole => (int)whole,
        double part => (float)part,
        string text => text,
        _ => float.NaN, // SQLite has no NaN, so Write stores null instead
    };
}
