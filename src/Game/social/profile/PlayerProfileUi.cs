using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Opens the profile of any player, and adds a button with the player's own avatar to the main page.</summary>
public sealed class PlayerProfileUi : Component
{
    private const string LastProfileFetchMinuteKey = "last_Daily_displayProfile";

    private readonly MainPageController page;
    private readonly Func<string, Element> createClubTab;
    private readonly Func<Element> createAvatar, createCoverImage;
    private readonly Func<Action?> getAvatarClickAction;
    private readonly AvatarButton btn_avatar_profile;
    private ProfileWindow? panel_profileKarbar;

    private PlayerProfileUi(MainPageController page, Func<string, Element> createClubTab, Func<Element> createAvatar, Func<Element> createCoverImage,
        Func<Action?> getAvatarClickAction)
    {
        this.page = page;
        this.createClubTab = createClubTab;
        this.createAvatar = createAvatar;
        this.createCoverImage = createCoverImage;
        this.getAvatarClickAction = getAvatarClickAction;
        btn_avatar_profile = page.PlaceInGarden(GardenPosition.Avatar, new AvatarButton(createAvatar(), my_displayHonor));
    }

    /// <param name="createClubTab">Creates the tab with the club achievements of the player with the given code.</param>
    /// <param name="createAvatar">Creates the player's own avatar, which must fill its parent and update itself.</param>
    /// <param name="createCoverImage">Creates the image at the top of the player's own profile. It must fill its parent and update itself.</param>
    /// <param name="getAvatarClickAction">Returns the action for a click on the avatar in the player's own profile. Null for no action.</param>
    public static PlayerProfileUi AddTo(
        MainPageController page, Func<string, Element> createClubTab, Func<Element> createAvatar, Func<Element> createCoverImage,
        Func<Action?> getAvatarClickAction) =>
        page.Add(new PlayerProfileUi(page, createClubTab, createAvatar, createCoverImage, getAvatarClickAction));

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Makes the avatar on the main page pulse until the player presses it, to draw attention to something new in the profile.</summary>
    public void PulseAvatarButton() => btn_avatar_profile.StartPulsing();

    /// <summary>Opens the player's own profile. Also requests the player's access code from the server, but at most once per minute.</summary>
    public void my_displayHonor()
    {
        btn_avatar_profile.StopPulsing();
        Open(PlayerInfo.Me);
        var minute = World.Current.Clock.LocalTime.Minute;
        if (minute == Storage.GetInt(LastProfileFetchMinuteKey, -1)) return;
        Storage.Set(LastProfileFetchMinuteKey, minute);
        page.ServerClient.my_displayProfile();
    }

    /// <summary>Opens the player's own profile on the tab for the club. Players join the club by finishing the ten-step challenge.</summary>
    public void btn_show_eftekharat_pelvariClub()
    {
        my_displayHonor();
        panel_profileKarbar!.show_eftekharat_pelvariClub();
    }

    /// <summary>Opens the profile of the given player, who may also be the player of this device.</summary>
    public void Open(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor);

    public void my_displayHonor_in_LeaderBoard(PlayerInfo player) => start_displayHonor(player, Endpoints.displayHonor_LeaderBoard);

    /// <summary>
    /// Opens a player's profile, always in a new window. In a reused window, late data of the previous player could appear under the wrong name.
    /// </summary>
    private void start_displayHonor(PlayerInfo player, Endpoint honoursEndpoint)
    {
        if (panel_profileKarbar.Exists()) panel_profileKarbar.Active = false;
        var face = player.IsMe ? Portrait.Create(createAvatar(), 140, getAvatarClickAction()) : Portrait.Create(Portrait.CreateDefaultAvatar(player.Code), 140);
        panel_profileKarbar = page.Windows.Open(new ProfileWindow(page, player, honoursEndpoint, face, createClubTab));
        if (player.IsMe) panel_profileKarbar.AddCoverImage(createCoverImage());
    }
}
