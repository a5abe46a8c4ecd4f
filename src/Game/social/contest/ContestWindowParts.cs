namespace Tarnvik.Social;

/// <summary>Creates the parts that the windows of all competitions share. Most parts are positioned by their distance from the window's top edge.</summary>
internal static class ContestWindowParts
{
    /// <summary>Tall windows contain a list, short windows a short text. Both heights leave the coin counter visible.</summary>
    public const float TallWindowHeight = 1100, ShortWindowHeight = 590;

    public const float WindowContentWidth = 624;

    /// <summary>In English: "Win new levels and collect stars. The first ten players get a prize."</summary>
    public const string HowToWinText = "مرحلههای تازه را ببر و ستاره جمع کن.\nده نفر اول جایزه میگیرند.";

    private static readonly TextStyle countdownStyle = TextStyles.Heading with { FontSize = 26, OutlineWidth = 3, Color = TextStyles.Title.Color };

    /// <summary>Creates a window with a header image, a title and the given parts. The close button does the same as the back key.</summary>
    public static Window CreateContestWindow(string name, string title, float height, Element header, params Element[] parts)
    {
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (688, height), Offset = (0, height > ShortWindowHeight + 200 ? 52 - (TallWindowHeight - height) / 2 : -30),
            Children = [header, WindowBuilder.CreateTitleRibbon(title, top: 4), .. parts],
        };
        window.Add(WindowParts.CreateCloseButton(() => window.BackKeyAction?.Invoke()));
        return window;
    }

    public static Image CreateHeader(string backgroundName, params Element[] children) => new("stage", backgroundName)
    {
        Anchor = Anchor.Top, Offset = (0, 30), Size = (WindowContentWidth, 240), Children = children,
    };

    /// <summary>Creates a header image with the prize between the given character and the game's mascot.</summary>
    public static Image CreatePrizeHeader(string backgroundName, string characterName, Element prizeImage)
    {
        prizeImage.WithAnchor(Anchor.Bottom, (0, -20));
        prizeImage.Add(new PulseAnimation { MaxScale = 1.05f });
        return CreateHeader(backgroundName, CreateCharacterImage(characterName, -204, 1.9f), CreateCharacterImage("mascot_encourage_18", 204, 1.4f),
            prizeImage);
    }

    public static Image CreateTrophyImage(string spriteName) => new("trophy", spriteName) { Size = (196, 196) };

    /// <summary>Creates a countdown at the bottom edge of the header image.</summary>
    /// <param name="getSecondsLeft">Returns null when the time is over.</param>
    public static Image CreateCountdown(Func<long?> getSecondsLeft, string endedText)
    {
        var timeLabel = new Label("txt_Time_remaining", "", countdownStyle) { Size = (200, 36), Offset = (0, -1), MinFontSize = 18 };
        var clockIcon = new Image("clock", "clock") { Anchor = Anchor.Right, Offset = (18, 0), Size = (58, 58) };
        return new Image("timer", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 244), Size = (244, 46), ScalesBordersWithHeight = true, Children = [timeLabel, clockIcon],
            // Ask for the remaining time in each frame instead of counting down, because the game can be paused.
            Components = [new ValueWatcher<long?>(getSecondsLeft, left =>
            {
                timeLabel.ShowTime(left, endedText);
                clockIcon.Active = left != null;
            })],
        };
    }

    public static Image CreateTextPanel(string heading, string text) => WindowBuilder.CreateInnerPanel(300, 76,
        new Label("heading", heading, TextStyles.ListRowTitle with { FontSize = 33 })
        {
            Anchor = Anchor.Top, Offset = (0, 22), Size = (570, 52), MinFontSize = 24,
        },
        new Label("txt", text, TextStyles.SecondaryText with { FontSize = 26 })
        {
            Anchor = Anchor.Top, Offset = (0, 76), Size = (560, 110), WrapsLines = true, MinFontSize = 20,
        });

    public static Window CreateContestMessageWindow(string name, string title, Element header, string buttonText, params Element[] parts)
    {
        var window = CreateContestWindow(name, title, ShortWindowHeight, header, parts);
        window.Add(WindowBuilder.CreateMainButton("btn_ok", buttonText, window.Close));
        return window;
    }

    public static void AddCelebration(Window window)
    {
        window.Add(new Confetti("shodi"));
        Audio.Play("complete_2");
    }

    private static Image CreateCharacterImage(string spriteName, float x, float pulseSeconds) => new(spriteName, spriteName)
    {
        Anchor = Anchor.Bottom, Offset = (x, -2), Size = (172, 172), KeepsAspectRatio = true,
        Components = [new PulseAnimation { PeriodSeconds = pulseSeconds }],
    };
}
