/*
 * Joins the files of three folders, without separators, into texts.bin and adds an index line with
 * name, offset and length for each, which is what allows a text to be found again.
 */
namespace Press;

/// <summary>Puts all texts into one file: a thousand levels are read faster and copied faster that way.</summary>
internal static class TextPack
{
    private static readonly string[] folders = ["levels", "settings", "texts"];

    public static void Write(string content, ContentBuilder press, AssetIndex index)
    {
        using var pack = new MemoryStream();
        foreach (var file in folders.Select(folder => Path.Combine(content, folder)).Where(Directory.Exists)
            .SelectMany(folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories)).Order(StringComparer.Ordinal))
        {
            var name = Path.GetRelativePath(content, file).Replace('\\', '/');
            if (name.EndsWith(".md", StringComparison.Ordinal) || name.StartsWith("levels/design/", StringComparison.Ordinal)) continue;

            var bytes = File.ReadAllBytes(file);
            // Must come before the write, while the pack's length is still this text's offset:
            // after texts of 10 and 5 bytes, the third starts at 15.
            index.Add([$"text\t{Path.ChangeExtension(name, null)}\t{pack.Length}\t{bytes.Length}"]);
            pack.Write(bytes);
        }

        press.WriteIfChanged("texts.bin", pack.ToArray());
    }
}
