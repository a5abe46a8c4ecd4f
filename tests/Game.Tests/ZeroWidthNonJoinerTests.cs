using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>
/// Checks the word list with which the game inserts zero-width non-joiners into Persian text. The list, in src/Engine/Text, must contain all plurals that the
/// game uses.
/// </summary>
public sealed partial class ZeroWidthNonJoinerTests
{
    [Fact]
    public void The_word_list_contains_every_Persian_plural_that_the_game_uses()
    {
        var missingPlurals = ModuleDependencyTests.ReadGameSources()
            .SelectMany(static source => PersianPluralPattern().Matches(source.Text).Select(static match => match.Value))
            .Where(static word => word != "تنها" && PersianText.InsertZeroWidthNonJoiners(word) == word)
            .Distinct();
        Assert.Equal([], missingPlurals);
    }

    /// <summary>Finds plurals that need a zero-width non-joiner, because the ending "ها" would otherwise be joined to the letter before it.</summary>
    [GeneratedRegex(@"(?<!\p{L})\p{L}+[^\P{L}اآدذرزژو]ها(ی\p{L}*|م|ت|ش|ست)?(?!\p{L})")]
    private static partial Regex PersianPluralPattern();
}
