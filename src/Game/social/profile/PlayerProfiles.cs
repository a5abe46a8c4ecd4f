using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The way to anybody's profile, and the player's own face on the page.</summary>
public sealed class PlayerProfiles : Component
{
    private const string LastFetchMinuteKey = "last_Daily_displayProfile";

    private readonly Page page;
    private readonly Func<string, Element> createClubTab;
    private readonly Func<Element> createFace, createCover;
    private readonly Func<Action?> getChangeFaceAction;
    private readonly AvatarButton btn_avatar_profile;
    private ProfileWindow? panel_profileKarbar;

    private PlayerProfiles(Page page, Func<string, Element> createClubTab, Func<Element> createFace, Func<Element> createCover, Func<Action?> getChangeFaceAction)
    {
        this.page = page;
        this.createClubTab = createClubTab;
        this.createFace = createFace;
        this.createCover = createCover;
        this.getChangeFaceAction = getChangeFaceAction;
        btn_avatar_profile = page.PlaceInGarden(GardenPosition.Avatar, new AvatarButton(createFace(), my_displayHonor));
    }

    /// <param name="createClubTab">Fills the second tab for the player with that code.</param>
    /// <param name="createFace">The player's face. It fills its parent, and keeps itself up to date.</param>
    /// <param name="createCover">The same for what lies behind the head of their profile.</param>
    /// <param name="getChangeFaceAction">What a touch on that face does in the player's own profile; asked at each opening.</param>
    public static PlayerProfiles AddTo(Page page, Func<string, Element> createClubTab, Func<Element> createFace, Func<Element> createCover, Func<Action?> getChangeFaceAction) =>
        page.Add(new PlayerProfiles(page, createClubTab, createFace, createCover, getChangeFaceAction));

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>There is something new to see: the player's face beats until it is pressed.</summary>
    public void PulseAvatarButton() => btn_avatar_profile.StartPulsing();

    /// <summary>The player's own profile.</summary>
    public void my_displayHonor()
    {
        btn_avatar_profile.StopPulsing();
        Open(PlayerInfo.Me);
        var minute = World.Current.Clock.LocalTime.Minute;
        if (minute == Store.GetInt(LastFetchMinuteKey, -1)) return;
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
    public void Open(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor);

    public void my_displayHonor_in_LeaderBoard(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor_LeaderBoard);

    /// <summary>Each profile has a window of its own, so that a late answer can never stand under another name.</summary>
    private void start_displayHonor(PlayerInfo player, Endpoint honoursEndpoint)
    {
        if (panel_profileKarbar.Exists()) panel_profileKarbar.Active = false;
        var face = player.IsMe ? Portrait.Create(createFace(), 140, getChangeFaceAction()) : Portrait.Create(Portrait.CreateDefaultFace(player.Code), 140);
        panel_profileKarbar = page.Windows.Open(new ProfileWindow(page, player, honoursEndpoint, face, createClubTab));
        if (player.IsMe) panel_profileKarbar.AddCover(createCover());
    }
}
