namespace Tarnvik.MainPage;

/// <summary>The icons of the two columns, from the top: first what is the player's own, then what is shared with others.</summary>
public enum IconPlace
{
    DailyReward, DailyChallenge, Stadium, TenSteps, Club, Sale, WinChest, SocialPage,
    Tournament, Battle, NationalCup, MakersCup, News, Inbox,
}

/// <summary>
/// The way to a feature, in one of the page's columns. It asks its feature in every frame what to show, so its questions
/// must be cheap and make no garbage.
/// </summary>
public sealed class PageIcon : Button
{
    private static readonly TextStyle word = Type.Heading with { Size = 20, Outline = 2.4f };

    private readonly Image plate;
    private readonly Label text;
    private readonly RedBadge badge;
    private long? shownTime;

    public PageIcon(string name, IconPlace place, string picture, string caption, Action open)
        : base(name, place is >= IconPlace.Tournament and <= IconPlace.MakersCup ? "icon_button_event" : "icon_button")
    {
        Place = place;
        Size = (96, 100);
        Picture = new Image("picture", picture) { Size = (78, 78), Offset = (0, -5), KeepAspect = true };
        text = new Label("caption", caption, word) { Size = (96, 30), Offset = (0, -1), SmallestSize = 15 };
        plate = new Image("plate", "caption_plate") { Size = (108, 36), Offset = (0, 49), KeepsHeight = true, IsTarget = true, Children = [text] };
        badge = new RedBadge { Offset = (place < IconPlace.Tournament ? -36 : 36, -34) };
        Caption = caption;
        Add(Picture);
        Add(plate);
        Add(badge);
        Click.Add(open);
    }

    public IconPlace Place { get; }
    public Image Picture { get; }

    public string Caption
    {
        get;
        set
        {
            field = value;
            if (shownTime == null) text.Text = value;
        }
    }

    /// <summary>The feature has opened for the player. Until then the column closes up over the icon.</summary>
    public Func<bool> IsOpen { get; init; } = static () => true;

    /// <summary>What the red badge says; see <see cref="RedBadge.Count"/>.</summary>
    public Func<int> Count { get; init; } = static () => 0;

    /// <summary>Seconds that stand in the place of the caption, while there are any.</summary>
    public Func<long?> Countdown { get; init; } = static () => null;

    internal void Look()
    {
        badge.Count = Count();
        var time = Countdown();
        if (time == shownTime) return;
        if (time.HasValue != shownTime.HasValue)
        {
            plate.Show(time.HasValue ? "timer_plate" : "caption_plate");
            text.Color = time.HasValue ? Type.Title.Color : null;
        }
        shownTime = time;
        text.WriteTime(time is { } seconds ? Math.Max(0, seconds) : null, Caption);
    }
}
