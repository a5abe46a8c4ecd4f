/*
 * Checks when pressing the start button really leads into a level, and what happens first if
 * hearts are missing or the cup has begun. Each test builds a page on prepared storage, lets it
 * run briefly, presses buttons and then compares the active scene, where "main" is the page and
 * "game" is a level. Without hearts the wish to play is remembered: the level starts by itself
 * once a heart arrives, whether bought, taken from the inbox or refilled with time. Refills are
 * reached by moving the wall clock instead of waiting.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class LevelStartTests
{
    [Fact]
    public void A_new_player_starts_with_the_first_level()
    {
        using var page = new Page();
        page.World.RunForSeconds(0.3f);
        Assert.Equal(("مرحله 1", 1, 5), (page.GetLabelText("btnStart/"), page.Storage.GetInt("akharinMarhale"), page.RunInWorld(() => Hearts.Count)));
        // Runs for only 0.05 seconds, so the page is still there when the next line asks for the
        // level a second time.
        page.PressButton("btnStart", 0.05f);
        page.RunInWorld(() => page.FindComponent<Main_marhaleHA>().Reload_scene()); // has no effect, because the level is already being loaded
        page.World.RunForSeconds(1);
        Assert.Equal("game", page.World.Scenes.ActiveSceneName);
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void Buying_hearts_starts_the_level_that_the_player_wanted_to_play()
    {
        using var page = new Page(prepareStorage: static storage =>
        {
            storage.Set("heartPlayerMarhaleii", 0);
            storage.Set("akharinMarhale", 5);
        });
        page.World.RunForSeconds(0.3f);
        // With no hearts, the first button opens the heart shop instead of a level. Buying then
        // starts the level without another press.
        foreach (var button in (string[])["btnStart", "btn_fill"]) page.PressButton(button);
        Assert.Equal(("game", 5, 150 - new Prices().Hearts), (page.World.Scenes.ActiveSceneName, page.RunInWorld(() => Hearts.Count), page.Coins));
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void A_refilled_heart_starts_the_level_only_after_the_shop_is_closed()
    {
        using var page = new Page(prepareStorage: static storage =>
        {
            storage.Set("heartPlayerMarhaleii", 0);
            // With no coins, the fill button can't buy hearts and leads to the coin shop, which
            // keeps the level from starting.
            storage.Set("coinNumber", 0);
        });
        page.World.RunForSeconds(0.3f);
        foreach (var button in (string[])["btnStart", "btn_fill"]) page.PressButton(button);
        // One minute more than the 20 a heart needs, so one has surely been refilled while the
        // shop is open.
        page.World.Clock.ShiftWallClock(TimeSpan.FromMinutes(21));
        page.World.RunForSeconds(2);
        Assert.Equal(("main", true), (page.World.Scenes.ActiveSceneName, page.IsVisible("GemsShop")));
        page.PressButton("btn_exit_psnel_shop");
        page.World.RunForSeconds(0.5f);
        Assert.Equal("game", page.World.Scenes.ActiveSceneName);
    }

    /// <summary>
    /// At 759 a stored round of 5 is reset to 0 and the normal button stays. At 760 round 0 becomes
    /// 1. At 1001 the stored round 7 is kept.
    /// </summary>
    [Theory]
    [InlineData(759, 5, "btnStart", 0, false)]
    [InlineData(760, 0, "btnStart_CUP", 1, true)]
    [InlineData(1001, 7, "btnStart_CUP", 7, true)]
    public void The_cup_is_offered_when_level_760_is_won(
        int highestWonLevel, int storedCupRound, string startButton, int expectedCupRound, bool isCupIntroShown)
    {
        // The test keeps its own reference, because it reads the cup round from this storage after
        // the page has changed it.
        var storage = new KeyValueStorage();
        using (var page = new Page(storage, prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set("akharinMarhaleCUP", storedCupRound);
            storage.Set("ejazeShowInterCUP", 1);
        }))
        {
            page.World.RunForSeconds(1);
            Assert.Equal((expectedCupRound, true, isCupIntroShown),
                (storage.GetInt("akharinMarhaleCUP"), page.IsVisible(startButton), page.IsVisible("panel_interCup")));
            // Loading the page a second time shows that the cup introduction appears only once.
            page.RunInWorld(() => page.World.Scenes.LoadScene("main"));
            page.World.RunForSeconds(1);
            Assert.False(page.IsVisible("panel_interCup"));
            page.PressButton(startButton);
            Assert.Equal(highestWonLevel >= 760, page.RunInWorld(() => Board.LevelManager.THIS.cupStateLevel));
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Without_hearts_a_level_starts_as_soon_as_the_player_gets_one(int heartsInInbox)
    {
        using var page = new Page(prepareStorage: storage =>
        {
            storage.Set("heartPlayerMarhaleii", 0);
            // Fills the inbox slots from 1 upward. With 0 the loop doesn't run and the inbox stays
            // empty.
            for (var slot = 1; slot <= heartsInInbox; slot++) storage.Set($"heart_id{slot}", $"{slot}");
        });
        page.World.RunForSeconds(0.3f);
        page.PressButton("btnStart");
        Assert.Equal(("main", true, $"{heartsInInbox}"),
            (page.World.Scenes.ActiveSceneName, page.IsVisible("LiveShop"), page.GetLabelText("btn_inbox/badge/letters")));
        page.PressButton("LiveShop/btn_inbox");
        // Three waiting hearts start the level at once. With an empty inbox the press changes
        // nothing, and the player stays on the page.
        Assert.Equal(heartsInInbox > 0 ? "game" : "main", page.World.Scenes.ActiveSceneName);

        // In the test case with an empty heart inbox, the level starts only when a heart is refilled, after 20 minutes.
        page.World.Clock.ShiftWallClock(TimeSpan.FromMinutes(21));
        page.World.RunForSeconds(1);
        Assert.Equal("game", page.World.Scenes.ActiveSceneName);
        Assert.Empty(page.LoggedErrors);
    }
}
