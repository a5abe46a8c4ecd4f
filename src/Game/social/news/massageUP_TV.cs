using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The strip under the counters, through which the server's announcements run to the right, so that their beginning comes first.
/// It takes no touches, and steps back between two passes.
/// </summary>
public sealed class massageUP_TV : Component
{
    private const float speedText = 70, StripWidth = 440, FadeSeconds = 0.3f;
    private const string TextSeparator = "    ";

    /// <summary>In letters that nobody has written.</summary>
    private const int PauseLetterCount = 50;

    private readonly group_mgr server;
    private readonly Label txt_Declaration = new("txt_Declaration", "", TextStyles.Heading with { FontSize = 23, OutlineWidth = 0 })
    {
        Anchor = Anchor.Left, Pivot = (1, 0.5f), Offset = (0, -1),
    };

    /// <summary>The page asks again whenever something was given. Nobody wants to read the same twice in a row.</summary>
    private readonly HashSet<string> addedAnnouncements = [];

    private int tedadCh_MassageUP_TV = PauseLetterCount;
    private Coroutine? scrollCoroutine;

    private massageUP_TV(group_mgr server) => this.server = server;

    /// <summary>The length of one pass, in seconds.</summary>
    public float time_reset => tedadCh_MassageUP_TV * 0.25f + 17.4f;

    public string MessageHa => txt_Declaration.Text;

    private Element Strip => (Element)Object;

    public static massageUP_TV AddTo(Page page, OwnGroup group)
    {
        var banner = new massageUP_TV(page.Server);
        page.PlaceInGarden(GardenPosition.Strip, new Image("massageUP_TV", "banner_strip")
        {
            Size = (StripWidth, 48), IsTouchable = false, Alpha = 0, Components = [banner],
            Children =
            [
                new Element("slit") { Anchor = Anchor.Stretch, Margin = new(14, 0, 30, 0), ClipsContent = true, Children = [banner.txt_Declaration] },
                new Image("horn", "banner_horn") { Anchor = Anchor.Right, Offset = (12, -2), Size = (62, 62) },
            ],
        });
        page.Profile.RefreshCompleted.Add(banner.insatiate_TV_Total_item);
        group.Changed.Add(banner.ReloadAnnouncements);
        return banner;
    }

    /// <summary>Asks for the announcements. They are added to those of this visit.</summary>
    public void insatiate_TV_Total_item() => server.SendRequest(new(Endpoints.displayDeclaration)
    {
        ReplacementKey = this,
        RecordsReceived = records =>
        {
            foreach (var text in records.ParseValidRecords(static record => record.ReadText(1)).Where(addedAnnouncements.Add)) setDeclaration(text);
            motionMassage();
        },
    });

    protected override void OnEnabled() => motionMassage();

    /// <summary>Whoever has just joined a group needs no more advice to join one.</summary>
    private void ReloadAnnouncements()
    {
        addedAnnouncements.Clear();
        (txt_Declaration.Text, tedadCh_MassageUP_TV) = ("", PauseLetterCount);
        insatiate_TV_Total_item();
    }

    private void setDeclaration(string text)
    {
        tedadCh_MassageUP_TV += text.Length;
        txt_Declaration.Text = TextSeparator + MessageHa + TextSeparator + text.ReplaceLineEndings(" ");
    }

    /// <summary>A new pass takes the place of the one that runs.</summary>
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
            Strip.Alpha = Math.Clamp(Strip.Alpha + (MessageHa.Length > 0 && scrolledDistance < StripWidth + txt_Declaration.Width ? alphaChange : -alphaChange), 0, 1);
            txt_Declaration.Position = new Vector2(scrolledDistance, 0);
            yield return null;
        }
    }
}
