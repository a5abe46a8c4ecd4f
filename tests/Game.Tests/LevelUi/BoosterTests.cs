using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class BoosterTests
{
    private static (TestLevel, BoostIcon Bomb, BoostIcon Area) StartWithBoosters(int bombs)
    {
        var game = new TestLevel("moves 9\ncolours 4\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells\n" + string.Concat(Enumerable.Repeat(".........\n", 9)));
        var (bomb, area) = game.Do(() => (AddBoosterIcon(game, BoostType.Bomb), AddBoosterIcon(game, BoostType.ExplodeArea)));
        game.Do(() => game.World.Scenes.Add(LevelMenus.Build(game.Manager)));
        game.World.Store.Set("Bomb", bombs);
        return (game.Start(), bomb, area);
    }

    private static BoostIcon AddBoosterIcon(TestLevel game, BoostType kind)
    {
        var icon = new BoostIcon { type = kind, Lock = new SceneObject { Active = false } };
        game.World.Scenes.Add(new SceneObject($"Boost_{kind}") { Components = [icon] });
        game.Manager.InGameBoosts.Add(icon);
        return icon;
    }

    [Fact]
    public void Only_use_spends_a_booster()
    {
        var (game, bomb, area) = StartWithBoosters(bombs: 2);
        game.Do(bomb.ActivateBoost);
        Assert.Equal((bomb, true), (game.Manager.ActivatedBoost, area.IsLocked));
        game.Do(bomb.ActivateBoost);
        Assert.Equal((null, false, 2), (game.Manager.ActivatedBoost, area.IsLocked, game.World.Store.Int("Bomb")));

        game.Do(bomb.ActivateBoost);
        game.Do(() => InputHandler.Instance.MouseDown(game.Manager.field!.GetSquare(2, 2)!.Object.WorldPosition));
        Assert.Equal((null, 1), (game.Manager.ActivatedBoost, game.World.Store.Int("Bomb")));
        game.Dispose();
    }

    [Fact]
    public void A_missing_booster_is_bought_and_armed_at_once()
    {
        var (game, bomb, _) = StartWithBoosters(bombs: 0);
        game.World.Store.Set("coinNumber", 1000);
        game.Do(bomb.ActivateBoost);
        var shop = game.Do(() => MenuReference.THIS!.BoostShop!);
        Assert.True(shop.Active);
        // The other half of a double click lands on the board.
        game.World.Run(1);
        game.DoubleTap("btn_buy");
        Assert.False(shop.Active || game.Do(() => Screen.Current.IsPointerOverInterface));
        var prices = new Prices();
        Assert.Equal((bomb, prices.BoosterPack, 1000 - prices.Bomb),
            (game.Manager.ActivatedBoost, game.World.Store.Int("Bomb"), game.World.Store.Int("coinNumber")));
        game.Dispose();
    }
}
