using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>Texts are written without half-spaces. The list of src/Engine/Text has to know their words, or they are drawn as one.</summary>
public sealed partial class PersianHalfSpaceTests
{
    [Fact]
    public void The_half_space_list_contains_every_Persian_plural_that_the_game_uses()
    {
        var missingPlurals = ModuleDependencyTests.ReadGameSources()
            .SelectMany(static source => PersianPluralPattern().Matches(source.Text).Select(static match => match.Value))
            .Where(static word => word != "تنها" && PersianText.InsertHalfSpaces(word) == word)
            .Distinct();
        Assert.Equal([], missingPlurals);
    }

    /// <summary>After a letter that would join the ending.</summary>
    [GeneratedRegex(@"(?<!\p{L})\p{L}+[^\P{L}اآدذرزژو]ها(ی\p{L}*|م|ت|ش|ست)?(?!\p{L})")]
    private static partial Regex PersianPluralPattern();
}
