using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Gives the player the team's second, third or fourth character, and turns the carousel to it.</summary>
internal sealed class selectBazikon_Eg_stp(Stadium stadium, CarouselView carousel) : Component
{
    private static readonly string[] events = ["bazikon1", "bazikon2", "bazikon3"];

    protected override void OnEnabled() => stadium.Lessons.Teaches(this, Engage_mgr.SelectPlayer, selectBazikon_Engage);

    private void selectBazikon_Engage(string name)
    {
        var page = Array.IndexOf(events, name) + 1;
        var player = Career.Team.Players[page];
        if (player.IsOwned) return;
        Locker.Add(player.Card, 1);
        stadium.Open(Dialog.Telling("Panel_unlock_new_bazikon", "بازیکن تازه!", Parts.Icon(player.Picture, 280),
            $"{player.Name} بازی تو را دیده و میخواهد گلهایت را جشن بگیرد.", () => Run(close_unlock_new_Bazikon(page))));
    }

    private IEnumerator close_unlock_new_Bazikon(int page)
    {
        var rules = carousel.Rules;
        var lobby = (Element)Object;
        lobby.Touchable = false;
        while (rules.Page != page)
        {
            yield return Wait.Seconds(0.3f);
            carousel.Turn(rules.Page < page ? rules.onClick_next_bazikon : rules.onClick_back_bazikon);
        }
        var glow = new Image("GreenGlow_BazikonUnlocK_eFECT", "fb_glow") { Size = (520, 620), Color = Color.Hex("#7DFF9AB0") }.At(360, 500)
            .Popping();
        carousel.Add(glow);
        yield return Wait.Seconds(0.8f);
        glow.Animate(0.5f, share => glow.Alpha = 1 - share).Then(glow.Destroy);
        carousel.Welcome();
        lobby.Touchable = true;
    }
}
