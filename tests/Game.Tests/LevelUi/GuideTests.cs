using Tarnvik.Board;
using Tarnvik.LevelUi;

namespace Tarnvik.Game.Tests.LevelUi;

public class GuideTests
{
    [Fact]
    public void Along_the_road_every_object_is_explained_where_it_is_first_met()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Strict) });
        using var _ = world.Enter();
        var firstMet = new Dictionary<string, int>();
        for (var number = 1; number <= LoadingManager.GetLastLevelNum(); number++)
        {
            var level = LoadingManager.LoadForPlay(number);
            Assert.NotEqual("", TargetGUIGroup.Describe(level));
            Assert.All(level.fields.SelectMany(board => board.mechanics), placed => Assert.NotNull(Sights.Of(placed)));
            foreach (var sight in level.fields.SelectMany(board => Sights.On(level, board)).Where(sight => firstMet.TryAdd(sight.Name, number)))
            {
                Assert.NotNull(world.Assets.FindSprite(sight.Picture));
            }
        }
        (string, int)[] expected =
        [
            ("sugar", 3), ("cherry", 8), ("biscuit_3", 24), ("liquorice", 28), ("time_bomb", 129), ("flow", 319), ("pot", 616),
        ];
        Assert.Equal(expected, expected.Select(one => (one.Item1, firstMet[one.Item1])));
    }
}
