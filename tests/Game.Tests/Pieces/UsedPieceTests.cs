using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>Pieces come back from their pool within a frame, while others may still think of them as what they were.</summary>
public class UsedPieceTests
{
    private const int Swipes = 200;

    private static readonly Vector2[] ways = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    [Theory]
    [InlineData(19)]
    [InlineData(25)]
    [InlineData(97)]
    [InlineData(401)]
    public void Used_pieces_play_like_new_ones(int level) => Assert.Equal(Play(level, allNew: true), Play(level, allNew: false));

    /// <summary>A hand that hardly waits for the board. Writes down the board after each swipe.</summary>
    private static string Play(int level, bool allNew)
    {
        using var game = new PlayedLevel(Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{level}")!, level);
        game.Do(() => ObjectPooler.Instance.MakesAllAnew = allNew);
        game.Start();
        var dice = new RandomStream((ulong)level);
        var search = new MoveSearch();
        var story = "";
        for (var swipe = 0; swipe < Swipes; swipe++)
        {
            // The level never ends.
            game.Data.limit = 20;
            foreach (var goal in game.Data.TargetCounters) goal.count = Math.Max(goal.count, 30);
            if (swipe % 4 > 0 && game.Do(() => search.FindAll(game.Manager.field!)) is { Count: > 0 } moves) game.Do(() => AI.Drag(dice.Pick(moves)));
            else
            {
                var cell = dice.Pick(game.Manager.field!.squaresArray);
                game.Swap(cell.col, cell.row, dice.Pick(ways));
            }
            // Sweets that have just landed look for their matches only a moment later: that is when most goes on at once.
            game.World.Run(dice.Range(0.02f, 0.3f));
            game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 1);
            story += $"{swipe}: {game.Do(() => string.Concat(game.Manager.field!.squaresArray.Select(Describe)))}\n";
        }
        return story;
    }

    private static string Describe(Square cell) => cell.Item is not { } piece ? "."
        : $"{piece.currentType.ToString()[0]}{(piece.Combinable ? piece.color : 0)}{(piece.IsBusy ? '~' : ' ')}";
}
