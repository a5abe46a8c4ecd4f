using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Gives the player the team's second, third or fourth character, and turns the carousel to it.</summary>
internal sealed class selectBazikon_Eg_stp(StadiumScene stadium, PlayerCarouselView carousel) : Component
{
    private static readonly string[] events = ["bazikon1", "bazikon2", "bazikon3"];

    protected override void OnEnabled() => stadium.Lessons.RegisterHandler(this, Engage_mgr.SelectPlayer, selectBazikon_Engage);

    private void selectBazikon_Engage(string name)
    {
        var page = Array.IndexOf(events, name) + 1;
        var player = FootballCareer.Team.Players[page];
        if (player.IsOwned) return;
        CardCollection.Add(player.CardId, 1);
        stadium.Open(Dialog.CreateMessage("Panel_unlock_new_bazikon", "بازیکن تازه!", UiParts.Icon(player.SpriteName, 280),
            $"{player.Name} بازی تو را دیده و میخواهد گلهایت را جشن بگیرد.", () => RunCoroutine(close_unlock_new_Bazikon(page))));
    }

    private IEnumerator close_unlock_new_Bazikon(int page)
    {
        var rules = carousel.Carousel;
        var lobby = (Element)Object;
        lobby.Touchable = false;
        while (rules.PageIndex != page)
        {
            yield return Wait.Seconds(0.3f);
            carousel.ChangePage(rules.PageIndex < page ? rules.onClick_next_bazikon : rules.onClick_back_bazikon);
        }
        var glow = new Image("GreenGlow_BazikonUnlocK_eFECT", "fb_glow") { Size = (520, 620), Color = Color.Hex("#7DFF9AB0") }.At(360, 500)
            .PopIn();
        carousel.Add(glow);
        yield return Wait.Seconds(0.8f);
        glow.Animate(0.5f, share => glow.Alpha = 1 - share).Then(glow.Destroy);
        carousel.CelebrateUnlockedPlayer();
        lobby.Touchable = true;
    }
}
