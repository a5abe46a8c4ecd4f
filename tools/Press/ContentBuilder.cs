using System.Security.Cryptography;
using System.Text;

namespace Press;

/// <summary>Builds the folder of assets that the game loads. Assets whose input hasn't changed since the last build are kept.</summary>
public sealed class ContentBuilder(string contentFolder, string outputFolder)
{
    private readonly string absoluteOutputFolder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(outputFolder));
    private readonly HashSet<string> outputFiles = [];
    private readonly Lock outputFilesLock = new();

    /// <summary>The path of SoundMaker.dll, the program that creates the sounds. If it is null, the game is built without sounds.</summary>
    public string? SoundMakerProgramPath { get; init; }

    /// <summary>
    /// The packages with the game's fonts and the recorded instruments for its sounds. If this is null, no fonts are copied. Sounds can still be created,
    /// because SoundMaker looks for the instruments itself.
    /// </summary>
    public FontAndSoundPackages? Packages { get; init; }

    public void Build()
    {
        using var folderLock = new FolderLock(absoluteOutputFolder + ".lock");
        try
        {
            BuildAll();
        }
        catch (AggregateException errors) when (errors.Flatten().InnerExceptions.OfType<ContentException>().FirstOrDefault() is { } error)
        {
            throw error;
        }
    }

    private void BuildAll()
    {
        Directory.CreateDirectory(absoluteOutputFolder);
        var index = new AssetIndex();
        var definitionFile = SpriteSheetDefinitionFile.Read(contentFolder);
        Parallel.Invoke(
            () => BuildSounds(index),
            () => Parallel.ForEach(definitionFile.Sheets, sheet => BuildSpriteSheet(sheet, index)));
        TextPackBuilder.WritePack(contentFolder, this, index);
        CopyFonts(index);
        AliasTable.Apply(Path.Combine(contentFolder, "assets.txt"), index);
        WriteIfChanged("index.txt", index.ToBytes());
        DeleteStaleFiles();
    }

    internal void WriteIfChanged(string name, byte[] bytes)
    {
        var path = RegisterOutputFile(name);
        if (File.Exists(path) && new FileInfo(path).Length == bytes.Length && File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes)) return;

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Write a new file and move it over the old one. If the old file were overwritten, hard links to it and programs that are reading it would get the new
        // content.
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }

    private string RegisterOutputFile(string name)
    {
        lock (outputFilesLock)
        {
            outputFiles.Add(name);
        }

        return Path.Combine(absoluteOutputFolder, name);
    }

    private void BuildSpriteSheet(SpriteSheetDefinition sheet, AssetIndex index)
    {
        var inputHash = HashInputFiles(sheet.Files, sheet.ToString());
        var files = new[] { $"sheets/{sheet.Name}.1x", $"sheets/{sheet.Name}.2x" };
        index.Add(BuildAssetsIfNeeded($"sheet-{sheet.Name}", inputHash, files, () => SpriteSheetBuilder.Build(sheet, this)));
    }

    private void BuildSounds(AssetIndex index)
    {
        if (SoundMakerProgramPath is null) return;

        index.Add(BuildAssetsIfNeeded(
            "sounds", HashInputFiles([SoundMakerProgramPath, .. Packages?.InstrumentSoundFiles ?? []], ""), [],
            () => SoundMakerRunner.Build(SoundMakerProgramPath, this)));
    }

    private void CopyFonts(AssetIndex index)
    {
        if (Packages?.FontFiles is not { Length: > 0 } files) return;

        foreach (var file in files) WriteIfChanged(Path.GetFileName(file), File.ReadAllBytes(file));
        index.Add([$"font\t{string.Join('\t', files.Select(Path.GetFileName))}"]);
    }

    /// <summary>
    /// Builds a group of assets, such as all sounds, if its input has changed or a file is missing. Returns the group's lines for the file index.txt.
    /// </summary>
    private string[] BuildAssetsIfNeeded(string assetGroupName, string inputHash, string[] expectedFiles, Func<string[]> buildAssets)
    {
        var noteFile = Path.Combine(absoluteOutputFolder + ".notes", assetGroupName);
        if (File.Exists(noteFile) && File.ReadAllLines(noteFile) is [var oldInputHash, .. var lines] && oldInputHash == inputHash)
        {
            var assetFiles = expectedFiles.Concat(
                lines.Where(line => line.StartsWith("sound\t", StringComparison.Ordinal)).Select(line => line.Split('\t')[2]));
            if (assetFiles.All(name => File.Exists(RegisterOutputFile(name)))) return lines;
        }

        // If this build is interrupted, only some of the files match the new input. Without the note, the next build creates all of them again.
        Directory.CreateDirectory(Path.GetDirectoryName(noteFile)!);
        File.Delete(noteFile);
        var newLines = buildAssets();
        File.WriteAllLines(noteFile, [inputHash, .. newLines]);
        return newLines;
    }

    /// <summary>
    /// Returns a hash of everything that affects a generated asset, such as a sprite sheet. If the hash changes, the asset must be built again.
    /// </summary>
    /// <param name="buildSettings">A text with the settings that affect the asset, such as the scale of a sprite sheet.</param>
    private static string HashInputFiles(string[] files, string buildSettings)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(File.ReadAllBytes(typeof(ContentBuilder).Assembly.Location));
        hash.AppendData(Encoding.UTF8.GetBytes(buildSettings));
        foreach (var file in files)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
            hash.AppendData(File.ReadAllBytes(file));
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    private void DeleteStaleFiles()
    {
        foreach (var file in Directory.GetFiles(absoluteOutputFolder, "*", SearchOption.AllDirectories))
        {
            if (!outputFiles.Contains(Path.GetRelativePath(absoluteOutputFolder, file).Replace('\\', '/'))) File.Delete(file);
        }
    }
}
