/*
 * Runs a test level to check three separate things: how map icons are stacked and hidden, when a
 * win is announced, and whether each booster has its data. The icon test builds its own
 * LevelSceneContext over the live scene and changes what is shown through a captured flag and a
 * screen element. World access goes through game.Do, and the world must run before a layout change
 * can be read.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public sealed class StageTests : IDisposable
{
    private readonly TestLevel game = new($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.BoardText}\n");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Icons_keep_their_order_close_up_and_hide_under_whatever_opens()
    {
        var stage = game.Do(() => new LevelSceneContext(game.World.Scenes.Root, game.Manager, MenuReference.THIS!, static () => { }));
        var screen = game.Do(() => new Element("screen") { Active = false });
        var festivalOn = true;
        var (pins, festival) = game.Do(() =>
        {
            stage.AddScreen(screen, back: () => screen.Active = false);
            return (Icon(MapIconSlot.Pins, static () => true), Icon(MapIconSlot.Festival, () => festivalOn));
        });
        // Gives the icons time to take their places before their heights are compared.
        game.World.Run(0.3f);
        var top = Height(festival);
        Assert.True(top < Height(pins));
        festivalOn = false;
        game.World.Step();
        // The festival icon is hidden now, so within one step the pins icon must have moved into
        // exactly the height it left.
        Assert.Equal(top, Height(pins));

        // An open screen hides the icon and makes the map not free, though the map still shows
        // behind it. Escape then runs the back action given to AddScreen and restores all three.
        Assert.Equal((false, true, false), Seen(game.Tap("test_Pins")));
        Assert.Equal((true, true, true), Seen(game.PressKey("Escape")));
        game.Do(static () => InitScript.OpenMenuPlay(1));
        game.World.Run(0.2f);
        Assert.Equal((false, false, false), Seen(game));
        Assert.Equal((false, false, false), Seen(game.Start()));

        MapIcon Icon(MapIconSlot place, Func<bool> isShown) =>
            stage.AddIcon(place, new MapIcon($"test_{place}", new Element(), "", () => screen.Active = true), isShown);
        float Height(Element icon) => game.Do(() => icon.ScreenCentre.Y);
        (bool, bool, bool) Seen(TestLevel now) => now.Do(() => (pins.ActiveInHierarchy, stage.IsMapShowing, stage.IsMapFree));
    }

    [Fact]
    public void A_win_is_told_before_any_of_it_is_stored()
    {
        List<(LevelWin, int)> heard = [];
        // The stored level is read inside the listener, at the moment of the announcement. Had the
        // win been saved earlier, this value would differ from the one taken before play.
        game.Manager.WinStarted.Add(win => heard.Add((win, Player.HighestLevel)));
        var before = game.Start().Do(static () => Player.HighestLevel);
        game.Do(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal([(new LevelWin(TestLevel.LevelNumber, IsNew: true, IsCup: false, CupRound: 1), before)], heard);
    }

    [Fact]
    public void Every_booster_has_a_price_and_a_picture() => game.Do(() =>
    {
        foreach (var kind in Enum.GetValues<BoostType>().Where(static kind => kind != BoostType.None))
        {
            Assert.True(Prices.Current.Of(kind) > 0, $"{kind} costs nothing");
            Assert.True(game.World.Assets.Sprite(Boosters.Of(kind).Picture).Size.X > 64, $"{kind} has no picture");
        }
    });
}
