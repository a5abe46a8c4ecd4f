namespace Tarnvik.Social;

/// <summary>What the windows of the competitions are made of. Parts are placed by their distance from the window's upper edge.</summary>
internal static class ContestWindowParts
{
    /// <summary>The height of a window with a list, and of one with a few words.</summary>
    public const float TallHeight = 1100, ShortHeight = 590;

    public const float InnerWidth = 624;

    /// <summary>For a contest of single players that pays the places of <see cref="Prize"/>.</summary>
    public const string HowToWinText = "مرحلههای تازه را ببر و ستاره جمع کن.\nده نفر اول جایزه میگیرند.";

    private static readonly TextStyle countdownStyle = TextStyles.Heading with { Size = 26, Outline = 3, Color = TextStyles.Title.Color };

    /// <summary>
    /// A stage under a ribbon, and what follows below. The counters stay in sight above the tallest. Its cross does what the back
    /// key does.
    /// </summary>
    public static Window StageWindow(string name, string title, float height, Element stage, params Element[] parts)
    {
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (688, height), Offset = (0, height > ShortHeight + 200 ? 52 - (TallHeight - height) / 2 : -30),
            Children = [stage, Panels.Ribbon(title, top: 4), .. parts],
        };
        window.Add(MenuParts.CloseButton(() => window.Back?.Invoke()));
        return window;
    }

    public static Image Stage(string picture, params Element[] figures) => new("stage", picture)
    {
        Anchor = Anchor.Top, Offset = (0, 30), Size = (InnerWidth, 240), Children = figures,
    };

    /// <summary>What is to be won stands on the dais, between a guest and Fandogh.</summary>
    public static Image PrizeStage(string picture, string guest, Element prize)
    {
        prize.Anchored(Anchor.Bottom, (0, -20));
        prize.Add(new PulseAnimation { MaxScale = 1.05f });
        return Stage(picture, CharacterImage(guest, -204, 1.9f), CharacterImage("mascot_encourage_18", 204, 1.4f), prize);
    }

    public static Image TrophyImage(string picture) => new("trophy", picture) { Size = (196, 196) };

    /// <summary>
    /// The time that is left, astride the foot of the stage. It is asked for and not counted, since the game stands still while its
    /// window is in the background.
    /// </summary>
    /// <param name="seconds">Null when it is over.</param>
    public static Image Countdown(Func<long?> seconds, string over)
    {
        var time = new Label("txt_Time_remaining", "", countdownStyle) { Size = (200, 36), Offset = (0, -1), MinFontSize = 18 };
        var clock = new Image("clock", "clock") { Anchor = Anchor.Right, Offset = (18, 0), Size = (58, 58) };
        return new Image("timer", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 244), Size = (244, 46), ScalesWithHeight = true, Children = [time, clock],
            Components = [new ValueWatcher<long?>(seconds, left =>
            {
                time.WriteTime(left, over);
                clock.Active = left != null;
            })],
        };
    }

    /// <summary>The field of a short window: what this is about, and how it goes.</summary>
    public static Image TextPanel(string heading, string text) => Panels.Field(300, 76,
        new Label("heading", heading, TextStyles.Name with { Size = 33 })
        {
            Anchor = Anchor.Top, Offset = (0, 22), Size = (570, 52), MinFontSize = 24,
        },
        new Label("txt", text, TextStyles.Secondary with { Size = 26 })
        {
            Anchor = Anchor.Top, Offset = (0, 76), Size = (560, 110), Wraps = true, MinFontSize = 20,
        });

    /// <summary>A short window whose button only closes it.</summary>
    public static Window MessageWindow(string name, string title, Element stage, string button, params Element[] parts)
    {
        var window = StageWindow(name, title, ShortHeight, stage, parts);
        window.Add(Panels.MainButton("btn_ok", button, window.Close));
        return window;
    }

    public static void Celebrate(Window window)
    {
        window.Add(new Confetti("shodi"));
        Audio.Play("complete_2");
    }

    private static Image CharacterImage(string picture, float x, float breath) => new(picture, picture)
    {
        Anchor = Anchor.Bottom, Offset = (x, -2), Size = (172, 172), KeepAspect = true, Components = [new PulseAnimation { Seconds = breath }],
    };
}
