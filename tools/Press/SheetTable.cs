/*
 * Turns art/sheets.txt into sheet plans that say which drawings share a sheet, at what scale, and
 * with which pivots and borders. Read lists the SVG files, passes each line to Take, and ends with
 * Check. Sheet lines get their drawings through Find, which removes them from a shared set, so a
 * drawing goes to the first line that claims it; only "again" lines may reuse one. Pivots and
 * borders must be known before that, because Match copies them into each Drawing.
 */
using System.Globalization;
using System.IO.Enumeration;

namespace Press;

/// <summary>One SVG file and how it is to be used.</summary>
/// <param name="Pivot">Right and up from the lower left corner, 0..1.</param>
/// <param name="Border">Left, top, right, bottom: what keeps its size when the picture is stretched.</param>
internal sealed record Drawing(string File, string Pivot, string Border)
{
    /// <summary>
    /// Computed from File at construction only; a copy made using "with" keeps it even if File
    /// changes.
    /// </summary>
    public string Name { get; init; } = Path.GetFileNameWithoutExtension(File);
}

/// <param name="Density">Pixels for each unit of the drawing, for a window of 720 x 1280.</param>
/// <param name="Unit">Units of the drawing for one unit of the game's world.</param>
internal sealed record SheetPlan(string Name, float Density, float Unit, Drawing[] Drawings)
{
    public string[] Files => [.. Drawings.Select(drawing => drawing.File)];

    /// <summary>
    /// A record would print the array as a mere type name, so the drawings are written out here.
    /// Replacing File by the name keeps folder paths out of the text.
    /// </summary>
    public override string ToString() =>
        string.Join(' ', Drawings.Select(drawing => drawing with { File = drawing.Name }).Cast<object>().Prepend((Name, Density, Unit)));
}

/// <summary>Reads art/sheets.txt, which explains itself.</summary>
internal sealed class SheetTable
{
    private readonly string file;
    private readonly string art;
    private readonly string[] all;
    private readonly HashSet<string> left;
    private readonly List<SheetPlan> sheets = [];
    /// <summary>
    /// Keys are file names without folder or extension; values are the numbers joined by tabs.
    /// </summary>
    private readonly Dictionary<string, string> borders = [];
    private readonly Dictionary<string, string> pivots = [];

    private SheetTable(string content)
    {
        art = Path.Combine(content, "art");
        file = Path.Combine(art, "sheets.txt");
        all = [.. Directory.GetFiles(art, "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
        left = [.. all];
    }

    public IReadOnlyList<SheetPlan> Sheets => sheets;

    public static SheetTable Read(string content)
    {
        var table = new SheetTable(content);
        var lines = File.ReadAllLines(table.file).Select(line => line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToArray();
        // What is said of single drawings comes first, as the sheets need it.
        foreach (var (number, line) in lines.Index().OrderBy(line => line.Item is ["sheet" or "each" or "kinds" or "again", ..]))
        {
            try
            {
                table.Take(line);
            }
            catch (FormatException error)
            {
                throw new ContentException($"{table.file}({number + 1})", error.Message, error);
            }
        }

        table.Check();
        return table;
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private void Take(string[] line)
    {
        switch (line)
        {
            case []:
                break;
            case ["sheet", var name, var density, var unit, .. var patterns]:
                sheets.Add(new(name, Number(density), Number(unit), [.. patterns.SelectMany(Find)]));
                break;
            case ["each", var density, var unit, .. var patterns]:
                sheets.AddRange(patterns.SelectMany(Find).Select(drawing => new SheetPlan(drawing.Name, Number(density), Number(unit), [drawing])));
                break;
            case ["kinds", var density, var unit, .. var patterns]:
                // The drawings bird_red and bird_blue go to one sheet, bird. A name without an
                // underscore is its own kind.
                var kinds = patterns.SelectMany(Find).GroupBy(static drawing => drawing.Name.Split('_')[0]);
                sheets.AddRange(kinds.Select(kind => new SheetPlan(kind.Key, Number(density), Number(unit), [.. kind])));
                break;
            case ["again", var name, var density, var unit, .. var patterns]:
                // Searches all files and leaves the unclaimed set alone. The prefix tells the
                // copies apart: coin on the sheet hud becomes hud/coin, but keeps the pivot and
                // border noted for coin.
                var second = patterns.SelectMany(pattern => Match(all, pattern)).Select(drawing => drawing with { Name = $"{name}/{drawing.Name}" });
                sheets.Add(new(name, Number(density), Number(unit), [.. second]));
                break;
            case ["border", var l, var t, var r, var b, .. var names]:
                Note(borders, names, [l, t, r, b]);
                break;
            case ["pivot", var x, var y, .. var names]:
                Note(pivots, names, [x, y]);
                break;
            default:
                throw new FormatException($"\"{line[0]}\" is not understood, or something is missing behind it");
        }
    }

    private static void Note(Dictionary<string, string> notes, string[] names, string[] numbers)
    {
        // Parsed only to reject bad numbers while the line is known; the text is stored as
        // written.
        Array.ForEach(numbers, number => Number(number));
        foreach (var name in names) notes.Add(name, string.Join('\t', numbers));
    }

    /// <summary>The drawings of a pattern that no earlier line has taken.</summary>
    private Drawing[] Find(string pattern)
    {
        // Match returns a finished array, so the set isn't being enumerated when it shrinks.
        var found = Match(left, pattern);
        left.ExceptWith(found.Select(static drawing => drawing.File));
        return found;
    }

    private Drawing[] Match(IEnumerable<string> files, string pattern)
    {
        var found = files.Where(path => FileSystemName.MatchesSimpleExpression(
            pattern + ".svg", Path.GetRelativePath(art, path).Replace('\\', '/'), ignoreCase: false)).ToArray();
        if (found.Length == 0) throw new FormatException($"no drawing is left for {pattern}");

        return [.. found.Select(path => Path.GetFileNameWithoutExtension(path)).Zip(found, (name, path) =>
            new Drawing(path, pivots.GetValueOrDefault(name, "0.5\t0.5"), borders.GetValueOrDefault(name, "0\t0\t0\t0")))];
    }

    private void Check()
    {
        if (left.Count > 0) throw new ContentException(left.First(), "sheets.txt names no sheet for this drawing");

        // At this point each file has gone through Find under its plain name, so prefixed copies
        // from "again" lines can't make a noted name look unknown.
        var drawings = sheets.SelectMany(sheet => sheet.Drawings).Select(drawing => drawing.Name).ToHashSet();
        if (borders.Keys.Concat(pivots.Keys).FirstOrDefault(name => !drawings.Contains(name)) is { } unknown)
        {
            throw new ContentException(file, $"there is no drawing {unknown}");
        }
    }
}
