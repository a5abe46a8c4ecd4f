/*
 * Plays the same series of special swaps under different effect settings, with the sound muted and
 * with drawing on, and demands the same text record of the game each time. One reference game,
 * played without images and with default settings, is kept in a lazy field and shared by the
 * tests. Each test then plays its own game through the same helper, passing in the one thing that
 * differs. The comparison relies on every game starting from the same board and the same random
 * state.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Feedback;

public class EffectsDoNotChangeGameplayTests
{
    /// <summary>
    /// The order matters: all pairs are played in one game, so each swap starts from the board,
    /// score and random state that the previous one left.
    /// </summary>
    private static readonly (ItemsTypes Dragged, ItemsTypes Partner)[] swappedSpecialPieces =
    [
        (HORIZONTAL_STRIPED, PACKAGE), (PACKAGE, PACKAGE), (MARMALADE, VERTICAL_STRIPED), (MULTICOLOR, HORIZONTAL_STRIPED), (MULTICOLOR, MULTICOLOR),
        (MULTICOLOR, NONE), (MARMALADE, MARMALADE), (MULTICOLOR, MARMALADE),
    ];

    /// <summary>
    /// The keys double as the test case names, since InlineData can't carry settings objects. A
    /// null value assigns null settings, which is a different case from the Off profile.
    /// </summary>
    private static readonly Dictionary<string, DestructionJuiceSettings?> effectSettingsByName = new()
    {
        ["softer"] = new() { profile = DestructionJuiceProfile.Balanced, boardShake = false },
        ["ahead of the blow"] = new() { synchronizeImpact = false, overlapDecorativeTails = false },
        ["off"] = new() { profile = DestructionJuiceProfile.Off },
        ["missing"] = null,
    };

    /// <summary>
    /// Played once, when a test first asks for it. Should that game throw, Lazy keeps the exception
    /// and each test that reads the value fails with it.
    /// </summary>
    private static readonly Lazy<string> expectedBoardHistory = new(static () => SwapSpecialPiecesAndDescribeBoards(Assets.Open(AssetLoadingMode.NoImages)));

    /// <summary>Swaps several special pieces with a neighbour. Returns the board and the score after each swap, so that two games can be compared.</summary>
    private static string SwapSpecialPiecesAndDescribeBoards(Assets assets, Action? changeSettings = null)
    {
        using var game = SpecialPieceTestBoard.Open(assets: assets);
        game.RunInWorld(() =>
        {
            // The defaults are set first, so that a change which leaves the settings alone, such
            // as muting, is compared under the same settings as the reference.
            DestructionJuice.Settings = new DestructionJuiceSettings();
            changeSettings?.Invoke();
        });
        var boardHistory = "";
        foreach (var (dragged, partner) in swappedSpecialPieces)
        {
            game.SetPiece(4, 4, dragged, 1);
            game.SetPiece(5, 4, partner, 2);
            game.Swap(4, 4, Vector2.UnitX);
            // The record may only be written once the board is at rest: it reads an item from
            // every cell, and a cascade still running would make the text depend on timing.
            game.AssertBoardSettles();
            // The colour is written only for combinable pieces, with 0 for the others. The number
            // drawn from the gameplay random generator reveals an effect that used up random
            // numbers even if board and score still agree.
            boardHistory += game.RunInWorld(() => string.Concat(game.Field.squaresArray.Select(static cell =>
                $"{cell.Item!.currentType}{(cell.Item.Combinable ? cell.Item.color : 0)} "))
                + $"{LevelManager.Score} {World.Current.GameplayRandom.NextULong()}\n");
        }
        return boardHistory;
    }

    [Theory]
    [InlineData("softer")]
    [InlineData("ahead of the blow")]
    [InlineData("off")]
    [InlineData("missing")]
    public void Changing_the_effect_settings_does_not_change_the_game_result(string settingsName) => Assert.Equal(
        expectedBoardHistory.Value,
        SwapSpecialPiecesAndDescribeBoards(Assets.Open(AssetLoadingMode.NoImages), () => DestructionJuice.Settings = effectSettingsByName[settingsName]));

    [Fact]
    public void Muting_the_sound_does_not_change_the_game_result() => Assert.Equal(
        expectedBoardHistory.Value,
        SwapSpecialPiecesAndDescribeBoards(Assets.Open(AssetLoadingMode.NoImages), static () => World.Current.SoundPlayer.EffectsGroup.Volume = 0));

    [Fact]
    public void Drawing_the_board_does_not_change_the_game_result()
    {
        // To save time, draw only a corner of the screen.
        using var surface = SKSurface.Create(new SKImageInfo(240, 320, SKColorType.Rgba8888, SKAlphaType.Premul));
        // The reference has no images while this game loads them and renders to a surface, so
        // loading and drawing are both covered by the comparison.
        Assert.Equal(expectedBoardHistory.Value,
            SwapSpecialPiecesAndDescribeBoards(
                Assets.Open(AssetLoadingMode.Images1x), () => World.Current.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280))));
    }
}
