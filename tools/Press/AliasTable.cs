/*
 * Checks each line of the alias file against the index and adds the resulting names to it as
 * tab-separated entries. The first invalid line stops the work with an error that names the file
 * and line; aliases from earlier lines are in the index by then.
 */
namespace Press;

/// <summary>
/// Reads assets.txt, which defines additional names under which the game can load images, sounds and texts. The comment at the top of that file explains its
/// format.
/// </summary>
internal static class AliasTable
{
    private static readonly string[] assetKinds = ["sprite", "sound", "text"];

    public static void Apply(string aliasFile, AssetIndex index)
    {
        foreach (var (number, line) in File.ReadAllLines(aliasFile).Index())
        {
            try
            {
                Apply(line.Split('#')[0].Split(['=', ' '], StringSplitOptions.RemoveEmptyEntries), index);
            }
            catch (FormatException error)
            {
                throw new ContentException($"{aliasFile}({number + 1})", error.Message, error);
            }
        }
    }

    private static void Apply(string[] fields, AssetIndex index)
    {
        if (fields.Length == 0) return;

        if (fields is not [var kind, var gameName, var assetName] || !assetKinds.Contains(kind))
        {
            throw new FormatException($"\"{string.Join(" or ", assetKinds)} NAME-IN-GAME = NAME\" expected");
        }

        // With "ui_* = menu_*", the asset menu_play gets the name ui_play. The last character of
        // the game name is cut off unchecked, so it must be a star too.
        var aliases = assetName.EndsWith('*')
            ? index.GetNames(kind).Where(name => name.StartsWith(assetName[..^1], StringComparison.Ordinal))
                .Select(name => (gameName[..^1] + name[(assetName.Length - 1)..], name))
            : index.Has(kind, assetName) ? [(gameName, assetName)] : throw new FormatException($"unknown {kind} {assetName}");
        // The list is completed before Add is called, so the index isn't changed while its names
        // are being read.
        index.Add([.. aliases.Select(pair => $"alias\t{pair.Item1}\t{kind}\t{pair.Item2}")]);
    }
}
