namespace Press;

/// <summary>
/// Reads assets.txt: lines of "KIND  GAME'S OWN NAME = NAME HERE". A star at the end of both names stands for everything below a path.
/// </summary>
internal static class AliasTable
{
    private static readonly string[] Kinds = ["sprite", "sound", "text"];

    public static void Apply(string file, AssetIndex index)
    {
        foreach (var (number, line) in File.ReadAllLines(file).Index())
        {
            var content = line.Split('#')[0];
            if (string.IsNullOrWhiteSpace(content))
            {
                continue;
            }

            if (content.Split(['=', ' '], StringSplitOptions.RemoveEmptyEntries) is not [var kind, var own, var here] || !Kinds.Contains(kind))
            {
                throw new ContentException($"{file}({number + 1})", "\"sprite|sound|text GAME'S-NAME = NAME\" expected");
            }

            index.Add([.. Pairs(kind, own, here, index).Select(pair => $"alias\t{pair.Own}\t{kind}\t{pair.Here}")]);
        }
    }

    private static (string Own, string Here)[] Pairs(string kind, string own, string here, AssetIndex index)
    {
        if (here.EndsWith('*'))
        {
            return [.. index.Names(kind).Where(name => name.StartsWith(here[..^1], StringComparison.Ordinal))
                .Select(name => (own[..^1] + name[(here.Length - 1)..], name))];
        }

        return index.Has(kind, here) ? [(own, here)] : throw new ContentException("assets.txt", $"{own}: there is no {kind} {here}");
    }
}
