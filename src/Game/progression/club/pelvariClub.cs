using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Adds the club to the main page. Players who have finished the ten-step challenge are members, and earn awards for wins and days of play.</summary>
public sealed class pelvariClub(MainPageController page) : Component
{
    private const int IconUnlockLevel = 51;

    /// <summary>Raised when the player taps the club's icon.</summary>
    public Signal OwnClubRequested { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    public static pelvariClub AddTo(MainPageController page)
    {
        var club = page.Add(new pelvariClub(page));
        page.Add(new MainPageIcon("btn_club", IconSlot.Club, "crown", "باشگاه", club.OwnClubRequested.Raise)
        {
            IsAvailable = static () => Player.HighestLevel >= IconUnlockLevel,
            // The club is a tab in the player's profile, so also load the cover image that most profiles have.
            SpriteSheetsToPreload = [.. ClubMembershipView.RequiredSpriteSheets, "look_cover_0"],
        });
        ClubRequests.RegisterAutomaticRequests(page.ServerClient);
        return club;
    }

    protected override void OnStart() => CountPlayedDay();

    private static void CountPlayedDay()
    {
        ClubMemberProgress.UpdateBadgesAndPlayedDays();
        Storage.TrySave();
    }

    /// <summary>Creates the club tab for the player with this code, and requests the player's results from the server.</summary>
    public Element Tab(string code)
    {
        var list = new LoadableListView("club", "از باشگاه خبری نرسید.", "crown");
        var request = new ServerRequest(Endpoints.displaypelvariClub, ("code_user", code));
        if (code == Player.Id) ShowOwnClub(list, request);
        else list.LoadRows(page.ServerClient, request, static all => all.TakeLast(1).Select(set_pelvariClub.insatiate_pelvariClub).ToArray());
        return list;
    }

    /// <summary>Shows the player's own results: first those from this device, then the server's response.</summary>
    private void ShowOwnClub(LoadableListView list, ServerRequest request)
    {
        // Count today as a played day now, because the main page may have been open since yesterday.
        CountPlayedDay();
        list.Show([ClubMembershipView.set_pelvariClub_state_inUI(ClubMemberProgress.IsMember ? ClubMemberProgress.OwnMemberRecord : null, isOwn: true)]);
        // Send the current results first, so that the server's response contains them.
        if (ClubMemberProgress.IsMember) page.ServerClient.startupdatepelvariClub(onCompleted: Ask);
        else Ask();

        void Ask() => page.ServerClient.SendRequest(request with
        {
            RecordsReceived = records =>
            {
                if (records is not [.., var last] || last.ReadText(0) != Player.Id || ClubMemberRecord.ReadFrom(last) == null) return;
                list.Show([set_pelvariClub.insatiate_pelvariClub(last)]);
            },
        });
    }
}
