/*
 * Checks the disk store against a real SQLite file: saving, batches, recovery from damage, refusal
 * of a second opener and survival of a killed process. A test usually writes through one store,
 * closes it, and opens the same path again to see what reached the disk. The closing matters,
 * because a store that is still open makes the next Open fail. Open collects warnings in a list,
 * which tells a silent opening from a repaired one. The last test starts this same assembly as a
 * child process, which saves until it is killed.
 */
using System.Diagnostics;
using Microsoft.Data.Sqlite;

namespace Tarnvik.Engine.Tests;

public sealed class DiskStoreTests : IDisposable
{
    /// <summary>
    /// Decides the role of the killed-program test. Where it is set, the process is the child, and
    /// the value is the path of the store to write.
    /// </summary>
    private const string KilledProcessVariable = "TARNVIK_STORE_OF_VICTIM";

    /// <summary>
    /// xUnit creates a new instance for each test case, so neither this folder nor the list of
    /// warnings is shared between cases.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tarnvik-store-").FullName;
    private readonly List<string> warnings = [];

    private string StorePath => Path.Combine(folder, "store.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private DiskStore Open() => DiskStore.Open(StorePath, warnings.Add);

    [Fact]
    public void Saved_values_come_back_and_unsaved_ones_are_gone()
    {
        using (var store = Open())
        {
            store.Set("whole", int.MinValue);
            store.Set("part", 0.1f);
            store.Set("nothing", float.NaN);
            store.Set("text", "ترنویک ✓");
            store.Set("short-lived", 1);
            store.Save();
            // A deletion needs a Save as much as a new value does.
            store.Delete("short-lived");
            store.Save();
            // Closing the store must not save by itself: the 7 is lost and int.MinValue comes
            // back.
            store.Set("whole", 7);
        }

        using var next = Open();
        Assert.Equal(int.MinValue, next.Int("whole"));
        Assert.Equal(0.1f, next.Float("part"));
        Assert.True(float.IsNaN(next.Float("nothing")));
        Assert.Equal("ترنویک ✓", next.Text("text"));
        Assert.False(next.Has("short-lived"));
        Assert.Empty(warnings);
        // Windows has no Unix file modes, and reading one there throws. Elsewhere the check covers
        // whatever files lie in the folder while the store is open.
        if (OperatingSystem.IsWindows()) return;
        foreach (var file in Directory.GetFiles(folder))
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
    }

    [Fact]
    public void A_batch_reaches_the_disk_whole_or_not_at_all()
    {
        using (var store = Open())
        {
            store.Set("coins", 100);
            store.Save();
            // From here on no save reaches the disk, yet the store goes on working in memory. That
            // is why hammer is 1 below but 0 after reopening.
            store.SavesUntilCrash = 0;
            using (store.Batch())
            {
                store.Set("coins", 40);
                store.Save();
                store.Set("hammer", 1);
                store.Save();
            }
            Assert.Equal(1, store.Int("hammer"));
        }

        using (var store = Open())
        {
            Assert.Equal((100, 0), (store.Int("coins"), store.Int("hammer")));
            // One more save gets through, and the whole batch has to count as that one. If its two
            // inner saves counted singly, coins would be 40 and hammer 0. The save after the batch
            // is lost, so coins stays 40 and does not become 0.
            store.SavesUntilCrash = 1;
            using (store.Batch())
            {
                store.Set("coins", 40);
                store.Save();
                store.Set("hammer", 1);
                store.Save();
            }
            store.Set("coins", 0);
            store.Save();
        }

        using var last = Open();
        Assert.Equal((40, 1), (last.Int("coins"), last.Int("hammer")));
    }

    [Theory]
    [InlineData("scrawled over", "is damaged")]
    [InlineData("cut off", "is damaged")]
    [InlineData("emptied", "is empty")]
    [InlineData("one byte", "is empty")]
    [InlineData("without its table", "is empty")]
    [InlineData("another table", "is damaged")]
    [InlineData("deleted", "is missing")]
    public void The_last_good_copy_takes_the_place_of_a_damaged_file(string harm, string told)
    {
        using (var store = Open())
        {
            // The file must grow to at least 5000 bytes, or the Array.Fill below would throw. Key
            // 499, the last one set, later shows that the copy is complete.
            for (var i = 0; i < 500; i++) store.Set($"key {i}", i);
            store.Save();
        }
        var bytes = File.ReadAllBytes(StorePath);
        switch (harm)
        {
            case "scrawled over":
                // Overwrites the file from its first byte, so the SQLite header is destroyed too.
                Array.Fill(bytes, (byte)'x', 0, 5000);
                File.WriteAllBytes(StorePath, bytes);
                break;
            case "cut off":
                File.WriteAllBytes(StorePath, bytes[..(bytes.Length / 2)]);
                break;
            case "emptied":
                File.WriteAllBytes(StorePath, []);
                break;
            case "one byte":
                File.WriteAllBytes(StorePath, [0]);
                break;
            case "without its table":
                // Leaves a valid SQLite database that lacks the table, which is reported as empty
                // and not as damaged.
                ExecuteSql("DROP TABLE pairs");
                break;
            case "another table":
                // The table is still there but has the wrong columns, so finding it by name is not
                // enough to accept the file.
                ExecuteSql("ALTER TABLE pairs RENAME COLUMN value TO worth");
                break;
            case "deleted":
                File.Delete(StorePath);
                break;
        }

        using (var store = Open())
        {
            Assert.Equal((StoreRepair.Copy, 499), (store.Repair, store.Int("key 499")));
            // A restored store has to accept new values as well. The next opening reads this one
            // back.
            store.Set("key 0", 1000);
            store.Save();
        }
        Assert.Contains(told, Assert.Single(warnings));
        Assert.EndsWith("The last good copy is used.", warnings[0]);
        // The bad file is set aside under a new name, except where it was deleted and there is
        // nothing to keep.
        Assert.Equal(harm == "deleted" ? 0 : 1, Directory.GetFiles(folder, "*.damaged-*").Length);

        using var next = Open();
        // The repair is finished after one opening: the next one finds a sound file and adds no
        // second warning.
        Assert.Equal((StoreRepair.None, 1000), (next.Repair, next.Int("key 0")));
        Assert.Single(warnings);
    }

    [Fact]
    public void Without_a_good_copy_the_game_begins_anew_and_keeps_the_damaged_file()
    {
        File.WriteAllText(StorePath, "this is no store, but nobody may delete it");
        // The copy is spoilt too, so there is nothing to fall back on.
        File.WriteAllText(StorePath + ".copy", "nor is this");
        using var store = Open();
        Assert.Empty(store.Keys);
        Assert.Equal(StoreRepair.Nothing, store.Repair);
        Assert.EndsWith("begins anew.", Assert.Single(warnings));
        // Looks for the text of the main file among the files set aside, without checking how many
        // there are.
        Assert.Contains(Directory.GetFiles(folder, "*.damaged-*"), file => File.ReadAllText(file).StartsWith("this is no store"));
    }

    [Fact]
    public void A_second_game_on_the_same_file_is_refused()
    {
        using var first = Open();
        var refusal = Assert.Throws<StoreException>(Open);
        Assert.Contains("running already", refusal.Message);
        // The refused opening must not have disturbed the first store.
        first.Set("still", "works");
        first.Save();
    }

    [Fact]
    public async Task Of_games_that_find_it_damaged_together_one_plays()
    {
        using (var store = Open()) store.Set("level", 40);
        for (var round = 0; round < 3; round++)
        {
            File.WriteAllText(StorePath, "no store");
            // Holds the four tasks back until the last has arrived, so that they open the damaged
            // file at nearly the same moment. Three rounds give a race more chances to show.
            using var start = new Barrier(4);
            var games = await Task.WhenAll(Enumerable.Range(0, start.ParticipantCount).Select(_ => Task.Run(() =>
            {
                start.SignalAndWait();
                // Passes no warnings.Add, since four threads would then add to one List, which is
                // not thread-safe. A refused game becomes null.
                try { return DiskStore.Open(StorePath); }
                catch (StoreException) { return null; }
            })));
            var playing = Assert.Single(games, static game => game != null)!;
            // The winner must let go of the file before the next round overwrites it.
            playing.Dispose();
        }
    }

    [Fact]
    public async Task A_killed_program_loses_nothing_that_was_saved()
    {
        if (Environment.GetEnvironmentVariable(KilledProcessVariable) is { } file)
        {
            // Does not return, so the child never gets to the parent's part below.
            SaveUntilKilled(file);
        }

        var last = 0;
        for (var round = 0; round < 4; round++)
        {
            using var child = Process.Start(new ProcessStartInfo("dotnet")
            {
                ArgumentList =
                {
                    typeof(DiskStoreTests).Assembly.Location, "-method", $"*.{nameof(A_killed_program_loses_nothing_that_was_saved)}",
                },
                Environment = { [KilledProcessVariable] = StorePath },
                RedirectStandardOutput = true,
            })!;
            var progress = StorePath + ".progress";
            // The first round waits for 50. If that round ended at 50, the second waits for 50 +
            // 50 + 17 = 117, so the kills come after differing numbers of saves.
            var wanted = last + 50 + round * 17;
            var patience = Stopwatch.StartNew();
            // The limit of 30 seconds keeps a child that fails to start from blocking the test.
            // The assertion after the kill then reports it.
            while (ReadProgress(progress) < wanted && patience.Elapsed.TotalSeconds < 30)
            {
                await Task.Delay(1, TestContext.Current.CancellationToken);
            }
            child.Kill();
            // The child has to be gone before the store is opened here, or its hold on the file
            // could cause a refusal.
            await child.WaitForExitAsync(TestContext.Current.CancellationToken);

            var told = ReadProgress(progress);
            Assert.True(told >= wanted, "the child did not save");
            using var store = Open();
            last = store.Int("key 0");
            // The child saves first and reports afterwards. Killed between the two, it leaves the
            // store one ahead: for a reported 60, both 60 and 61 are right, while 59 would be a
            // lost save.
            Assert.InRange(last, told, told + 1);
            // The 20 keys are set together before each save, so differing numbers would mean that
            // half a save reached the disk.
            Assert.All(Enumerable.Range(0, 20), i => Assert.Equal(last, store.Int($"key {i}")));
        }
        Assert.Empty(warnings);
    }

    private void ExecuteSql(string statement)
    {
        // Without pooling, disposing the connection really closes the file, which is then free for
        // the store.
        using var connection = new SqliteConnection($"Data Source={StorePath};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = statement;
        command.ExecuteNonQuery();
    }

    private static int ReadProgress(string file)
    {
        if (!File.Exists(file)) return 0;
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        Span<byte> number = stackalloc byte[4];
        // A file with fewer than four bytes counts as no progress. Both processes run on one
        // machine, so the byte order agrees.
        return stream.Read(number) == 4 ? BitConverter.ToInt32(number) : 0;
    }

    private static void SaveUntilKilled(string file)
    {
        using var store = DiskStore.Open(file);
        // No buffer: each number goes straight to the operating system, where the parent can read
        // it and the kill can't take it back.
        using var progress = new FileStream(file + ".progress", FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        // Continues after the number found in the store, so progress keeps rising from one child
        // to the next. The loop has no end of its own.
        for (var number = store.Int("key 0") + 1; ; number++)
        {
            for (var i = 0; i < 20; i++) store.Set($"key {i}", number);
            store.Save();
            // Goes back to the start, so the file holds just the newest number in its four bytes.
            progress.Position = 0;
            progress.Write(BitConverter.GetBytes(number));
        }
    }
}
