using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Opens the profiles of all players, and adds the button with the player's own avatar to the main page.</summary>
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

    /// <param name="createClubTab">Creates the second tab of a profile, about the club, for the player with the given code.</param>
    /// <param name="createFace">Creates the player's own avatar. It fills its parent and updates itself.</param>
    /// <param name="createCover">Creates the cover image at the top of the player's own profile. It also fills its parent and updates itself.</param>
    /// <param name="getChangeFaceAction">Called each time the player opens their own profile. Returns the action for a touch on the avatar, or null if there is
    /// none.</param>
    public static PlayerProfiles AddTo(Page page, Func<string, Element> createClubTab, Func<Element> createFace, Func<Element> createCover, Func<Action?> getChangeFaceAction) =>
        page.Add(new PlayerProfiles(page, createClubTab, createFace, createCover, getChangeFaceAction));

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Lets the avatar on the main page pulse until the player presses it, because there is something new in the profile.</summary>
    public void PulseAvatarButton() => btn_avatar_profile.StartPulsing();

    /// <summary>Opens the player's own profile. Its data is fetched at most once per minute.</summary>
    public void my_displayHonor()
    {
        btn_avatar_profile.StopPulsing();
        Open(PlayerInfo.Me);
        var minute = World.Current.Clock.LocalTime.Minute;
        if (minute == Store.GetInt(LastFetchMinuteKey, -1)) return;
        Store.Set(LastFetchMinuteKey, minute);
        page.Server.my_displayProfile();
    }

    /// <summary>Opens the player's own profile and selects the tab about the club.</summary>
    public void btn_show_eftekharat_pelvariClub()
    {
        my_displayHonor();
        panel_profileKarbar!.show_eftekharat_pelvariClub();
    }

    /// <summary>Opens the profile of the given player, who may also be the player of this device.</summary>
    public void Open(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor);

    public void my_displayHonor_in_LeaderBoard(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor_LeaderBoard);

    /// <summary>Opens a new window for each profile. If a response for the previous profile arrives late, it can't appear under the wrong name.</summary>
    private void start_displayHonor(PlayerInfo player, Endpoint honoursEndpoint)
    {
        if (panel_profileKarbar.Exists()) panel_profileKarbar.Active = false;
        var face = player.IsMe ? Portrait.Create(createFace(), 140, getChangeFaceAction()) : Portrait.Create(Portrait.CreateDefaultFace(player.Code), 140);
        panel_profileKarbar = page.Windows.Open(new ProfileWindow(page, player, honoursEndpoint, face, createClubTab));
        if (player.IsMe) panel_profileKarbar.AddCover(createCover());
    }
}
