using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>Texts are written without half-spaces. The list of src/Engine/Text has to know their words, or they are drawn as one.</summary>
public sealed partial class HalfSpaceTests
{
    [Fact]
    public void The_list_knows_every_plural()
    {
        var unknown = StoreyTests.ReadGameSources()
            .SelectMany(static source => PluralPattern().Matches(source.Text).Select(static match => match.Value))
            .Where(static word => word != "تنها" && PersianText.WithHalfSpaces(word) == word)
            .Distinct();
        Assert.Equal([], unknown);
    }

    /// <summary>After a letter that would join the ending.</summary>
    [GeneratedRegex(@"(?<!\p{L})\p{L}+[^\P{L}اآدذرزژو]ها(ی\p{L}*|م|ت|ش|ست)?(?!\p{L})")]
    private static partial Regex PluralPattern();
}
