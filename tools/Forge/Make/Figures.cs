namespace Tarnvik.Forge;

/// <summary>The figures of boards, as the design draws them.</summary>
internal sealed class Figures
{
    /// <param name="Rows">As in a level's file, with "." for a plain cell.</param>
    /// <param name="Walls">The lines that say where walls stand.</param>
    public sealed record Figure(string[] Rows, string[] Walls);

    private readonly Dictionary<string, Figure> all = [];

    public Figures(string file)
    {
        var (head, rows, walls) = (Array.Empty<string>(), new List<string>(), new List<string>());
        foreach (var line in File.ReadLines(file).Select(static line => line.Trim()).Append("@"))
        {
            if (line.StartsWith('@'))
            {
                if (head.Length > 2) all[head[0]] = new Figure([.. rows], [.. walls]);
                (head, rows, walls) = (line[1..].Split(' ', StringSplitOptions.RemoveEmptyEntries), [], []);
            }
            else if (line.StartsWith('|')) walls.Add("wall " + line[1..].Trim());
            else if (line.Length > 0 && !line.StartsWith(';')) rows.Add(line);
        }
    }

    public Figure this[string name] => all.GetValueOrDefault(name) ?? throw new FormatException($"there is no figure {name}");
}
