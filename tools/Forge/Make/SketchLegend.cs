namespace Tarnvik.Forge;

/// <summary>One thing that a sign puts on its cell: "vase", "~nougat", "strongbox:colour=2", "chute:striped".</summary>
/// <param name="IsGoal">False for an object that only stands in the way.</param>
internal sealed record SketchItem(string Name, string[] Options, bool IsGoal)
{
    public static SketchItem Parse(string text)
    {
        var parts = text.TrimStart('~').Split(':');
        return new SketchItem(parts[0], parts[1..], !text.StartsWith('~'));
    }

    public string? GetOption(string name) => Array.Find(Options, word => word.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}

/// <summary>What the signs of a sketch mean.</summary>
internal sealed class SketchLegend
{
    private static readonly string[] defaultEntries =
    [
        "s=sugar", "S=sugar2", "j=jelly", "w=wire", "W=wire2", "b=biscuit", "B=biscuit3", "c=chocolate", "p=pot", "i=iron",
        "m=marshmallow+sugar", "k=baklava", "l=liquorice", "C=cherry", "P=pistachio", "t=bomb",
        "|=upright", "-=lying", "o=wrapped", "&=bear", "*=colourbomb", "012345=sweet",
        "<=flow:left", ">=flow:right", "^=flow:up",
    ];

    /// <summary>Where several signs mean the same, this counts up from sign to sign: "ABC=lantern" burn in that order.</summary>
    private static readonly Dictionary<string, (string Word, int First)> numberedItems = new()
    {
        ["lantern"] = ("relay", 1), ["strongbox"] = ("colour", 0), ["sweet"] = ("colour", 0),
    };

    private readonly Dictionary<char, SketchItem[]> itemsBySign = new() { ['.'] = [] };

    /// <param name="own">Such as "V=vase" and "x=sugar+cherry"; they go before the common ones.</param>
    public SketchLegend(IEnumerable<string> own)
    {
        foreach (var entry in defaultEntries.Concat(own))
        {
            if (entry.Split('=', 2) is not [var signs, var things]) throw new FormatException($"\"{entry}\" says nothing about a board");
            for (var i = 0; i < signs.Length; i++)
                itemsBySign[signs[i]] = [.. things.Split('+').Select(SketchItem.Parse).Select(thing => signs.Length > 1 ? WithNumber(thing, i) : thing)];
        }
    }

    public SketchItem[] this[char sign] => itemsBySign.GetValueOrDefault(sign) ?? throw new FormatException($"the sign {sign} means nothing");

    private static SketchItem WithNumber(SketchItem thing, int index) => numberedItems.TryGetValue(thing.Name, out var count) && thing.GetOption(count.Word) == null
        ? thing with { Options = [.. thing.Options, $"{count.Word}={count.First + index}"] }
        : thing;
}
