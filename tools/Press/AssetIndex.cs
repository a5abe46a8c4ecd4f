using System.Text;

namespace Press;

/// <summary>
/// Collects the lines of index.txt, the list of all assets that the game reads when it starts.
/// Each line describes one asset. Its columns are separated by tabs:
/// <code>
/// sheet  NAME WIDTH HEIGHT          in pixels at normal size. Each sheet also exists at double size
/// sprite NAME SHEET X Y WIDTH HEIGHT DRAWING_WIDTH DRAWING_HEIGHT UNITS_PER_WORLD_UNIT PIVOT_X PIVOT_Y BORDER_LEFT BORDER_TOP BORDER_RIGHT BORDER_BOTTOM
/// sound  NAME FILE SECONDS CHANNELS SAMPLE_RATE
/// text   NAME START LENGTH          in bytes, in the file texts.bin
/// alias  NAME KIND TARGET           another name for the asset TARGET
/// font   FILE LATIN_FILE            the second font has Latin digits
/// </code>
/// </summary>
internal sealed class AssetIndex
{
    private static readonly string[] assetKindOrder = ["sheet", "sprite", "sound", "text", "alias", "font"];

    private readonly List<string> lines = [];
    private readonly HashSet<(string Kind, string Name)> assetNames = [];

    public void Add(string[] newLines)
    {
        lock (lines)
        {
            foreach (var line in newLines)
            {
                var fields = line.Split('\t');
                if (!assetNames.Add((fields[0], fields[1]))) throw new ContentException(fields[1], $"two assets of the same kind ({fields[0]}) have this name");

                lines.Add(line);
            }
        }
    }

    public bool Has(string kind, string name) => assetNames.Contains((kind, name));

    public IEnumerable<string> GetNames(string kind) => assetNames.Where(name => name.Kind == kind).Select(name => name.Name);

    public byte[] ToBytes() => Encoding.UTF8.GetBytes(string.Join('\n', lines
        .OrderBy(line => Array.IndexOf(assetKindOrder, line.Split('\t')[0]))
        .ThenBy(line => line, StringComparer.Ordinal)));
}
