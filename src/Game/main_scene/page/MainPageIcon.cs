namespace Tarnvik.MainPage;

/// <summary>The positions of the icons on the main page, from top to bottom.</summary>
public enum IconSlot
{
    // Right column
    DailyReward, DailyChallenge, Stadium, TenSteps, Club, Sale, WinChest, SocialPage,
    // Left column
    Tournament, Battle, NationalCup, MakersCup, News, Inbox,
}

/// <summary>
/// An icon on the main page that opens a feature. Callbacks such as <see cref="GetBadgeCount"/> run in every frame, so they must be fast and must not allocate
/// memory.
/// </summary>
public sealed class MainPageIcon : Button
{
    private static readonly TextStyle captionStyle = TextStyles.Heading with { FontSize = 20, OutlineWidth = 2.4f };

    private readonly Image captionBackground;
    private readonly Label captionLabel;
    private readonly NotificationBadge badge;
    private long? displayedCountdownSeconds;

    public MainPageIcon(string name, IconSlot slot, string spriteName, string caption, Action openFeature)
        : base(name, slot is >= IconSlot.Tournament and <= IconSlot.MakersCup ? "icon_button_event" : "icon_button")
    {
        Slot = slot;
        Size = (96, 100);
        IconImage = new Image("picture", spriteName) { Size = (78, 78), Offset = (0, -5), KeepsAspectRatio = true };
        captionLabel = new Label("caption", caption, captionStyle) { Size = (96, 30), Offset = (0, -1), MinFontSize = 15 };
        captionBackground = new Image(
            "plate", "caption_plate")
        { Size = (108, 36), Offset = (0, 49), ScalesBordersWithHeight = true, BlocksTouches = true, Children = [captionLabel] };
        badge = new NotificationBadge { Offset = (slot < IconSlot.Tournament ? -36 : 36, -34) };
        Caption = caption;
        Add(IconImage);
        Add(captionBackground);
        Add(badge);
        OnClicked.Add(openFeature);
    }

    public IconSlot Slot { get; }
    public Image IconImage { get; }

    public string Caption
    {
        get;
        set
        {
            field = value;
            if (displayedCountdownSeconds == null) captionLabel.Text = value;
        }
    }

    /// <summary>Whether the player can use the feature. If not, the icon is hidden and the icons below it move up.</summary>
    public Func<bool> IsAvailable { get; init; } = static () => true;

    /// <summary>Returns the number on the icon's badge. See <see cref="NotificationBadge.Count"/> for special values.</summary>
    public Func<int> GetBadgeCount { get; init; } = static () => 0;

    /// <summary>Returns the remaining seconds of a countdown that replaces the icon's caption. Null if there is no countdown.</summary>
    public Func<long?> GetCountdownSeconds { get; init; } = static () => null;

    internal void UpdateBadgeAndCaption()
    {
        badge.Count = GetBadgeCount();
        var countdownSeconds = GetCountdownSeconds();
        if (countdownSeconds == displayedCountdownSeconds) return;
        if (countdownSeconds.HasValue != displayedCountdownSeconds.HasValue)
        {
            captionBackground.ShowSprite(countdownSeconds.HasValue ? "timer_plate" : "caption_plate");
            captionLabel.Color = countdownSeconds.HasValue ? TextStyles.Title.Color : null;
        }
        displayedCountdownSeconds = countdownSeconds;
        captionLabel.ShowTime(countdownSeconds is { } seconds ? Math.Max(0, seconds) : null, Caption);
    }
}
