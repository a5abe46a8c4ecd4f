using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>
/// The game's texts are written without half-spaces (the narrow gaps within Persian words). The game inserts them when it draws a text, with the help of a word
/// list in src/Engine/Text. That list must contain all plurals that the game uses.
/// </summary>
public sealed partial class PersianHalfSpaceTests
{
    [Fact]
    public void The_half_space_list_contains_every_Persian_plural_that_the_game_uses()
    {
        var missingPlurals = ModuleDependencyTests.ReadGameSources()
            .SelectMany(static source => PersianPluralPattern().Matches(source.Text).Select(static match => match.Value))
            .Where(static word => word != "تنها" && PersianText.InsertZeroWidthNonJoiners(word) == word)
            .Distinct();
        Assert.Equal([], missingPlurals);
    }

    /// <summary>Finds plurals that need a half-space before the ending "ها". Letters that never join the next one need none.</summary>
    [GeneratedRegex(@"(?<!\p{L})\p{L}+[^\P{L}اآدذرزژو]ها(ی\p{L}*|م|ت|ش|ست)?(?!\p{L})")]
    private static partial Regex PersianPluralPattern();
}
