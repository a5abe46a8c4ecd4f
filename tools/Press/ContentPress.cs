using System.Security.Cryptography;
using System.Text;

namespace Press;

/// <summary>
/// Makes the folder that the game loads: index.txt, and beside it sheets/, sound/, the texts and the typeface.
/// Each product keeps a note of what it was made from, so that the next run can leave it alone.
/// </summary>
public sealed class ContentPress(string content, string folder)
{
    private readonly string output = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
    private readonly HashSet<string> made = [];
    private readonly Lock gate = new();

    /// <summary>The program that makes the sounds.</summary>
    public string? SoundMaker { get; init; }

    /// <summary>What npm brings, if the game is to have it.</summary>
    public NpmPackages? Packages { get; init; }

    public void Run()
    {
        using var alone = new Turnstile(output + ".lock");
        try
        {
            Press();
        }
        catch (AggregateException errors) when (errors.Flatten().InnerExceptions.OfType<ContentException>().FirstOrDefault() is { } error)
        {
            throw error;
        }
    }

    private void Press()
    {
        Directory.CreateDirectory(output);
        var index = new AssetIndex();
        var table = SheetTable.Read(content);
        Parallel.Invoke(
            () => PressSounds(index),
            () => Parallel.ForEach(table.Sheets, sheet => PressSheet(sheet, index)));
        TextPack.Write(content, this, index);
        CopyTypeface(index);
        AliasTable.Apply(Path.Combine(content, "assets.txt"), index);
        Replace("index.txt", index.Write());
        DeleteOthers();
    }

    /// <summary>Writes beside the old file, then takes its place, so that whoever reads or links to the old one keeps it whole.</summary>
    internal void Replace(string name, byte[] bytes)
    {
        var path = Claim(name);
        if (File.Exists(path) && new FileInfo(path).Length == bytes.Length && File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes)) return;

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }

    private string Claim(string name)
    {
        lock (gate)
        {
            made.Add(name);
        }

        return Path.Combine(output, name);
    }

    private void PressSheet(SheetPlan sheet, AssetIndex index)
    {
        var key = Key(sheet.Files, sheet.ToString());
        var files = new[] { $"sheets/{sheet.Name}.1x", $"sheets/{sheet.Name}.2x" };
        index.Add(Remembered($"sheet-{sheet.Name}", key, files, () => SheetPress.Press(sheet, this)));
    }

    private void PressSounds(AssetIndex index)
    {
        if (SoundMaker is null) return;

        index.Add(Remembered("sounds", Key([SoundMaker, .. Packages?.Instruments ?? []], ""), [], () => SoundPress.Press(SoundMaker, this)));
    }

    private void CopyTypeface(AssetIndex index)
    {
        if (Packages?.Typeface is not { Length: > 0 } files) return;

        foreach (var file in files) Replace(Path.GetFileName(file), File.ReadAllBytes(file));
        index.Add([$"font\t{string.Join('\t', files.Select(Path.GetFileName))}"]);
    }

    /// <summary>The index lines of a product: from its note when nothing changed, else by making it again.</summary>
    private string[] Remembered(string product, string key, string[] files, Func<string[]> make)
    {
        var note = Path.Combine(output + ".notes", product);
        if (File.Exists(note) && File.ReadAllLines(note) is [var oldKey, .. var lines] && oldKey == key)
        {
            var products = files.Concat(lines.Where(line => line.StartsWith("sound\t", StringComparison.Ordinal)).Select(line => line.Split('\t')[2]));
            if (products.All(name => File.Exists(Claim(name)))) return lines;
        }

        var fresh = make();
        Directory.CreateDirectory(Path.GetDirectoryName(note)!);
        File.WriteAllLines(note, [key, .. fresh]);
        return fresh;
    }

    /// <summary>Stands for the contents of files, for the plan and for the press itself.</summary>
    private static string Key(string[] files, string plan)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(File.ReadAllBytes(typeof(ContentPress).Assembly.Location));
        hash.AppendData(Encoding.UTF8.GetBytes(plan));
        foreach (var file in files)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
            hash.AppendData(File.ReadAllBytes(file));
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    private void DeleteOthers()
    {
        foreach (var file in Directory.GetFiles(output, "*", SearchOption.AllDirectories))
        {
            if (!made.Contains(Path.GetRelativePath(output, file).Replace('\\', '/'))) File.Delete(file);
        }
    }
}
