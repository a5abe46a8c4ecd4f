namespace Tarnvik.Forge;

/// <summary>One thing that a sign puts on its cell: "vase", "~nougat", "strongbox:colour=2", "chute:striped".</summary>
/// <param name="IsGoal">False for an object that only stands in the way.</param>
internal sealed record Thing(string Name, string[] Words, bool IsGoal)
{
    public static Thing Read(string text)
    {
        var parts = text.TrimStart('~').Split(':');
        return new Thing(parts[0], parts[1..], !text.StartsWith('~'));
    }

    public string? Word(string name) => Array.Find(Words, word => word.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}

/// <summary>What the signs of a sketch mean.</summary>
internal sealed class Legend
{
    private static readonly string[] common =
    [
        "s=sugar", "S=sugar2", "j=jelly", "w=wire", "W=wire2", "b=biscuit", "B=biscuit3", "c=chocolate", "p=pot", "i=iron",
        "m=marshmallow+sugar", "k=baklava", "l=liquorice", "C=cherry", "P=pistachio", "t=bomb",
        "|=upright", "-=lying", "o=wrapped", "&=bear", "*=colourbomb", "012345=sweet",
        "<=flow:left", ">=flow:right", "^=flow:up",
    ];

    /// <summary>Where several signs mean the same, this counts up from sign to sign: "ABC=lantern" burn in that order.</summary>
    private static readonly Dictionary<string, (string Word, int First)> counted = new()
    {
        ["lantern"] = ("relay", 1), ["strongbox"] = ("colour", 0), ["sweet"] = ("colour", 0),
    };

    private readonly Dictionary<char, Thing[]> meanings = new() { ['.'] = [] };

    /// <param name="own">Such as "V=vase" and "x=sugar+cherry"; they go before the common ones.</param>
    public Legend(IEnumerable<string> own)
    {
        foreach (var entry in common.Concat(own))
        {
            if (entry.Split('=', 2) is not [var signs, var things]) throw new FormatException($"\"{entry}\" says nothing about a board");
            for (var i = 0; i < signs.Length; i++)
                meanings[signs[i]] = [.. things.Split('+').Select(Thing.Read).Select(thing => signs.Length > 1 ? Counted(thing, i) : thing)];
        }
    }

    public Thing[] this[char sign] => meanings.GetValueOrDefault(sign) ?? throw new FormatException($"the sign {sign} means nothing");

    private static Thing Counted(Thing thing, int index) => counted.TryGetValue(thing.Name, out var count) && thing.Word(count.Word) == null
        ? thing with { Words = [.. thing.Words, $"{count.Word}={count.First + index}"] }
        : thing;
}
