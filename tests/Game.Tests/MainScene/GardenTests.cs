namespace Tarnvik.Game.Tests.MainScene;

public class GardenTests
{
    [Theory]
    [InlineData("", 4, 3, 3)]
    [InlineData("9,x,1", 5, 3, 3)]
    [InlineData("", 3, 10, 2)]
    [InlineData("0", 1, 3, 0)]
    public void A_pick_differs_from_the_last_few(string history, int count, int protection, int kept)
    {
        var random = new RandomStream(3);
        List<int> picks = history == "9,x,1" ? [1] : [];
        for (var i = 0; i < 40; i++)
        {
            (var pick, history) = entekhab_random_BeduneTekrar.PickNext(history, count, protection, random);
            Assert.DoesNotContain(pick, picks.TakeLast(kept));
            picks.Add(pick);
            Assert.Equal(string.Join(',', picks.TakeLast(kept)), history);
        }
    }

    [Fact]
    public void The_companion_loops_until_told_otherwise_and_comes_to_rest_also_after_an_unknown_name()
    {
        using var page = new MainPage();
        var player = page.Page.Mascot.Animation;
        page.World.Run(1);
        page.Do(() => player.Play("stress_loop", loop: true));
        page.World.Run(10);
        page.Do(() => player.PlayThenIdle("dance"));
        Assert.Equal("stress_loop", player.State);
        page.World.Run(5);
        Assert.Equal("thinking", player.State);
        Assert.Contains(page.World.Log.Lines, static line => line.Text == "Unknown mascot animation: dance");
    }

    [Theory]
    [InlineData(20, 1, 1)]
    [InlineData(21, 1, 2)]
    [InlineData(750, 1, 8)] // an old game
    [InlineData(75, 5, 3)] // support has put the player back
    public void The_garden_moves_once_to_the_land_that_the_player_has_reached(int won, int before, int after)
    {
        using var page = new MainPage(prepare: store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("garden_land", before);
        });
        string[] Seen() => page.Do(() => page.Page.Garden.Children.OfType<BackgroundImage>().Select(static layer => layer.Picture).ToArray());
        Assert.Equal(GardenLand.FromNumber(before).LayerSprites, Seen());
        page.World.Run(8);
        Assert.Equal(GardenLand.FromNumber(after).LayerSprites, Seen());
        Assert.StartsWith($"فصل {after}:", page.Do(() => ((Button)page.World.Scenes.Find("btn_dastan")!).Text));
        page.Do(() => page.World.Scenes.Load(SceneIndex.Main));
        page.World.Step();
        Assert.Equal(GardenLand.FromNumber(after).LayerSprites, Seen());
        page.World.Run(8);
        Assert.Equal(GardenLand.FromNumber(after).LayerSprites, Seen());
        Assert.Empty(page.Errors);
    }

    [Theory]
    [InlineData(3, 1, -20, "312 456")]
    [InlineData(1, 3, -20, "231 456")]
    [InlineData(1, 5, -20, "236 415")]
    public void A_lantern_hangs_where_it_is_let_go(int taken, int beside, float by, string order)
    {
        using var page = new MainPage();
        page.World.Run(1);
        var lanterns = page.Do(() => page.World.Scenes.AllObjects().First(static one => one.Name == "lanterns"));
        Point Place(int number) => ((Element)page.World.Scenes.Find($"lantern_{number}")!).ScreenCentre;
        page.Do(() =>
        {
            lanterns.Active = true;
            page.World.Coroutines.Start(SimulatedPointer.Drag(Place(taken), Place(beside) + (by, 0)));
        });
        page.World.Run(2);
        Assert.Equal(order, string.Join(' ', lanterns.Children.OfType<Row>().Select(row => string.Concat(row.Children.Select(one => one.Name[^1])))));
    }
}
