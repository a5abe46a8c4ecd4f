using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The rules of the secret recipe, a puzzle in which the player guesses three of five sweets and their order.</summary>
public static partial class TrioCore
{
    public const int RecipeSymbolCount = 5, RecipeLength = 3;

    public static OperationResult Score(int[] answer, int[] guess)
    {
        var exact = answer.Zip(guess).Count(static both => both.First == both.Second);
        return CreateSuccess("guess") with { exact = exact, misplaced = guess.Count(answer.Contains) - exact };
    }

    /// <summary>Checks a guess. This uses up one of the player's moves. Invalid and repeated guesses are refused and cost nothing.</summary>
    public static OperationResult Submit(RunState run, int[]? guess, long time)
    {
        if (!Active(run, PuzzleKind.SecretRecipe, time)) return CreateRefusal("expired");
        if (guess == null || !IsValidRecipe(guess)) return CreateRefusal("invalidGuess");
        if (run.guesses.Exists(earlier => earlier.symbols.SequenceEqual(guess))) return CreateRefusal("duplicateGuess");
        if (run.currency <= 0) return CreateRefusal("noCurrency");
        var score = Score(run.answer, guess);
        run.currency--;
        run.guesses.Add(new GuessRecord { symbols = [.. guess], exact = score.exact, misplaced = score.misplaced });
        run.revision++;
        if (score.exact < RecipeLength) return score;
        Win(run);
        return score with { code = "solved" };
    }

    private static void SetUpSecretPuzzle(RunState run, uint shuffleSeed)
    {
        run.answer = Shuffle([0, 1, 2, 3, 4], shuffleSeed)[..RecipeLength];
        run.guesses.Clear();
    }

    private static bool IsValidRecipe(int[]? symbols) =>
        symbols is { Length: RecipeLength } && symbols.All(static symbol => symbol is >= 0 and < RecipeSymbolCount) && AreAllDistinct(symbols);

    private static bool IsSecretStateValid(RunState run) =>
        IsValidRecipe(run.answer) && run.guesses != null && run.guesses.TrueForAll(static guess => IsValidRecipe(guess?.symbols));
}
