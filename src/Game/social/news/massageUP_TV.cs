using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A strip on the main page through which announcements scroll to the right, because Persian is read from right to left.</summary>
public sealed class massageUP_TV : Component
{
    private const float speedText = 70, StripWidth = 440, FadeSeconds = 0.3f;
    private const string TextSeparator = "    ";

    /// <summary>The longer the scrolling text, the later it starts again. This constant adds a pause, as if the text had this many more letters.</summary>
    private const int PauseLetterCount = 50;

    private readonly group_mgr server;
    private readonly Label txt_Declaration = new("txt_Declaration", "", TextStyles.Heading with { FontSize = 23, OutlineWidth = 0 })
    {
        Anchor = Anchor.Left, Pivot = (1, 0.5f), Offset = (0, -1),
    };

    /// <summary>The announcements that the strip already contains. The page fetches the announcements repeatedly, but each one is added only once.</summary>
    private readonly HashSet<string> addedAnnouncements = [];

    private int tedadCh_MassageUP_TV = PauseLetterCount;
    private Coroutine? scrollCoroutine;

    private massageUP_TV(group_mgr server) => this.server = server;

    /// <summary>The scrolling text is repeated at this interval, in seconds. A longer text has a longer interval.</summary>
    public float time_reset => tedadCh_MassageUP_TV * 0.25f + 17.4f;

    public string MessageHa => txt_Declaration.Text;

    private Element Strip => (Element)Object;

    public static massageUP_TV AddTo(MainPageController page, JoinedGroup group)
    {
        var banner = new massageUP_TV(page.ServerClient);
        page.PlaceInGarden(GardenPosition.Strip, new Image("massageUP_TV", "banner_strip")
        {
            Size = (StripWidth, 48), IsTouchable = false, Alpha = 0, Components = [banner],
            Children =
            [
                new Element("slit") { Anchor = Anchor.Stretch, Margin = new(14, 0, 30, 0), ClipsContent = true, Children = [banner.txt_Declaration] },
                new Image("horn", "banner_horn") { Anchor = Anchor.Right, Offset = (12, -2), Size = (62, 62) },
            ],
        });
        page.PlayerDataSync.RefreshCompleted.Add(banner.insatiate_TV_Total_item);
        group.Changed.Add(banner.ReloadAnnouncements);
        return banner;
    }

    /// <summary>Fetches announcements from the server, and adds the new ones to the text that scrolls across the main page.</summary>
    public void insatiate_TV_Total_item() => server.SendRequest(new(Endpoints.displayDeclaration)
    {
        CancellationKey = this,
        RecordsReceived = records =>
        {
            foreach (var text in records.ParseValidRecords(static record => record.ReadText(1)).Where(addedAnnouncements.Add)) setDeclaration(text);
            motionMassage();
        },
    });

    protected override void OnEnabled() => motionMassage();

    /// <summary>Called when the player has joined or left a group, because some announcements depend on the player's group.</summary>
    private void ReloadAnnouncements()
    {
        addedAnnouncements.Clear();
        (txt_Declaration.Text, tedadCh_MassageUP_TV) = ("", PauseLetterCount);
        // The server may have no announcements for the new group. The strip then stays hidden.
        Strip.Alpha = 0;
        insatiate_TV_Total_item();
    }

    private void setDeclaration(string text)
    {
        tedadCh_MassageUP_TV += text.Length;
        txt_Declaration.Text = TextSeparator + MessageHa + TextSeparator + text.ReplaceLineEndings(" ");
    }

    /// <summary>Restarts the scrolling text from its beginning.</summary>
    private void motionMassage()
    {
        StopCoroutine(scrollCoroutine);
        txt_Declaration.Position = Vector2.Zero;
        if (IsActive && MessageHa.Length > 0) scrollCoroutine = RunCoroutine(motionM());
    }

    private IEnumerator motionM()
    {
        var clock = World.Current.Clock;
        for (var time = 0f; ; time = (time + clock.DeltaTime) % time_reset)
        {
            var scrolledDistance = speedText * time;
            var alphaChange = clock.DeltaTime / FadeSeconds;
            Strip.Alpha = Math.Clamp(
                Strip.Alpha + (MessageHa.Length > 0 && scrolledDistance < StripWidth + txt_Declaration.Width ? alphaChange : -alphaChange), 0, 1);
            txt_Declaration.Position = new Vector2(scrolledDistance, 0);
            yield return null;
        }
    }
}
