using System.Globalization;
using System.IO.Enumeration;

namespace Press;

/// <summary>An SVG file, and how the game uses the drawing.</summary>
/// <param name="Pivot">The point of the drawing that is placed at an object's position. Two numbers from 0 to 1, measured from the lower left corner.</param>
/// <param name="Border">The widths of the left, top, right and bottom border, which keep their size if the drawing is stretched.</param>
internal sealed record SvgDrawing(string File, string Pivot, string Border)
{
    public string Name { get; init; } = Path.GetFileNameWithoutExtension(File);
}

/// <summary>The drawings that are put on one sprite sheet, and their scale.</summary>
/// <param name="PixelsPerUnit">The resolution of the sprites, in pixels per SVG unit. It applies to a window of 720 x 1280 pixels.</param>
/// <param name="UnitsPerWorldUnit">The number of SVG units that correspond to one unit in the game's world.</param>
internal sealed record SpriteSheetDefinition(string Name, float PixelsPerUnit, float UnitsPerWorldUnit, SvgDrawing[] Drawings)
{
    public string[] Files => [.. Drawings.Select(drawing => drawing.File)];

    public override string ToString() =>
        string.Join(' ', Drawings.Select(drawing => drawing with { File = drawing.Name }).Cast<object>().Prepend((Name, PixelsPerUnit, UnitsPerWorldUnit)));
}

/// <summary>Reads art/sheets.txt, which says on which sprite sheet each drawing is put. The comment at the top of that file explains its format.</summary>
internal sealed class SpriteSheetDefinitionFile
{
    private readonly string definitionFilePath;
    private readonly string artFolder;
    private readonly string[] allDrawingFiles;
    private readonly HashSet<string> unusedDrawingFiles;
    private readonly List<SpriteSheetDefinition> sheets = [];
    private readonly Dictionary<string, string> bordersByDrawing = [];
    private readonly Dictionary<string, string> pivotsByDrawing = [];

    private SpriteSheetDefinitionFile(string contentFolder)
    {
        artFolder = Path.Combine(contentFolder, "art");
        definitionFilePath = Path.Combine(artFolder, "sheets.txt");
        // These options skip hidden files. Some text editors put such files beside a drawing while it is edited.
        var searchOptions = new EnumerationOptions { RecurseSubdirectories = true };
        allDrawingFiles = [.. Directory.GetFiles(artFolder, "*.svg", searchOptions).Order(StringComparer.Ordinal)];
        unusedDrawingFiles = [.. allDrawingFiles];
    }

    public IReadOnlyList<SpriteSheetDefinition> Sheets => sheets;

    public static SpriteSheetDefinitionFile Read(string contentFolder)
    {
        var definitionFile = new SpriteSheetDefinitionFile(contentFolder);
        var lines = File.ReadAllLines(definitionFile.definitionFilePath).Select(line => line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .ToArray();
        // First read the lines about single drawings ("border" and "pivot"), because the lines about sheets use their values.
        foreach (var (number, line) in lines.Index().OrderBy(line => line.Item is ["sheet" or "each" or "kinds" or "again", ..]))
        {
            try
            {
                definitionFile.ParseLine(line);
            }
            catch (FormatException error)
            {
                throw new ContentException($"{definitionFile.definitionFilePath}({number + 1})", error.Message, error);
            }
        }

        definitionFile.CheckForUnusedOrUnknownDrawings();
        return definitionFile;
    }

    private static float ParseNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private void ParseLine(string[] line)
    {
        switch (line)
        {
            case []:
                break;
            case ["sheet", var name, var density, var unit, .. { Length: > 0 } patterns]:
                sheets.Add(new(name, ParseNumber(density), ParseNumber(unit), [.. patterns.SelectMany(TakeUnusedDrawings)]));
                break;
            case ["each", var density, var unit, .. var patterns]:
                sheets.AddRange(patterns.SelectMany(TakeUnusedDrawings)
                    .Select(drawing => new SpriteSheetDefinition(drawing.Name, ParseNumber(density), ParseNumber(unit), [drawing])));
                break;
            case ["kinds", var density, var unit, .. var patterns]:
                var kinds = patterns.SelectMany(TakeUnusedDrawings).GroupBy(static drawing => drawing.Name.Split('_')[0]);
                sheets.AddRange(kinds.Select(kind => new SpriteSheetDefinition(kind.Key, ParseNumber(density), ParseNumber(unit), [.. kind])));
                break;
            case ["again", var name, var density, var unit, .. { Length: > 0 } patterns]:
                var second = patterns.SelectMany(pattern => MatchDrawings(allDrawingFiles, pattern))
                    .Select(drawing => drawing with { Name = $"{name}/{drawing.Name}" });
                sheets.Add(new(name, ParseNumber(density), ParseNumber(unit), [.. second]));
                break;
            case ["border", var l, var t, var r, var b, .. var names]:
                StoreNumbersForDrawings(bordersByDrawing, names, [l, t, r, b]);
                break;
            case ["pivot", var x, var y, .. var names]:
                StoreNumbersForDrawings(pivotsByDrawing, names, [x, y]);
                break;
            default:
                throw new FormatException($"\"{line[0]}\" is unknown, or it has too few values");
        }
    }

    private static void StoreNumbersForDrawings(Dictionary<string, string> numbersByDrawing, string[] names, string[] numbers)
    {
        Array.ForEach(numbers, number => ParseNumber(number));
        foreach (var name in names)
        {
            if (!numbersByDrawing.TryAdd(name, string.Join('\t', numbers))) throw new FormatException($"an earlier line has already set this for {name}");
        }
    }

    private SvgDrawing[] TakeUnusedDrawings(string pattern)
    {
        var matches = MatchDrawings(unusedDrawingFiles, pattern);
        unusedDrawingFiles.ExceptWith(matches.Select(static drawing => drawing.File));
        return matches;
    }

    private SvgDrawing[] MatchDrawings(IEnumerable<string> files, string pattern)
    {
        var matches = files.Where(path => FileSystemName.MatchesSimpleExpression(
            pattern + ".svg", Path.GetRelativePath(artFolder, path).Replace('\\', '/'), ignoreCase: false)).ToArray();
        if (matches.Length == 0) throw new FormatException($"no unused drawing matches {pattern}");

        return [.. matches.Select(path => Path.GetFileNameWithoutExtension(path)).Zip(matches, (name, path) =>
            new SvgDrawing(path, pivotsByDrawing.GetValueOrDefault(name, "0.5\t0.5"), bordersByDrawing.GetValueOrDefault(name, "0\t0\t0\t0")))];
    }

    private void CheckForUnusedOrUnknownDrawings()
    {
        if (unusedDrawingFiles.Count > 0) throw new ContentException(unusedDrawingFiles.First(), "sheets.txt doesn't assign this drawing to a sheet");

        var drawings = sheets.SelectMany(sheet => sheet.Drawings).Select(drawing => drawing.Name).ToHashSet();
        if (bordersByDrawing.Keys.Concat(pivotsByDrawing.Keys).FirstOrDefault(name => !drawings.Contains(name)) is { } unknown)
        {
            throw new ContentException(definitionFilePath, $"unknown drawing {unknown}");
        }
    }
}
