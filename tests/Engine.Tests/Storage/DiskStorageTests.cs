/*
 * Tests DiskStorage on real SQLite files in a temporary folder. Most tests open a storage, change
 * and close it, then open the same file again as a restarted game would, and compare what was
 * loaded, which repair was applied and which warnings came. A storage has to be closed before the
 * next one opens, since a second opening is refused while the first is in use. Two tests go
 * further: one lets four threads open a damaged file at once, and one kills a child process while
 * it saves.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine.Tests;

public sealed class DiskStorageTests : IDisposable
{
    /// <summary>
    /// Carries the file path to the child process. If it is set, the test method below plays the
    /// child instead of the parent.
    /// </summary>
    private const string StoragePathEnvironmentVariable = "TARNVIK_STORE_OF_VICTIM";

    /// <summary>
    /// xUnit creates a new instance for each test case, so cases share neither this folder nor the
    /// warnings. Within one case, the warnings of all calls to OpenStorage add up.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tarnvik-store-").FullName;
    private readonly List<string> warnings = [];

    private string StorageFilePath => Path.Combine(folder, "store.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private DiskStorage OpenStorage() => DiskStorage.Open(StorageFilePath, warnings.Add);

    [Fact]
    public void Saved_values_are_loaded_again_and_unsaved_ones_are_lost()
    {
        using (var storage = OpenStorage())
        {
            storage.Set("whole", int.MinValue);
            storage.Set("part", 0.1f);
            storage.Set("nothing", float.NaN);
            storage.Set("text", "ترنویک ✓");
            storage.Set("short-lived", 1);
            storage.Save();
            storage.DeleteKey("short-lived");
            storage.Save();
            // No Save follows, and closing the storage must not write the value: the check below
            // expects the old one.
            storage.Set("whole", 7);
        }

        using var next = OpenStorage();
        Assert.Equal(int.MinValue, next.GetInt("whole"));
        Assert.Equal(0.1f, next.GetFloat("part"));
        Assert.True(float.IsNaN(next.GetFloat("nothing")));
        Assert.Equal("ترنویک ✓", next.GetText("text"));
        Assert.False(next.HasKey("short-lived"));
        Assert.Empty(warnings);
        if (OperatingSystem.IsWindows()) return;
        // The storage is still open here, so files that exist beside it only during use are
        // checked too.
        foreach (var file in Directory.GetFiles(folder))
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
    }

    [Fact]
    public void Values_changed_in_one_batch_are_either_all_saved_or_all_lost()
    {
        using (var storage = OpenStorage())
        {
            storage.Set("coins", 100);
            storage.Save();
            // With 0, not even the next save reaches the disk. The values in memory go on
            // changing, which is why the hammer can still be read below.
            storage.SavesUntilSimulatedCrash = 0;
            using (storage.BeginBatch())
            {
                storage.Set("coins", 40);
                storage.Save();
                storage.Set("hammer", 1);
                storage.Save();
            }
            Assert.Equal(1, storage.GetInt("hammer"));
        }

        using (var storage = OpenStorage())
        {
            Assert.Equal((100, 0), (storage.GetInt("coins"), storage.GetInt("hammer")));
            // The whole batch must use up just this one save, although Save is called twice inside
            // it. If each call counted, the next start would find 40 coins and no hammer. The save
            // of 0 coins after the batch is the one that gets lost.
            storage.SavesUntilSimulatedCrash = 1;
            using (storage.BeginBatch())
            {
                storage.Set("coins", 40);
                storage.Save();
                storage.Set("hammer", 1);
                storage.Save();
            }
            storage.Set("coins", 0);
            storage.Save();
        }

        using var last = OpenStorage();
        Assert.Equal((40, 1), (last.GetInt("coins"), last.GetInt("hammer")));
    }

    [Theory]
    [InlineData("scrawled over", "is damaged")]
    [InlineData("cut off", "is damaged")]
    [InlineData("emptied", "is empty")]
    [InlineData("one byte", "is empty")]
    [InlineData("without its table", "is empty")]
    [InlineData("another table", "is damaged")]
    [InlineData("deleted", "is missing")]
    public void Damaged_file_is_replaced_by_its_backup(string damage, string expectedWarning)
    {
        using (var storage = OpenStorage())
        {
            // Enough keys to make the file longer than the 5000 bytes overwritten below;
            // Array.Fill throws if the array is shorter.
            for (var i = 0; i < 500; i++) storage.Set($"key {i}", i);
            storage.Save();
        }
        var bytes = File.ReadAllBytes(StorageFilePath);
        switch (damage)
        {
            case "scrawled over":
                // This destroys the start of the file, where SQLite keeps its header. The file cut
                // in half keeps its header but lacks later pages.
                Array.Fill(bytes, (byte)'x', 0, 5000);
                File.WriteAllBytes(StorageFilePath, bytes);
                break;
            case "cut off":
                File.WriteAllBytes(StorageFilePath, bytes[..(bytes.Length / 2)]);
                break;
            case "emptied":
                File.WriteAllBytes(StorageFilePath, []);
                break;
            case "one byte":
                File.WriteAllBytes(StorageFilePath, [0]);
                break;
            case "without its table":
                // The file remains a valid database here and in the next case. Without the table
                // it counts as empty, but with a renamed column it counts as damaged.
                ExecuteSql("DROP TABLE pairs");
                break;
            case "another table":
                ExecuteSql("ALTER TABLE pairs RENAME COLUMN value TO worth");
                break;
            case "deleted":
                File.Delete(StorageFilePath);
                break;
        }

        using (var storage = OpenStorage())
        {
            // The last key proves that the backup holds the complete save and not just its
            // beginning.
            Assert.Equal((SavedGameRepair.RestoredBackup, 499), (storage.AppliedRepair, storage.GetInt("key 499")));
            storage.Set("key 0", 1000);
            storage.Save();
        }
        Assert.Contains(expectedWarning, Assert.Single(warnings));
        Assert.EndsWith("The last backup is used instead.", warnings[0]);
        // The damaged file is kept under another name; only a deleted file leaves nothing to keep.
        Assert.Equal(damage == "deleted" ? 0 : 1, Directory.GetFiles(folder, "*.damaged-*").Length);

        using var next = OpenStorage();
        // The repair must be finished after one start: the next one finds a normal file with the
        // new value and adds no second warning.
        Assert.Equal((SavedGameRepair.None, 1000), (next.AppliedRepair, next.GetInt("key 0")));
        Assert.Single(warnings);
    }

    [Fact]
    public void Without_a_backup_the_game_starts_over_and_keeps_the_damaged_file()
    {
        File.WriteAllText(StorageFilePath, "this is no store, but nobody may delete it");
        // The backup is unreadable as well, so there is nothing left to restore.
        File.WriteAllText(StorageFilePath + ".copy", "nor is this");
        using var storage = OpenStorage();
        Assert.Empty(storage.Keys);
        Assert.Equal(SavedGameRepair.StartedOver, storage.AppliedRepair);
        Assert.EndsWith("starts from the beginning.", Assert.Single(warnings));
        Assert.Contains(Directory.GetFiles(folder, "*.damaged-*"), file => File.ReadAllText(file).StartsWith("this is no store"));
    }

    [Fact]
    public void Save_file_cannot_be_opened_by_two_running_games()
    {
        using var first = OpenStorage();
        var refusal = Assert.Throws<StorageException>(OpenStorage);
        Assert.Contains("already running", refusal.Message);
        // The refused second opening must not disturb the game that already holds the file.
        first.Set("still", "works");
        first.Save();
    }

    [Fact]
    public async Task If_several_games_start_at_once_only_one_repairs_and_opens_the_damaged_file()
    {
        using (var storage = OpenStorage()) storage.Set("level", 40);
        for (var round = 0; round < 3; round++)
        {
            File.WriteAllText(StorageFilePath, "no store");
            using var start = new Barrier(4);
            var games = await Task.WhenAll(Enumerable.Range(0, start.ParticipantCount).Select(_ => Task.Run(() =>
            {
                // The barrier holds each task until all four have arrived, so that they race for
                // the same damaged file.
                start.SignalAndWait();
                // The winner stays open until all four tasks are done. If it were closed here, a
                // later task could open the file too. No warning callback is passed, because the
                // plain list must not be changed by several threads at once.
                try { return DiskStorage.Open(StorageFilePath); }
                catch (StorageException) { return null; }
            })));
            var playing = Assert.Single(games, static game => game != null)!;
            playing.Dispose();
        }
    }

    [Fact]
    public async Task Killed_process_loses_no_saved_values()
    {
        // The child runs this same test method. SaveUntilKilled does not return normally, so the
        // child does not go on to start children of its own.
        if (Environment.GetEnvironmentVariable(StoragePathEnvironmentVariable) is { } file)
        {
            SaveUntilKilled(file);
        }

        var last = 0;
        for (var round = 0; round < 4; round++)
        {
            using var child = Process.Start(new ProcessStartInfo("dotnet")
            {
                ArgumentList =
                {
                    typeof(DiskStorageTests).Assembly.Location, "-method", $"*.{nameof(Killed_process_loses_no_saved_values)}",
                },
                Environment = { [StoragePathEnvironmentVariable] = StorageFilePath },
                RedirectStandardOutput = true,
            })!;
            var progress = StorageFilePath + ".progress";
            // The progress file remains from the round before, so the goal must lie above the last
            // number. If round 0 ended at 53, round 1 waits for 53 + 50 + 17 = 120.
            var progressBeforeKill = last + 50 + round * 17;
            var stopwatch = Stopwatch.StartNew();
            while (ReadLastSavedNumber(progress) < progressBeforeKill && stopwatch.Elapsed.TotalSeconds < 30)
            {
                await Task.Delay(1, TestContext.Current.CancellationToken);
            }
            child.Kill();
            // The file can only be opened again once the child is really gone.
            await child.WaitForExitAsync(TestContext.Current.CancellationToken);

            // Read again, because the child may have saved more between the last look and the
            // kill.
            var reportedProgress = ReadLastSavedNumber(progress);
            Assert.True(reportedProgress >= progressBeforeKill, "the child process did not save");
            using var storage = OpenStorage();
            last = storage.GetInt("key 0");
            // The child saves first and reports afterwards. If it dies between the two, the
            // storage holds 61 while the report still says 60; a lower number would mean a lost
            // save.
            Assert.InRange(last, reportedProgress, reportedProgress + 1);
            // All 20 keys were set before one Save, so a mixture of two numbers would mean that a
            // save was written only in part.
            Assert.All(Enumerable.Range(0, 20), i => Assert.Equal(last, storage.GetInt($"key {i}")));
        }
        Assert.Empty(warnings);
    }

    private void ExecuteSql(string statement)
    {
        // Without pooling, the file is released when the connection closes. A pooled connection
        // could keep it open while the storage is opened or the folder is deleted.
        using var connection = new SqliteConnection($"Data Source={StorageFilePath};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = statement;
        command.ExecuteNonQuery();
    }

    private static int ReadLastSavedNumber(string file)
    {
        if (!File.Exists(file)) return 0;
        // The child still has the file open for writing, so this reader must allow that.
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        Span<byte> number = stackalloc byte[4];
        // A file that has just been created is still empty and counts as 0.
        return stream.Read(number) == 4 ? BitConverter.ToInt32(number) : 0;
    }

    private static void SaveUntilKilled(string file)
    {
        using var storage = DiskStorage.Open(file);
        // Without a buffer, each number goes straight to the operating system and survives the
        // kill of the process.
        using var progress = new FileStream(file + ".progress", FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        // Continues after the last saved number, so numbers keep rising over the rounds. A new
        // storage gives 0, and the first number is 1.
        for (var number = storage.GetInt("key 0") + 1; ; number++)
        {
            for (var i = 0; i < 20; i++) storage.Set($"key {i}", number);
            storage.Save();
            progress.Position = 0;
            progress.Write(BitConverter.GetBytes(number));
        }
    }
}
