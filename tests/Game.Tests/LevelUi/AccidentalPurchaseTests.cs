/*
 * Clicks twice on the same spot, where the first click opens a window whose buy button may appear
 * under the pointer, and checks that the second click buys nothing. OpenScene prepares a page with
 * 1000 coins and gems and goes to the level menu or the stadium. A last, deliberate click on the
 * buy button must then cost something, which proves that the button works at all.
 */
using Tarnvik.Game.Tests.Football;
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.LevelUi;

/// <summary>Tests that players never buy something with a press that was meant for something else.</summary>
public class AccidentalPurchaseTests
{
    private const string CoinsKey = "coinNumber", GemsKey = "gemNumber";

    /// <summary>
    /// The offset moves the click away from the touch point of the opening button, and both clicks
    /// use the resulting position.
    /// </summary>
    [Theory]
    [InlineData("game", "Boost_Stripes/plus", 0, "BoostShop/btn_buy", CoinsKey)]
    [InlineData("game", "MenuPlay/btn_play", -64, "LiveShop/btn_fill", CoinsKey)]
    [InlineData("football", "btn_sandugh4", 104, "btn_open_with_gem", GemsKey)]
    public void A_double_click_does_not_press_a_buy_button_that_has_just_appeared(
        string scene, string openingButton, float clickOffsetY, string buyButton, string currencyKey)
    {
        // Each interval gets a new page, so an earlier purchase can't affect the balance.
        foreach (var secondsBetweenClicks in (float[])[0.1f, 0.25f, 0.45f, 0.8f])
        {
            using var game = OpenScene(scene);
            var clickPosition = GetTouchPoint(game, openingButton) + new Vector2(0, clickOffsetY);
            ClickAt(game, clickPosition, secondsBetweenClicks);
            ClickAt(game, clickPosition, 1.1f);
            // The interval stands on both sides so that a failure message names it. The window
            // must also still be open, or an unchanged balance would prove little.
            Assert.Equal((secondsBetweenClicks, 1000, true), (secondsBetweenClicks, game.Storage.GetInt(currencyKey), game.IsVisible(buyButton)));
            ClickAt(game, GetTouchPoint(game, buyButton), 0.6f);
            Assert.InRange(game.Storage.GetInt(currencyKey), 1, 999);
        }
    }

    private static Page OpenScene(string scene)
    {
        var game = StadiumTestActions.CreateMainPageForStadium(static store =>
        {
            store.Set(CoinsKey, 1000);
            store.Set(GemsKey, 1000);
            for (var slot = 1; slot <= 4; slot++) store.Set($"football_sandoogh{slot}", "talaei");
        });
        if (scene == "football")
        {
            game.OpenFootballStadium().PressButton("btn_sandoogh");
            return game;
        }
        game.PressButton("btnStart", 3);
        Assert.True(game.IsVisible("MenuPlay"));
        // Uses up the hearts, so that pressing play can lead to LiveShop instead of starting the
        // level.
        game.RunInWorld(static () => Hearts.SpendHearts(Hearts.num_heart_total));
        return game;
    }

    private static Vector2 GetTouchPoint(Page game, string buttonName) => game.RunInWorld(() => ScreenInspector.FindTouchPoint(buttonName, out _))!.Value;

    private static void ClickAt(Page game, Vector2 position, float secondsUntilNextClick)
    {
        const float PressSeconds = 0.05f;
        game.World.Input.PostPointerPosition(position);
        game.World.Input.PostButton(PointerButton.Primary, true);
        game.World.RunForSeconds(PressSeconds);
        game.World.Input.PostButton(PointerButton.Primary, false);
        // The interval is counted from press to press: 0.1 seconds means 0.05 held and 0.05
        // released. It must not be shorter than PressSeconds.
        game.World.RunForSeconds(secondsUntilNextClick - PressSeconds);
    }
}
