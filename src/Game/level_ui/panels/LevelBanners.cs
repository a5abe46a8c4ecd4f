using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Words that appear over the board and go by themselves: praise, the end of the moves, no move left.</summary>
internal sealed class LevelBanners
{
    private static readonly TextStyle largeText = TextStyles.Amount with { Size = 76, Outline = 7, ShadowDistance = 4 };
    private static readonly TextStyle pinkText = largeText with { Color = Color.White, BottomColor = Color.Hex("#FFB3D9"), OutlineColor = Palette.OnPink };
    private static readonly TextStyle violetText = largeText with { Color = Color.White, BottomColor = Color.Hex("#D9C6F7"), OutlineColor = Palette.OnViolet };

    public Element[] Praise { get; } =
    [
        WordBanner("gratz_1", "آفرین!", largeText, "praise_1"),
        WordBanner("gratz_2", "چه خوشمزه!", pinkText, "praise_2"),
        WordBanner("gratz_3", "عالی بود!", largeText, "praise_3"),
        WordBanner("gratz_4", "شگفتانگیز!", violetText, "praise_4"),
    ];

    public Element Complete { get; } = WordBanner("CompleteWord", "به هدف رسیدی!", largeText, "complete_1", stay: 1.2f);
    public Element Failed { get; } = WordBanner("FailedWord", "", violetText with { Size = 68 }, "gameOver_2", stay: 1.6f, OutOfMovesOrTimeText);
    public Element NoMoreMatches { get; } = Banner("NoMoreMatches", "بازی گره خورد!", "مهرهها را قاطی میکنیم", stay: 1.3f);
    public Element PreComplete { get; } = Banner("PreCompleteBanner", "مرحله تمام شد!", "", stay: 2.6f);
    public Element Start { get; } = StartBanner();

    public Canvas Build() => new("Words", Layers.Ui, 50)
    {
        Touchable = false, Children = [.. Praise, Complete, Failed, NoMoreMatches, PreComplete, Start],
    };

    private static string OutOfMovesOrTimeText() => LevelManager.THIS.levelData is { limitType: LIMIT.TIME } ? "زمان تمام شد" : "حرکتها تمام شد";

    private static Element StartBanner()
    {
        var start = Banner("panel_start_level", "", " ", stay: 1.2f, "star_whoosh");
        start.Size = (680, 218);
        var task = new Label("txt_task", "", TextStyles.Heading) { Anchor = Anchor.Stretch, Margin = new(24, 8, 24, 12), Wraps = true, MinFontSize = 18 };
        start.Add(new Image("task", Skin.Tooltip.SpriteName) { Anchor = Anchor.Bottom, Offset = (0, 108), Size = (620, 108), Children = [task] });
        start.Add(new Row("goals")
        {
            Anchor = Anchor.Bottom, Offset = (0, -36), Size = (430, 86), FromRight = true, Components = [new TargetGUIGroup { description = task }],
        });
        start.Add(new TitleUpdater((Label)start.Find("title")!));
        return start;
    }

    private static Element WordBanner(string name, string words, TextStyle style, string sound, float stay = 0.7f, Func<string>? text = null)
    {
        var label = new Label("text", words, style);
        var plate = new Image("plate", Skin.Tooltip.SpriteName) { Anchor = Anchor.Stretch, IgnoresLayout = true };
        var passing = new TimedPopup(stay) { Sound = sound, Prepare = text == null ? null : () => label.Text = text() };
        return new Row(name)
        {
            Active = false, Padding = new(44, 4, 44, 14), Offset = (0, 10), Children = [plate, label],
            Components = [new SiblingHider(), passing, new CloseOnPlay(passing)],
        };
    }

    private static Element Banner(string name, string words, string below, float stay, string? sound = null)
    {
        var head = new Label("title", words, Skin.Banner.TextStyle) { Anchor = Anchor.Top, Offset = (0, below.Length > 0 ? 34 : 58) };
        var text = new Label("text", below, TextStyles.Heading) { Anchor = Anchor.Bottom, Offset = (0, -52) };
        return new Image(name, Skin.Banner.SpriteName)
        {
            Active = false,
            Size = (592, 190),
            Offset = (0, 10),
            Children = [head, text],
            Components = [new SiblingHider(), new TimedPopup(stay) { Sound = sound }],
        };
    }

    /// <summary>All words stand in the same place: a new one takes it from the last.</summary>
    private sealed class SiblingHider : Component
    {
        protected override void OnEnabled()
        {
            foreach (var other in Object.Parent!.Children)
            {
                if (other != Object) other.Active = false;
            }
        }
    }

    /// <summary>Whoever plays on needs to see the board.</summary>
    private sealed class CloseOnPlay(TimedPopup word) : Component
    {
        protected override void OnEnabled() => LevelManager.OnStartPlay += word.CloseEarly;
        protected override void OnDisabled() => LevelManager.OnStartPlay -= word.CloseEarly;
    }

    /// <summary>The level is only read when the banner is already up.</summary>
    private sealed class TitleUpdater(Label title) : Component
    {
        protected override void OnEnabled() => LevelManager.OnEnterGame += UpdateTitle;
        protected override void OnDisabled() => LevelManager.OnEnterGame -= UpdateTitle;

        private void UpdateTitle() => title.Text = LevelTitle.TextFor(LevelManager.THIS);
    }
}
