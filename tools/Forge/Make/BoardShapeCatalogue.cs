namespace Tarnvik.Forge;

/// <summary>The figure of a board, as the design draws it.</summary>
/// <param name="Rows">As in a level's file, with "." for a plain cell.</param>
/// <param name="WallLines">The lines that say where walls stand.</param>
internal sealed record BoardShape(string Name, string GroupName, string[] Rows, string[] WallLines)
{
    /// <summary>The same figure with all its plain cells flowing another way.</summary>
    public BoardShape WithFallDirection(char directionSymbol) => this with { Rows = [.. Rows.Select(row => row.Replace('.', directionSymbol))] };

    /// <summary>The empty board, with further lines of a level's file below its picture.</summary>
    public FieldData CreateEmptyBoard(IEnumerable<string> extraLines, int levelNumber = 0) =>
        LevelFileFormat.Parse(string.Join('\n', ["moves 1", "board", "cells", .. Rows, "", .. WallLines, .. extraLines]), levelNumber).fields[0];
}

internal sealed class BoardShapeCatalogue
{
    private readonly List<BoardShape> shapes = [];

    public BoardShapeCatalogue(IEnumerable<string> lines)
    {
        var (headerWords, rows, walls) = (Array.Empty<string>(), new List<string>(), new List<string>());
        foreach (var line in lines.Select(static line => line.Trim()).Append("@"))
        {
            if (line.StartsWith('@'))
            {
                if (headerWords is [var name, _, var group, ..]) shapes.Add(new BoardShape(name, group, [.. rows], [.. walls]));
                (headerWords, rows, walls) = (line[1..].Split(' ', StringSplitOptions.RemoveEmptyEntries), [], []);
            }
            else if (line.StartsWith('|')) walls.Add("wall " + line[1..].Trim());
            else if (line.Length > 0 && !line.StartsWith(';')) rows.Add(line);
        }
    }

    public IReadOnlyList<BoardShape> AllShapes => shapes;

    /// <summary>"boat", or "boat:>" for one that is turned.</summary>
    public BoardShape this[string name] => name.Split(':') is [var shapeName, [var directionSymbol]]
        ? this[shapeName].WithFallDirection(directionSymbol)
        : shapes.Find(shape => shape.Name == name) ?? throw new FormatException($"there is no figure {name}");
}
