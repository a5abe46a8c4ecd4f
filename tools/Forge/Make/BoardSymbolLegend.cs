namespace Tarnvik.Forge;

/// <summary>Describes one item on a board, parsed from a text such as "vase", "strongbox:colour=2" or "chute:striped".</summary>
/// <param name="CountsAsGoal">False if the text starts with "~". Players can then win the level without destroying the object.</param>
internal sealed record BoardItemDescription(string ItemName, string[] ItemOptions, bool CountsAsGoal)
{
    public static BoardItemDescription Parse(string text)
    {
        var parts = text.TrimStart('~').Split(':');
        return new BoardItemDescription(parts[0], parts[1..], !text.StartsWith('~'));
    }

    public string? GetOptionValue(string name) => Array.Find(ItemOptions, word => word.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}

/// <summary>Level designers draw a board with characters, such as "b" for a biscuit. This class says what each character stands for.</summary>
internal sealed class BoardSymbolLegend
{
    private static readonly string[] defaultSymbolEntries =
    [
        "s=sugar", "S=sugar2", "j=jelly", "w=wire", "W=wire2", "b=biscuit", "B=biscuit3", "c=chocolate", "p=pot", "i=iron",
        "m=marshmallow+sugar", "k=baklava", "l=liquorice", "C=cherry", "P=pistachio", "t=bomb",
        "|=upright", "-=lying", "o=wrapped", "&=bear", "*=colourbomb", "012345=sweet",
        "<=flow:left", ">=flow:right", "^=flow:up",
    ];

    /// <summary>
    /// The entry "AB=lantern" is short for "A=lantern:relay=1" and "B=lantern:relay=2". For each item, this dictionary contains the option to number and its
    /// first value.
    /// </summary>
    private static readonly Dictionary<string, (string OptionName, int FirstValue)> symbolIndexOptionsByItemName = new()
    {
        ["lantern"] = ("relay", 1), ["strongbox"] = ("colour", 0), ["sweet"] = ("colour", 0),
    };

    private readonly Dictionary<char, BoardItemDescription[]> itemsBySymbol = new() { ['.'] = [] };

    /// <param name="boardEntries">The board's own symbols, such as "V=vase" and "x=sugar+cherry". They override the default symbols.</param>
    public BoardSymbolLegend(IEnumerable<string> boardEntries)
    {
        foreach (var entry in defaultSymbolEntries.Concat(boardEntries))
        {
            if (entry.Split('=', 2) is not [var symbols, var itemTexts]) throw new FormatException($"\"{entry}\" isn't a valid property of a board");
            BoardItemDescription[] items = [.. itemTexts.Split('+').Select(BoardItemDescription.Parse)];
            if (Array.Find(items, static item => !BoardBuilder.IsKnownItem(item.ItemName)) is { } unknown)
                throw new FormatException($"unknown object {unknown.ItemName} in \"{entry}\"");
            for (var i = 0; i < symbols.Length; i++)
                itemsBySymbol[symbols[i]] = [.. items.Select(item => symbols.Length > 1 ? AddOptionFromSymbolIndex(item, i) : item)];
        }
    }

    public BoardItemDescription[] this[char symbol] => itemsBySymbol.GetValueOrDefault(symbol) ?? throw new FormatException($"the symbol {symbol} is unknown");

    private static BoardItemDescription AddOptionFromSymbolIndex(BoardItemDescription item, int symbolIndex) =>
        symbolIndexOptionsByItemName.TryGetValue(item.ItemName, out var option) && item.GetOptionValue(option.OptionName) == null
        ? item with { ItemOptions = [.. item.ItemOptions, $"{option.OptionName}={option.FirstValue + symbolIndex}"] }
        : item;
}
