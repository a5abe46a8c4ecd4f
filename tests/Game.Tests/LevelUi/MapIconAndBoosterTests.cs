/*
 * Checks, in a game started from a small text level, how map icons share their places and hide, in
 * which order a win is announced and saved, and whether the boosters have prices and images. xUnit
 * builds a new instance per test, so the tests share no game, and Dispose ends it. Game objects
 * are read and changed inside RunInWorld, while frames, taps and keys are driven from outside it.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public sealed class MapIconAndBoosterTests : IDisposable
{
    private readonly TestLevel game = new($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}\n");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Map_icons_leave_no_gaps_and_are_hidden_while_a_window_is_open()
    {
        var levelMapUi = game.RunInWorld(() => new LevelMapUi(game.World.Scenes.Root, game.Manager, MenuReference.THIS!, static () => { }));
        var screen = game.RunInWorld(() => new Element("screen") { Active = false });
        var isFestivalShown = true;
        var (pins, festival) = game.RunInWorld(() =>
        {
            levelMapUi.AddScreenOverMap(screen, onBack: () => screen.Active = false);
            return (AddIcon(MapIconSlot.Pins, static () => true), AddIcon(MapIconSlot.Festival, () => isFestivalShown));
        });
        game.World.RunForSeconds(0.3f);
        // The height is taken while both icons show. Once the festival's condition turns false, a
        // single frame must bring the pins to exactly this height.
        var top = GetCenterY(festival);
        Assert.True(top < GetCenterY(pins));
        isFestivalShown = false;
        game.World.RunFrame();
        Assert.Equal(top, GetCenterY(pins));

        // The tuple holds: pins active, map shown without menu, map fully visible. The tap opens
        // the screen, which hides the pins yet is no menu, so only the middle value stays true.
        Assert.Equal((false, true, false), GetVisibility(game.Tap("test_Pins")));
        Assert.Equal((true, true, true), GetVisibility(game.PressKey("Escape")));
        game.RunInWorld(static () => InitScript.OpenMenuPlay(1));
        game.World.RunForSeconds(0.2f);
        Assert.Equal((false, false, false), GetVisibility(game));
        Assert.Equal((false, false, false), GetVisibility(game.Start()));

        MapFeatureIcon AddIcon(MapIconSlot slot, Func<bool> isShown) =>
            levelMapUi.AddMapIcon(slot, new MapFeatureIcon($"test_{slot}", new Element(), "", () => screen.Active = true), isShown);
        float GetCenterY(Element icon) => game.RunInWorld(() => icon.ScreenCentre.Y);
        (bool, bool, bool) GetVisibility(TestLevel testLevel) =>
            testLevel.RunInWorld(() => (pins.IsActiveInHierarchy, levelMapUi.IsMapShownWithoutMenu, levelMapUi.IsMapFullyVisible));
    }

    [Fact]
    public void The_win_event_is_raised_before_the_progress_is_saved()
    {
        List<(LevelWin, int)> receivedWins = [];
        // The handler notes the highest level at the moment of the event. Had the win been saved
        // by then, the noted number would differ from the one read before.
        game.Manager.WinStarted.Add(win => receivedWins.Add((win, Player.HighestLevel)));
        var highestLevelBefore = game.Start().RunInWorld(static () => Player.HighestLevel);
        game.RunInWorld(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal([(new LevelWin(TestLevel.LevelNumber, IsFirstWin: true, IsCupLevel: false, CupRound: 1), highestLevelBefore)], receivedWins);
    }

    [Fact]
    public void Every_booster_has_a_price_and_an_image() => game.RunInWorld(() =>
    {
        foreach (var boosterType in Enum.GetValues<BoostType>().Where(static boosterType => boosterType != BoostType.None))
        {
            Assert.True(Prices.Current.GetBoosterPackPrice(boosterType) > 0, $"{boosterType} costs nothing");
            Assert.True(game.World.Assets.GetSprite(Boosters.GetBooster(boosterType).SpriteName).Size.X > 64, $"{boosterType} has no image");
        }
    });
}
