namespace Press;

/// <summary>Writes all levels, settings and texts into one file, which can be read and copied faster than a thousand small files.</summary>
internal static class TextPackBuilder
{
    private static readonly string[] textFolders = ["levels", "settings", "texts"];

    /// <summary>Some text editors put hidden files beside a file while it is edited.</summary>
    private static readonly EnumerationOptions withoutHiddenFiles = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.Hidden };

    public static void WritePack(string contentFolder, ContentBuilder contentBuilder, AssetIndex index)
    {
        using var pack = new MemoryStream();
        foreach (var file in textFolders.Select(folder => Path.Combine(contentFolder, folder)).Where(Directory.Exists)
            .SelectMany(folder => Directory.GetFiles(folder, "*", withoutHiddenFiles)).Order(StringComparer.Ordinal))
        {
            var name = Path.GetRelativePath(contentFolder, file).Replace('\\', '/');
            // The other files are documents, or copies that a text editor has left, such as "Level_1.txt~".
            if (Path.GetExtension(name) is not (".txt" or ".json") || name.StartsWith("levels/design/", StringComparison.Ordinal)) continue;

            var bytes = File.ReadAllBytes(file);
            index.Add([$"text\t{Path.ChangeExtension(name, null)}\t{pack.Length}\t{bytes.Length}"]);
            pack.Write(bytes);
        }

        contentBuilder.WriteIfChanged("texts.bin", pack.ToArray());
    }
}
