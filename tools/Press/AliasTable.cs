namespace Press;

/// <summary>Reads assets.txt, which explains itself.</summary>
internal static class AliasTable
{
    private static readonly string[] assetKinds = ["sprite", "sound", "text"];

    public static void Apply(string file, AssetIndex index)
    {
        foreach (var (number, line) in File.ReadAllLines(file).Index())
        {
            try
            {
                Apply(line.Split('#')[0].Split(['=', ' '], StringSplitOptions.RemoveEmptyEntries), index);
            }
            catch (FormatException error)
            {
                throw new ContentException($"{file}({number + 1})", error.Message, error);
            }
        }
    }

    private static void Apply(string[] words, AssetIndex index)
    {
        if (words.Length == 0) return;

        if (words is not [var kind, var own, var here] || !assetKinds.Contains(kind))
        {
            throw new FormatException($"\"{string.Join(" or ", assetKinds)} GAME'S-NAME = NAME\" expected");
        }

        var pairs = here.EndsWith('*')
            ? index.NamesOf(kind).Where(name => name.StartsWith(here[..^1], StringComparison.Ordinal)).Select(name => (own[..^1] + name[(here.Length - 1)..], name))
            : index.Has(kind, here) ? [(own, here)] : throw new FormatException($"there is no {kind} {here}");
        index.Add([.. pairs.Select(pair => $"alias\t{pair.Item1}\t{kind}\t{pair.Item2}")]);
    }
}
