using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The club on the main page: it counts the day, has its icon, and fills the club's tab of any player's profile.</summary>
public sealed class pelvariClub(Page page) : Component
{
    private const int IconUnlockLevel = 51;

    /// <summary>The player wants to see their own club.</summary>
    public Signal OwnClubRequested { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    public static pelvariClub AddTo(Page page)
    {
        var club = page.Add(new pelvariClub(page));
        page.Add(new PageIcon("btn_club", IconSlot.Club, "crown", "باشگاه", club.OwnClubRequested.Raise)
        {
            IsAvailable = static () => Player.HighestLevel >= IconUnlockLevel,
            // The club lies in the player's profile, and this is the cover of most.
            SpriteSheetsToPreload = [.. ClubMemberView.RequiredSpriteSheets, "look_cover_0"],
        });
        ClubRequests.SubscribeToServer(page.Server);
        return club;
    }

    protected override void OnStart() => CountPlayedDay();

    private static void CountPlayedDay()
    {
        ClubProgress.UpdateCurrentDay();
        Store.TrySave();
    }

    /// <summary>The club of the player with this code. It fills a light field, and asks the server itself.</summary>
    public Element Tab(string code)
    {
        var list = new ServerDataList("club", "از باشگاه خبری نرسید.", "crown");
        var request = new ServerRequest(Endpoints.displaypelvariClub, ("code_user", code));
        if (code == Player.Code) ShowOwnClub(list, request);
        else list.LoadRows(page.Server, request, static all => all.TakeLast(1).Select(set_pelvariClub.insatiate_pelvariClub).ToArray());
        return list;
    }

    /// <summary>What the device knows shows at once. A member's is sent first, or the answer would be that of the last sync.</summary>
    private void ShowOwnClub(ServerDataList list, ServerRequest request)
    {
        // The page may have stood open over midnight.
        CountPlayedDay();
        list.Show([ClubMemberView.set_pelvariClub_state_inUI(ClubProgress.IsMember ? ClubProgress.OwnMemberRecord : null, isOwn: true)]);
        if (ClubProgress.IsMember) page.Server.startupdatepelvariClub(onCompleted: Ask);
        else Ask();

        void Ask() => page.Server.SendRequest(request with
        {
            RecordsReceived = records =>
            {
                if (records is not [.., var last] || last.ReadText(0) != Player.Code || ClubMemberRecord.ReadFrom(last) == null) return;
                list.Show([set_pelvariClub.insatiate_pelvariClub(last)]);
            },
        });
    }
}
