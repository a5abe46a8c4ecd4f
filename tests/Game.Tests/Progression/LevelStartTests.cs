using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class LevelStartTests
{
    [Fact]
    public void A_new_player_starts_with_the_first_level()
    {
        using var page = new Page();
        page.World.Run(0.3f);
        Assert.Equal(("مرحله 1", 1, 5), (page.TextOf("btnStart/"), page.Store.Int("akharinMarhale"), page.Do(() => Hearts.Count)));
        page.PressButton("btnStart", 0.05f);
        page.Do(() => page.FindComponent<Main_marhaleHA>().Reload_scene()); // too late: the page is being left
        page.World.Run(1);
        Assert.Equal("game", page.World.Scenes.ActiveName);
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void Bought_hearts_lead_on_into_the_level()
    {
        using var page = new Page(prepare: static store =>
        {
            store.Set("heartPlayerMarhaleii", 0);
            store.Set("akharinMarhale", 5);
        });
        page.World.Run(0.3f);
        foreach (var button in (string[])["btnStart", "btn_fill"]) page.PressButton(button);
        Assert.Equal(("game", 5, 150 - new Prices().Hearts), (page.World.Scenes.ActiveName, page.Do(() => Hearts.Count), page.Coins));
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void A_heart_that_comes_back_waits_until_the_shop_is_closed()
    {
        using var page = new Page(prepare: static store =>
        {
            store.Set("heartPlayerMarhaleii", 0);
            store.Set("coinNumber", 0);
        });
        page.World.Run(0.3f);
        foreach (var button in (string[])["btnStart", "btn_fill"]) page.PressButton(button);
        page.World.Clock.ShiftWallClock(TimeSpan.FromMinutes(21));
        page.World.Run(2);
        Assert.Equal(("main", true), (page.World.Scenes.ActiveName, page.IsVisible("GemsShop")));
        page.PressButton("btn_exit_psnel_shop");
        page.World.Run(0.5f);
        Assert.Equal("game", page.World.Scenes.ActiveName);
    }

    [Theory]
    [InlineData(759, 5, "btnStart", 0, false)]
    [InlineData(760, 0, "btnStart_CUP", 1, true)]
    [InlineData(1001, 7, "btnStart_CUP", 7, true)]
    public void The_cup_begins_when_all_levels_are_won(int won, int cup, string button, int step, bool isNew)
    {
        var store = new Store();
        using (var page = new Page(store, prepare: store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("akharinMarhaleCUP", cup);
            store.Set("ejazeShowInterCUP", 1);
        }))
        {
            page.World.Run(1);
            Assert.Equal((step, true, isNew), (store.Int("akharinMarhaleCUP"), page.IsVisible(button), page.IsVisible("panel_interCup")));
            page.Do(() => page.World.Scenes.Load("main"));
            page.World.Run(1);
            Assert.False(page.IsVisible("panel_interCup"));
            page.PressButton(button);
            Assert.Equal(won >= 760, page.Do(() => Board.LevelManager.THIS.cupStateLevel));
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Without_a_heart_the_page_waits_for_one(int letters)
    {
        using var page = new Page(prepare: store =>
        {
            store.Set("heartPlayerMarhaleii", 0);
            for (var slot = 1; slot <= letters; slot++) store.Set($"heart_id{slot}", $"{slot}");
        });
        page.World.Run(0.3f);
        page.PressButton("btnStart");
        Assert.Equal(("main", true, $"{letters}"), (page.World.Scenes.ActiveName, page.IsVisible("LiveShop"), page.TextOf("btn_inbox/badge/letters")));
        page.PressButton("LiveShop/btn_inbox");
        Assert.Equal(letters > 0 ? "game" : "main", page.World.Scenes.ActiveName);

        // The next heart comes back by itself, and leads on.
        page.World.Clock.ShiftWallClock(TimeSpan.FromMinutes(21));
        page.World.Run(1);
        Assert.Equal("game", page.World.Scenes.ActiveName);
        Assert.Empty(page.Errors);
    }
}
