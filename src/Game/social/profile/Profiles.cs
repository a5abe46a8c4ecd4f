using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The way to anybody's profile, and the player's own face on the page.</summary>
public sealed class Profiles : Component
{
    private const string LastFetchMinuteKey = "last_Daily_displayProfile";

    private readonly Page page;
    private readonly Func<string, Element> createClubTab;
    private readonly Func<Element> createFace, createCover;
    private readonly Func<Action?> getChangeLookAction;
    private readonly AvatarButton btn_avatar_profile;
    private ProfileWindow? panel_profileKarbar;

    private Profiles(Page page, Func<string, Element> club, Func<Element> look, Func<Element> cover, Func<Action?> changeLook)
    {
        this.page = page;
        this.createClubTab = club;
        this.createFace = look;
        this.createCover = cover;
        this.getChangeLookAction = changeLook;
        btn_avatar_profile = page.PlaceInGarden(GardenPosition.Avatar, new AvatarButton(look(), my_displayHonor));
    }

    /// <param name="club">Fills the second tab for the player with that code.</param>
    /// <param name="look">The player's face. It fills its parent, and keeps itself up to date.</param>
    /// <param name="cover">The same for what lies behind the head of their profile.</param>
    /// <param name="changeLook">What a touch on that face does in the player's own profile; asked at each opening.</param>
    public static Profiles AddTo(Page page, Func<string, Element> club, Func<Element> look, Func<Element> cover, Func<Action?> changeLook) =>
        page.Add(new Profiles(page, club, look, cover, changeLook));

    private static Store Store => World.Current.Store;

    /// <summary>There is something new to see: the player's face beats until it is pressed.</summary>
    public void PulseAvatar() => btn_avatar_profile.StartPulsing();

    /// <summary>The player's own profile.</summary>
    public void my_displayHonor()
    {
        btn_avatar_profile.StopPulsing();
        Open(PlayerInfo.Me);
        var minute = World.Current.Clock.LocalNow.Minute;
        if (minute == Store.Int(LastFetchMinuteKey, -1)) return;
        Store.Set(LastFetchMinuteKey, minute);
        page.Server.my_displayProfile();
    }

    /// <summary>The same, at the club.</summary>
    public void btn_show_eftekharat_pelvariClub()
    {
        my_displayHonor();
        panel_profileKarbar!.show_eftekharat_pelvariClub();
    }

    /// <summary>The profile of somebody in a list.</summary>
    public void Open(PlayerInfo who) => start_displayHonor(who, Endpoints.displayHonor);

    public void my_displayHonor_in_LeaderBoard(PlayerInfo who) => start_displayHonor(who, Endpoints.displayHonor_LeaderBoard);

    /// <summary>Each profile has a window of its own, so that a late answer can never stand under another name.</summary>
    private void start_displayHonor(PlayerInfo who, Endpoint honours)
    {
        if (panel_profileKarbar.Exists()) panel_profileKarbar.Active = false;
        var face = who.IsMe ? Portrait.Create(createFace(), 140, getChangeLookAction()) : Portrait.Create(Portrait.DefaultFace(who.Code), 140);
        panel_profileKarbar = page.Windows.Open(new ProfileWindow(page, who, honours, face, createClubTab));
        if (who.IsMe) panel_profileKarbar.SetCover(createCover());
    }
}
