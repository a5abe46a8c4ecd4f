using System.Numerics;
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Game.Tests.Level;

public class LevelFlowTests
{
    private const string Plain = """
        moves 5
        colours 5
        stars 10 20 30
        goal StarSweets 3

        board
        cells   pieces
        ......  101234
        ......  012340
        ......  123401
        ......  234012
        ......  340123
        ......  401234
        """;

    [Fact]
    public void A_level_is_won_from_its_first_touch_to_its_stored_result()
    {
        using var game = new PlayedLevel(Plain).Start();
        game.Swap(1, 1, new Vector2(0, 1));
        Assert.True(game.Reaches(GameState.Win), $"{game.State} {game.Data.TargetCounters[0].count}\n{string.Join("\n", game.Errors)}");
        Assert.Equal(PlayedLevel.Number, game.World.Store.Int("akharinMarhale"));
        Assert.Empty(game.Errors);
    }
}
