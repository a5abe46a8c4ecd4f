using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>One thing that a recipe puts on a board: "vase*3@twins:hits=2", "~wire@gate", "sugar=20@mid", "hearts:40".</summary>
/// <param name="Name">What it is.</param>
/// <param name="Number">How many; 0 for what the region holds, or for what suits the level.</param>
/// <param name="Place">The name of a region.</param>
/// <param name="Words">What the level's file says about it besides.</param>
/// <param name="IsGoal">False for what only stands in the way.</param>
internal sealed record Ingredient(string Name, int Number, string Place, string[] Words, bool IsGoal)
{
    public static Ingredient Read(string text)
    {
        var goal = !text.StartsWith('~');
        var parts = text.TrimStart('~').Split(':');
        var (what, place) = parts[0].Split('@') is [var first, var second] ? (first, second) : (parts[0], "");
        var named = what.Split('*', '=');
        var number = named.Length > 1 ? int.Parse(named[1], CultureInfo.InvariantCulture) : 0;
        return new Ingredient(named[0], number, place, parts[1..], goal);
    }

    public string? Word(string name) => Words.FirstOrDefault(word => word.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}

internal sealed record BoardRecipe(string Figure, IReadOnlyList<Ingredient> Things);

/// <summary>
/// How a level is made, in one line: its number, its colours, its figure and what lies there; "/" begins the next board,
/// and behind ";" stands the idea.
/// <code>53 5 round-tray vase*3@mid ; Three vases in the middle, with room on all sides.</code>
/// </summary>
internal sealed record Recipe(int Level, int Colours, IReadOnlyList<BoardRecipe> Boards, string Idea)
{
    public static IEnumerable<Recipe> ReadAll(string file)
    {
        foreach (var line in File.ReadLines(file))
        {
            var parts = line.Split(';', 2);
            var words = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            Recipe recipe;
            try
            {
                recipe = Read(words, parts.Length > 1 ? parts[1].Trim() : "");
            }
            catch (FormatException error)
            {
                throw new FormatException($"{line}: {error.Message}", error);
            }
            yield return recipe;
        }
    }

    private static Recipe Read(string[] words, string idea)
    {
        var boards = new List<BoardRecipe>();
        List<string> rest = [.. words[2..]];
        while (rest.Count > 0)
        {
            var end = rest.IndexOf("/");
            var own = end < 0 ? rest : rest.GetRange(0, end);
            boards.Add(new BoardRecipe(own[0], [.. own.Skip(1).Select(Ingredient.Read)]));
            rest = end < 0 ? [] : rest.GetRange(end + 1, rest.Count - end - 1);
        }
        return new Recipe(int.Parse(words[0], CultureInfo.InvariantCulture), int.Parse(words[1], CultureInfo.InvariantCulture), boards, idea);
    }
}
