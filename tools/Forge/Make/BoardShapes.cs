namespace Tarnvik.Forge;

/// <summary>The figure of a board, as the design draws it.</summary>
/// <param name="Rows">As in a level's file, with "." for a plain cell.</param>
/// <param name="Walls">The lines that say where walls stand.</param>
internal sealed record BoardShape(string Name, string Group, string[] Rows, string[] Walls)
{
    /// <summary>The same figure with all its plain cells flowing another way.</summary>
    public BoardShape WithFlow(char flow) => this with { Rows = [.. Rows.Select(row => row.Replace('.', flow))] };

    /// <summary>The empty board, with further lines of a level's file below its picture.</summary>
    public FieldData CreateBoard(IEnumerable<string> lines, int level = 0) =>
        LevelText.Parse(string.Join('\n', ["moves 1", "board", "cells", .. Rows, "", .. Walls, .. lines]), level).fields[0];
}

internal sealed class BoardShapes
{
    private readonly List<BoardShape> shapes = [];

    public BoardShapes(IEnumerable<string> lines)
    {
        var (head, rows, walls) = (Array.Empty<string>(), new List<string>(), new List<string>());
        foreach (var line in lines.Select(static line => line.Trim()).Append("@"))
        {
            if (line.StartsWith('@'))
            {
                if (head is [var name, _, var group, ..]) shapes.Add(new BoardShape(name, group, [.. rows], [.. walls]));
                (head, rows, walls) = (line[1..].Split(' ', StringSplitOptions.RemoveEmptyEntries), [], []);
            }
            else if (line.StartsWith('|')) walls.Add("wall " + line[1..].Trim());
            else if (line.Length > 0 && !line.StartsWith(';')) rows.Add(line);
        }
    }

    public IReadOnlyList<BoardShape> All => shapes;

    /// <summary>"boat", or "boat:>" for one that is turned.</summary>
    public BoardShape this[string name] => name.Split(':') is [var plain, [var flow]]
        ? this[plain].WithFlow(flow)
        : shapes.Find(figure => figure.Name == name) ?? throw new FormatException($"there is no figure {name}");
}
