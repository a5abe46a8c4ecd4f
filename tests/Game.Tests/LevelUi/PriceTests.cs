/*
 * Drives a simulated game to check that a second tap on the spot of the first does not buy from
 * the window which that first tap opened. A case opens a scene with 1000 in both purses, taps the
 * opener twice with a varying gap, then taps the price itself. The gaps are simulated seconds,
 * made by running the world between pointer events.
 */
using Tarnvik.Game.Tests.Football;
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.LevelUi;

/// <summary>What costs something is bought by a tap that was meant for it, and by no other.</summary>
public class PriceTests
{
    private const string CoinsKey = "coinNumber", GemsKey = "gemNumber";

    [Theory]
    [InlineData("game", "Boost_Stripes/plus", 0, "BoostShop/btn_buy", CoinsKey)]
    [InlineData("game", "MenuPlay/btn_play", -64, "LiveShop/btn_fill", CoinsKey)]
    [InlineData("football", "btn_sandugh4", 104, "btn_open_with_gem", GemsKey)]
    public void Who_presses_again_buys_nothing_that_has_just_come_up(string scene, string opener, float below, string price, string purse)
    {
        foreach (var gap in (float[])[0.1f, 0.25f, 0.45f, 0.8f])
        {
            using var game = OpenScene(scene);
            var place = TouchPointOf(game, opener) + new Vector2(0, below);
            ClickAt(game, place, gap);
            ClickAt(game, place, 1.1f);
            // The gap stands in both tuples so that a failure shows which one broke. The price has
            // to be visible, or an untouched purse would prove nothing.
            Assert.Equal((gap, 1000, true), (gap, game.Store.Int(purse), game.IsVisible(price)));
            ClickAt(game, TouchPointOf(game, price), 0.6f);
            Assert.InRange(game.Store.Int(purse), 1, 999);
        }
    }

    private static Page OpenScene(string scene)
    {
        var game = FootballActions.CreateMainPage(static store =>
        {
            store.Set(CoinsKey, 1000);
            store.Set(GemsKey, 1000);
            for (var slot = 1; slot <= 4; slot++) store.Set($"football_sandoogh{slot}", "talaei");
        });
        if (scene == "football")
        {
            game.OpenStadium().PressButton("btn_sandoogh");
            return game;
        }
        game.PressButton("btnStart", 3);
        Assert.True(game.IsVisible("MenuPlay"));
        // With the hearts spent, btn_play brings up LiveShop, where the second case looks for its
        // price.
        game.Do(static () => Hearts.Spend(Hearts.num_heart_total));
        return game;
    }

    private static Vector2 TouchPointOf(Page game, string name) => game.Do(() => ScreenInspector.TouchPointOf(name, out _))!.Value;

    private static void ClickAt(Page game, Vector2 place, float pause)
    {
        const float Length = 0.05f;
        game.World.Input.PostPointer(place);
        game.World.Input.PostButton(PointerButton.Primary, true);
        game.World.Run(Length);
        game.World.Input.PostButton(PointerButton.Primary, false);
        // The pause runs from press to press: 0.1 leaves 0.05 seconds after the release.
        game.World.Run(pause - Length);
    }
}
