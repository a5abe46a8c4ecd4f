/*
 * Checks how boosters are selected, used up and bought during a level, and how the play menu shows
 * them before one. Some tests call the icons, the input handler or the shop directly on a level
 * built by StartLevelWithBoosters; others tap named buttons in an ordinary TestLevel. The number
 * of boosters and coins is kept in the world's storage, so tests set it there first and read it
 * again after the action. A selected booster is found in Manager.ActivatedBoost until it is used
 * or deselected.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class BoosterTests
{
    /// <summary>
    /// Builds an empty 9 by 9 board with two booster icons. The icons and menus are added before
    /// Start, and the bomb count is stored under the booster's name. The caller owns the returned
    /// game and must dispose of it.
    /// </summary>
    private static (TestLevel, BoostIcon BombIcon, BoostIcon AreaBlastIcon) StartLevelWithBoosters(int bombCount)
    {
        var game = new TestLevel("moves 9\ncolours 4\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells\n" + string.Concat(Enumerable.Repeat(".........\n", 9)));
        var (bomb, area) = game.RunInWorld(() => (AddBoosterIcon(game, BoostType.Bomb), AddBoosterIcon(game, BoostType.ExplodeArea)));
        game.RunInWorld(() => game.World.Scenes.Add(LevelMenus.Build(game.Manager)));
        game.World.Storage.Set("Bomb", bombCount);
        return (game.Start(), bomb, area);
    }

    /// <summary>
    /// The icon has to be both in a scene and in InGameBoosts, the manager's own list of icons.
    /// </summary>
    private static BoostIcon AddBoosterIcon(TestLevel game, BoostType boosterType)
    {
        var icon = new BoostIcon { type = boosterType, Lock = new SceneObject { Active = false } };
        game.World.Scenes.Add(new SceneObject($"Boost_{boosterType}") { Components = [icon] });
        game.Manager.InGameBoosts.Add(icon);
        return icon;
    }

    [Fact]
    public void A_selected_booster_is_spent_only_when_it_is_used()
    {
        var (game, bomb, area) = StartLevelWithBoosters(bombCount: 2);
        game.RunInWorld(bomb.ActivateBoost);
        Assert.Equal((bomb, true), (game.Manager.ActivatedBoost, area.IsLocked));
        // Activating the selected booster again deselects it. The other icon is unlocked and the
        // count stays at 2, since nothing was used.
        game.RunInWorld(bomb.ActivateBoost);
        Assert.Equal((null, false, 2), (game.Manager.ActivatedBoost, area.IsLocked, game.World.Storage.GetInt("Bomb")));

        game.RunInWorld(bomb.ActivateBoost);
        // The click on a cell uses the selected bomb, so the count falls from 2 to 1 and the
        // selection ends.
        game.RunInWorld(() => InputHandler.Instance.MouseDown(game.Manager.field!.GetSquare(2, 2)!.Object.WorldPosition));
        Assert.Equal((null, 1), (game.Manager.ActivatedBoost, game.World.Storage.GetInt("Bomb")));
        game.Dispose();
    }

    [Fact]
    public void A_used_booster_is_not_drawn_on_the_cell_before_it_falls()
    {
        var (game, bomb, _) = StartLevelWithBoosters(bombCount: 1);
        game.RunInWorld(bomb.ActivateBoost);
        game.RunInWorld(() =>
        {
            // The pointer position is posted in screen coordinates, so the cell's world position
            // must first go through the board camera.
            World.Current.Input.PostPointerPosition(game.Manager.BoardCamera!.WorldToScreen(game.Manager.field!.GetSquare(2, 2)!.Object.WorldPosition));
            World.Current.Input.PostButton(PointerButton.Primary, true);
        });
        SceneObject? booster = null;
        // The condition also stores the object it finds. The run stops as soon as the booster
        // exists, so the next line sees its very first scale, before the animation has changed it.
        Assert.True(game.World.RunUntil(() => (booster = World.Current.Scenes.FindObject("booster Bomb")) != null, 1));
        Assert.Equal(Vector2.Zero, booster!.Scale);
        game.Dispose();
    }

    [Theory]
    [InlineData("Bomb", true)]
    [InlineData("ExtraMoves", false)]
    public void No_booster_is_spent_while_the_last_goal_object_flies_to_its_icon(string boosterName, bool isSelectedBeforeWinningMove)
    {
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 1 2 3
            goal Marshmallow

            board
            cells   layer   pieces
            ......  .s....  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  23*012

            big 1,0 Marshmallow 1x1

            """).Start();
        game.World.Storage.Set(boosterName, 1);
        if (isSelectedBeforeWinningMove) game.Tap($"Boost_{boosterName}");
        game.Swap(2, 3, Vector2.UnitX);
        // Waits for the short time in which the level is won but the board accepts input again.
        // The state is still Playing, so a click or tap now could spend a booster.
        Assert.True(game.World.RunUntil(() => game.Manager is { IsWon: true, DragBlocked: false, findMatchesStarted: false }, 10));
        Assert.Equal(GameState.Playing, game.State);
        // ExtraMoves is tapped after the win. The bomb was selected before the move, so here a
        // click on the board tries to use it.
        if (!isSelectedBeforeWinningMove) game.TapWithoutWaiting($"Boost_{boosterName}");
        else game.RunInWorld(() => InputHandler.Instance.MouseDown(game.Manager.field!.GetSquare(3, 2)!.Object.WorldPosition));
        game.World.RunForSeconds(3);
        Assert.Equal((true, 1), (game.Manager.IsWon, game.World.Storage.GetInt(boosterName)));
    }

    [Fact]
    public void Buying_a_missing_booster_selects_it_immediately()
    {
        var (game, bomb, _) = StartLevelWithBoosters(bombCount: 0);
        game.World.Storage.Set("coinNumber", 1000);
        game.RunInWorld(bomb.ActivateBoost);
        var shop = game.RunInWorld(() => MenuReference.THIS!.BoostShop!);
        Assert.True(shop.Active);
        // The first click buys several bombs and closes the shop. The second click hits the board behind the shop, but must not use a bomb.
        game.World.RunForSeconds(1);
        game.DoubleTap("btn_buy");
        Assert.False(shop.Active || game.RunInWorld(() => Screen.Current.IsPointerOverInterface));
        var prices = new Prices();
        // The stored count equals one full pack, which shows that the second click neither bought
        // another pack nor used a bomb. With 1000 coins at the start, one price has been paid.
        Assert.Equal((bomb, prices.BoosterPack, 1000 - prices.Bomb),
            (game.Manager.ActivatedBoost, game.World.Storage.GetInt("Bomb"), game.World.Storage.GetInt("coinNumber")));
        game.Dispose();
    }

    [Fact]
    public void A_booster_bought_while_pieces_are_falling_is_selected_when_they_have_landed()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n" + TestLevel.DefaultBoardLayout).Start();
        game.World.Storage.Set("coinNumber", 1000);
        game.Swap(1, 1, Vector2.UnitY);
        game.Tap("Boost_Bomb").World.RunForSeconds(1);
        // Makes sure that the board is still busy when the purchase is made. Otherwise the test
        // would pass without checking the delayed selection.
        Assert.True(game.RunInWorld(() => game.Manager.DragBlocked));
        game.Tap("btn_buy").World.RunForSeconds(3);
        Assert.Equal(BoostType.Bomb, game.Manager.ActivatedBoost?.type);
    }

    [Fact]
    public void Buying_a_booster_before_a_level_does_not_change_the_cards_of_locked_boosters()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n" + TestLevel.DefaultBoardLayout);
        game.World.Storage.Set("akharinMarhale", 8);
        game.World.Storage.Set("coinNumber", 1000);
        // The play menu is opened without starting the level, because these cards belong to the
        // time before it.
        game.RunInWorld(static () => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        game.World.RunForSeconds(1);
        game.Tap("Boost_Packages").Tap("btn_buy");
        // The bought booster must show its counter, while the card of the other one must not gain
        // a plus sign.
        Assert.Equal((true, false), (game.IsVisible("Boost_Packages/counter"), game.IsVisible("Boost_Stripes/plus")));
    }
}
