/*
 * Replays one fixed series of special pairs and compares the written story of the board with that
 * of a reference game, to show that effect settings, volume and drawing leave the outcome alone.
 * Each test hands the shared helper a set of assets and one change; the helper opens a new game,
 * applies the change before the first swap and returns the story. The reference is played once and
 * reused, so the tests stand or fall with games that begin identically.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Feedback;

/// <summary>What is seen, heard and felt never decides anything.</summary>
public class SameGameTests
{
    /// <summary>
    /// The pairs are played one after another in a single game. A difference after an early pair
    /// usually carries on into the later lines, so the first differing line points to the cause.
    /// </summary>
    private static readonly (ItemsTypes Dragged, ItemsTypes Partner)[] specialPairs =
    [
        (HORIZONTAL_STRIPED, PACKAGE), (PACKAGE, PACKAGE), (MARMALADE, VERTICAL_STRIPED), (MULTICOLOR, HORIZONTAL_STRIPED), (MULTICOLOR, MULTICOLOR),
        (MULTICOLOR, NONE), (MARMALADE, MARMALADE), (MULTICOLOR, MARMALADE),
    ];

    /// <summary>By the name of the case; null is a game without such settings.</summary>
    private static readonly Dictionary<string, DestructionJuiceSettings?> effectSettings = new()
    {
        ["softer"] = new() { profile = DestructionJuiceProfile.Balanced, boardShake = false },
        ["ahead of the blow"] = new() { synchronizeImpact = false, overlapDecorativeTails = false },
        ["off"] = new() { profile = DestructionJuiceProfile.Off },
        ["missing"] = null,
    };

    /// <summary>
    /// Lazy delays the reference game until a test needs it and lets one thread play it while
    /// others wait for the result.
    /// </summary>
    private static readonly Lazy<string> boardsWithoutImages = new(static () => PlaySpecialPairs(Assets.Open(AssetMode.NoPictures)));

    /// <summary>Sets off one pair after another and writes down what became of the board.</summary>
    private static string PlaySpecialPairs(Assets assets, Action? change = null)
    {
        using var game = SpecialPieceBoard.Open(assets: assets);
        game.Do(() =>
        {
            DestructionJuice.Settings = new DestructionJuiceSettings();
            // The change runs inside the world and after the defaults, so it can replace the
            // settings, even with null, or reach the world's sound and stage.
            change?.Invoke();
        });
        var story = "";
        foreach (var (dragged, partner) in specialPairs)
        {
            // The pieces are put in place again for each pair, because the previous swap has
            // changed these two cells. The colours 1 and 2 differ, so the pair doesn't match by
            // colour alone.
            game.SetPiece(4, 4, dragged, 1);
            game.SetPiece(5, 4, partner, 2);
            game.Swap(4, 4, Vector2.UnitX);
            // Settling comes before writing: the story needs an item in each cell and must not
            // catch a cascade halfway.
            game.AssertBoardSettles();
            // Each line holds type and colour for every cell, then the score and the next random
            // number. That number shows whether an effect drew from the game's generator, which
            // would change later refills even where the board still looks equal.
            story += game.Do(() => string.Concat(game.Field.squaresArray.Select(static cell =>
                $"{cell.Item!.currentType}{(cell.Item.Combinable ? cell.Item.color : 0)} "))
                + $"{LevelManager.Score} {World.Current.GameRandom.Next()}\n");
        }
        return story;
    }

    [Theory]
    [InlineData("softer")]
    [InlineData("ahead of the blow")]
    [InlineData("off")]
    [InlineData("missing")]
    public void Other_effects_make_no_difference(string which) => Assert.Equal(
        boardsWithoutImages.Value, PlaySpecialPairs(Assets.Open(AssetMode.NoPictures), () => DestructionJuice.Settings = effectSettings[which]));

    /// <summary>
    /// Only the effects volume is set to 0; the settings keep their defaults, so sound is the sole
    /// difference.
    /// </summary>
    [Fact]
    public void Silence_makes_no_difference() => Assert.Equal(
        boardsWithoutImages.Value, PlaySpecialPairs(Assets.Open(AssetMode.NoPictures), static () => World.Current.Sound.Effects.Volume = 0));

    [Fact]
    public void Being_drawn_makes_no_difference()
    {
        // The picture is cut to a corner of the board: what isn't seen costs no time.
        using var corner = SKSurface.Create(new SKImageInfo(240, 320, SKColorType.Rgba8888, SKAlphaType.Premul));
        // The expected story comes from a game without pictures, so the comparison covers loading
        // them as well as drawing them.
        Assert.Equal(boardsWithoutImages.Value, PlaySpecialPairs(Assets.Open(AssetMode.Pictures1x), () => World.Current.Stage.SetTarget(corner, null, new Vector2(720, 1280))));
    }
}
