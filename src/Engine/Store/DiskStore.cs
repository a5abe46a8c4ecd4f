using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine;

/// <summary>The store can't be opened or written; the message says why in plain words.</summary>
public sealed class StoreException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>What took the place of a damaged store.</summary>
public enum StoreRepair { None, Copy, Nothing }

/// <summary>
/// A store in a file that survives the sudden end of the program with every saved value.
/// A copy stands beside it and takes over when the file is found damaged.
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

    /// <summary>The file was found damaged and has been set aside.</summary>
    public StoreRepair Repair { get; }

    /// <summary>For tests: after this many more saves the store is as dead as if the program had been killed. Nothing reaches the disk any more.</summary>
    public int? SavesUntilCrash { get; set; }

    /// <summary>Hears the last of those saves: the moment to note what other files hold.</summary>
    public Action? Crashed { get; set; }

    /// <param name="file">Made when it is missing, for its owner's eyes only.</param>
    /// <param name="say">Hears what the player should know: that the file was damaged, and what was done about it.</param>
    public static DiskStore Open(string file, Action<string>? say = null)
    {
        try
        {
            // Another game may be looking at the same damaged file: what it sets aside would live on in this one.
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

    /// <summary>What was not saved is lost.</summary>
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
            // The changes stay noted, so that the next save tries them again.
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
            // The store itself is sound; the older copy stays.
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
        _ => float.NaN, // the file has no other way to hold it
    };
}
