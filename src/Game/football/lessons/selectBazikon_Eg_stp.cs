/*
 * Gives the player a footballer when a lesson event names one who isn't owned yet. The handler
 * adds the card and opens a dialog; closing that starts a coroutine which turns the lobby's
 * carousel to the new footballer and celebrates. WillGiveFootballer uses the same mapping from
 * event to page, so it can predict the gift without making it.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>A lesson that gives the player another football character and shows it in the lobby.</summary>
internal sealed class selectBazikon_Eg_stp(StadiumScene stadium, FootballerCarouselView carousel) : Component
{
    private static readonly string[] events = ["bazikon1", "bazikon2", "bazikon3"];

    /// <summary>Returns true if this lesson is due in the lobby and will give the player a footballer that the player doesn't own yet.</summary>
    public static bool WillGiveFootballer(Engage_mgr lessons) =>
        lessons.FindFirstDueLesson(Engage_mgr.SelectPlayerStep, static level => level == FootballLevelProgress.HighestWonLevel) is { } lesson
        && !FootballCareer.Team.Players[GetPageIndex(lesson.eventEg)].IsOwned;

    protected override void OnEnabled() => stadium.FootballLessons.RegisterLessonHandler(this, Engage_mgr.SelectPlayerStep, selectBazikon_Engage);

    /// <summary>
    /// Footballers from events start at page 1: bazikon2 has index 1 and gives page 2. An unknown
    /// name gives -1 + 1 = 0, the first player of the team.
    /// </summary>
    private static int GetPageIndex(string eventName) => Array.IndexOf(events, eventName) + 1;

    private void selectBazikon_Engage(string name)
    {
        var pageIndex = GetPageIndex(name);
        var player = FootballCareer.Team.Players[pageIndex];
        if (player.IsOwned) return;
        // Added before the dialog opens, so ownership doesn't depend on how or when it is closed.
        CardCollection.Add(player.CardId, 1);
        stadium.Open(Dialog.CreateMessageDialog("Panel_unlock_new_bazikon", "بازیکن تازه!", UiFactory.CreateIcon(player.SpriteName, 280),
            $"{player.Name} بازی تو را دیده و میخواهد گلهایت را جشن بگیرد.", () => RunCoroutine(close_unlock_new_Bazikon(pageIndex))));
    }

    private IEnumerator close_unlock_new_Bazikon(int pageIndex)
    {
        var footballerCarousel = carousel.Carousel;
        var lobby = (Element)Object;
        // A touch could turn the carousel while the loop below is steering it, so the lobby stays
        // locked until the celebration has started.
        lobby.IsTouchable = false;
        // Turns one page at a time in the shorter index direction: from page 0 to page 2 takes two
        // forward turns, each after 0.3 seconds.
        while (footballerCarousel.PageIndex != pageIndex)
        {
            yield return Wait.Seconds(0.3f);
            carousel.AnimatePageTurn(
                footballerCarousel.PageIndex < pageIndex ? footballerCarousel.onClick_next_bazikon : footballerCarousel.onClick_back_bazikon);
        }
        var glow = new Image("GreenGlow_BazikonUnlocK_eFECT", "fb_glow") { Size = (520, 620), Color = Color.FromHex("#7DFF9AB0") }.At(360, 500)
            .PopIn();
        carousel.Add(glow);
        yield return Wait.Seconds(0.8f);
        glow.Animate(0.5f, progress => glow.Alpha = 1 - progress).OnCompleted(glow.Destroy);
        carousel.CelebrateUnlockedFootballer();
        lobby.IsTouchable = true;
    }
}
