using System.Text;

namespace Press;

/// <summary>
/// The list that the game reads first. One line a thing, its parts between tabs:
/// <code>
/// sheet  NAME  WIDTH  HEIGHT                                               at 1x; the file for 2x is twice as large
/// sprite NAME  SHEET  X Y WIDTH HEIGHT  SIZE_X SIZE_Y  UNIT  PIVOT_X PIVOT_Y  LEFT TOP RIGHT BOTTOM
/// sound  NAME  FILE   SECONDS  CHANNELS  RATE
/// text   NAME  START  LENGTH                                               in texts.bin
/// alias  NAME  KIND   TARGET
/// font   FILE  LATIN_FILE                                                  the second has Latin figures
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
                if (!assetNames.Add((fields[0], fields[1]))) throw new ContentException(fields[1], $"there are two assets ({fields[0]}) of this name");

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
