/*
 * Creates the banners that pop up over the board, all inactive at first, and puts them on one
 * canvas. A banner is shown by activating it: its SiblingHider then switches off the others, and
 * its TimedPopup holds the display time and the sound. Texts that depend on the level are filled
 * in late, through a Prepare callback for the failure banner and through OnEnterGame for the title
 * of the start banner. Build has to place the banners on the canvas before one is activated,
 * because SiblingHider reads the parent.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Short messages that appear in front of the board and disappear by themselves, such as praise or the message that no moves are left.</summary>
internal sealed class LevelBanners
{
    /// <summary>
    /// Must stay above the two styles below: static fields are initialized in textual order, and
    /// both copy this one.
    /// </summary>
    private static readonly TextStyle largeTextStyle = TextStyles.LargeAmount with { FontSize = 76, OutlineWidth = 7, ShadowDistance = 4 };
    private static readonly TextStyle pinkTextStyle = largeTextStyle with
    {
        Color = Color.White,
        GradientBottomColor = Color.FromHex("#FFB3D9"),
        OutlineColor = Palette.OutlineOnPink
    };
    private static readonly TextStyle violetTextStyle = largeTextStyle with
    {
        Color = Color.White,
        GradientBottomColor = Color.FromHex("#D9C6F7"),
        OutlineColor = Palette.OutlineOnViolet
    };

    public Element[] PraiseBanners { get; } =
    [
        CreateOneLineBanner("gratz_1", "آفرین!", largeTextStyle, "praise_1"),
        CreateOneLineBanner("gratz_2", "چه خوشمزه!", pinkTextStyle, "praise_2"),
        CreateOneLineBanner("gratz_3", "عالی بود!", largeTextStyle, "praise_3"),
        CreateOneLineBanner("gratz_4", "شگفتانگیز!", violetTextStyle, "praise_4"),
    ];

    public Element Complete { get; } = CreateOneLineBanner("CompleteWord", "به هدف رسیدی!", largeTextStyle, "complete_1", visibleSeconds: 1.2f);
    /// <summary>
    /// The text starts empty and is worked out through the callback, because this object is created
    /// without knowing whether the level limits moves or time.
    /// </summary>
    public Element Failed { get; } = CreateOneLineBanner(
        "FailedWord", "", violetTextStyle with { FontSize = 68 }, "gameOver_2", visibleSeconds: 1.6f, GetFailureReasonText);
    public Element NoMoreMatches { get; } = CreateTitleBanner("NoMoreMatches", "بازی گره خورد!", "مهرهها را قاطی میکنیم", visibleSeconds: 1.3f);
    public Element LevelCompletedBanner { get; } = CreateTitleBanner("PreCompleteBanner", "مرحله تمام شد!", "", visibleSeconds: 2.6f);
    public Element Start { get; } = CreateStartBanner();

    /// <summary>
    /// Places the same instances that the properties expose, so activating a property's banner
    /// shows it on this canvas.
    /// </summary>
    public Canvas Build() => new("Words", Layers.InFrontOfPanels, 50)
    {
        IsTouchable = false, Children = [.. PraiseBanners, Complete, Failed, NoMoreMatches, LevelCompletedBanner, Start],
    };

    /// <summary>
    /// Missing level data also gives the text about moves, since the pattern matches only a level
    /// with a time limit.
    /// </summary>
    private static string GetFailureReasonText() => LevelManager.THIS.levelData is { limitType: LIMIT.TIME } ? "زمان تمام شد" : "حرکتها تمام شد";

    private static Element CreateStartBanner()
    {
        // The subtitle is a single space on purpose: its length of 1 puts the title at offset 34
        // instead of 58, the position for banners without a subtitle.
        var start = CreateTitleBanner("panel_start_level", "", " ", visibleSeconds: 1.2f, "star_whoosh");
        start.Size = (680, 218);
        // Starts empty and is handed to the TargetGUIGroup below as its description; nothing in
        // this class writes the task text.
        var task = new Label("txt_task", "", TextStyles.Heading) { Anchor = Anchor.Stretch, Margin = new(24, 8, 24, 12), WrapsLines = true, MinFontSize = 18 };
        start.Add(new Image("task", Skin.Tooltip.SpriteName) { Anchor = Anchor.Bottom, Offset = (0, 108), Size = (620, 108), Children = [task] });
        start.Add(new Row("goals")
        {
            Anchor = Anchor.Bottom, Offset = (0, -36), Size = (430, 86), IsRightToLeft = true, Components = [new TargetGUIGroup { description = task }],
        });
        // Relies on CreateTitleBanner naming its label "title". After a rename there, Find would
        // no longer return the label, and the error would surface only when the title is updated.
        start.Add(new LevelTitleUpdater((Label)start.Find("title")!));
        return start;
    }

    private static Element CreateOneLineBanner(
        string name, string initialText, TextStyle style, string soundName, float visibleSeconds = 0.7f, Func<string>? getText = null)
    {
        var label = new Label("text", initialText, style);
        // Left out of the row's layout so that it stretches behind the text as a background
        // instead of taking a place beside it.
        var plate = new Image("plate", Skin.Tooltip.SpriteName) { Anchor = Anchor.Stretch, IgnoresParentLayout = true };
        // Banners with a fixed text pass no getText, so Prepare stays null and the initial text
        // remains.
        var popup = new TimedPopup(visibleSeconds) { Sound = soundName, Prepare = getText == null ? null : () => label.Text = getText() };
        return new Row(name)
        {
            Active = false, Padding = new(44, 4, 44, 14), Offset = (0, 10), Children = [plate, label],
            Components = [new SiblingHider(), popup, new PopupCloserOnPlayStart(popup)],
        };
    }

    private static Element CreateTitleBanner(string name, string title, string subtitle, float visibleSeconds, string? soundName = null)
    {
        // Without a subtitle the title sits 24 units lower, at 58 instead of 34, to fill the free
        // space.
        var titleLabel = new Label("title", title, Skin.LevelBanner.TextStyle) { Anchor = Anchor.Top, Offset = (0, subtitle.Length > 0 ? 34 : 58) };
        var subtitleLabel = new Label("text", subtitle, TextStyles.Heading) { Anchor = Anchor.Bottom, Offset = (0, -52) };
        // Has no PopupCloserOnPlayStart, unlike the one-line banners, so the start of play doesn't
        // cut these messages short.
        return new Image(name, Skin.LevelBanner.SpriteName)
        {
            Active = false,
            Size = (592, 190),
            Offset = (0, 10),
            Children = [titleLabel, subtitleLabel],
            Components = [new SiblingHider(), new TimedPopup(visibleSeconds) { Sound = soundName }],
        };
    }

    /// <summary>Hides the other messages when a message appears, because all are at the same position.</summary>
    private sealed class SiblingHider : Component
    {
        protected override void OnEnabled()
        {
            foreach (var other in Object.Parent!.Children)
            {
                // Skips its own banner, which would otherwise vanish the moment it appears.
                // Switching the others off doesn't set off their own SiblingHider, which acts only
                // on enabling.
                if (other != Object) other.Active = false;
            }
        }
    }

    /// <summary>Closes a message as soon as the player touches a piece, so that the message doesn't cover the board.</summary>
    private sealed class PopupCloserOnPlayStart(TimedPopup popup) : Component
    {
        /// <summary>
        /// The event is static, so the handler has to be removed in OnDisabled; otherwise it would
        /// outlive the banner's display and pile up with each showing.
        /// </summary>
        protected override void OnEnabled() => LevelManager.OnStartPlay += popup.CloseEarly;
        protected override void OnDisabled() => LevelManager.OnStartPlay -= popup.CloseEarly;
    }

    /// <summary>Shows the level's title on the start banner. The banner appears before the level is loaded, so its title must be set afterwards.</summary>
    private sealed class LevelTitleUpdater(Label titleLabel) : Component
    {
        /// <summary>
        /// Listens only while enabled, so the start banner must already be showing when OnEnterGame
        /// is raised for the title to change.
        /// </summary>
        protected override void OnEnabled() => LevelManager.OnEnterGame += UpdateTitle;
        protected override void OnDisabled() => LevelManager.OnEnterGame -= UpdateTitle;

        private void UpdateTitle() => titleLabel.Text = LevelTitle.GetTitle(LevelManager.THIS);
    }
}
