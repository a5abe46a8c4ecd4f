using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Words that appear over the board and go by themselves: praise, the end of the moves, no move left.</summary>
internal sealed class LevelBanners
{
    private static readonly TextStyle large = Type.Amount with { Size = 76, Outline = 7, Drop = 4 };
    private static readonly TextStyle pink = large with { Color = Color.White, Foot = Color.Hex("#FFB3D9"), OutlineColor = Palette.OnPink };
    private static readonly TextStyle violet = large with { Color = Color.White, Foot = Color.Hex("#D9C6F7"), OutlineColor = Palette.OnViolet };

    public Element[] Praise { get; } =
    [
        Word("gratz_1", "آفرین!", large, "praise_1"),
        Word("gratz_2", "چه خوشمزه!", pink, "praise_2"),
        Word("gratz_3", "عالی بود!", large, "praise_3"),
        Word("gratz_4", "شگفتانگیز!", violet, "praise_4"),
    ];

    public Element Complete { get; } = Word("CompleteWord", "به هدف رسیدی!", large, "complete_1", stay: 1.2f);
    public Element Failed { get; } = Word("FailedWord", "", violet with { Size = 68 }, "gameOver_2", stay: 1.6f, WhatRanOut);
    public Element NoMoreMatches { get; } = Banner("NoMoreMatches", "بازی گره خورد!", "مهرهها را قاطی میکنیم", stay: 1.3f);
    public Element PreComplete { get; } = Banner("PreCompleteBanner", "مرحله تمام شد!", "", stay: 2.6f);
    public Element Start { get; } = StartBanner();

    public Canvas Build() => new("Words", Layers.Ui, 50)
    {
        Touchable = false, Children = [.. Praise, Complete, Failed, NoMoreMatches, PreComplete, Start],
    };

    private static string WhatRanOut() => LevelManager.THIS.levelData is { limitType: LIMIT.TIME } ? "زمان تمام شد" : "حرکتها تمام شد";

    private static Element StartBanner()
    {
        var start = Banner("panel_start_level", "", " ", stay: 1.2f, "star_whoosh");
        start.Size = (680, 218);
        var task = new Label("txt_task", "", Type.Heading) { Anchor = Anchor.Stretch, Margin = new(24, 8, 24, 12), Wraps = true, SmallestSize = 18 };
        start.Add(new Image("task", Skin.Tooltip.Picture) { Anchor = Anchor.Bottom, Offset = (0, 108), Size = (620, 108), Children = [task] });
        start.Add(new Row("goals")
        {
            Anchor = Anchor.Bottom, Offset = (0, -36), Size = (430, 86), FromRight = true, Components = [new TargetGUIGroup { description = task }],
        });
        start.Add(new NumberOfLevel((Label)start.Find("title")!));
        return start;
    }

    private static Element Word(string name, string words, TextStyle style, string sound, float stay = 0.7f, Func<string>? text = null)
    {
        var label = new Label("text", words, style);
        var plate = new Image("plate", Skin.Tooltip.Picture) { Anchor = Anchor.Stretch, Floats = true };
        var passing = new Passing(stay) { Sound = sound, Prepare = text == null ? null : () => label.Text = text() };
        return new Row(name)
        {
            Active = false, Padding = new(44, 4, 44, 14), Offset = (0, 10), Children = [plate, label],
            Components = [new Alone(), passing, new Modest(passing)],
        };
    }

    private static Element Banner(string name, string words, string below, float stay, string? sound = null)
    {
        var head = new Label("title", words, Skin.Banner.Text) { Anchor = Anchor.Top, Offset = (0, below.Length > 0 ? 34 : 58) };
        var text = new Label("text", below, Type.Heading) { Anchor = Anchor.Bottom, Offset = (0, -52) };
        return new Image(name, Skin.Banner.Picture)
        {
            Active = false,
            Size = (592, 190),
            Offset = (0, 10),
            Children = [head, text],
            Components = [new Alone(), new Passing(stay) { Sound = sound }],
        };
    }

    /// <summary>All words stand in the same place: a new one takes it from the last.</summary>
    private sealed class Alone : Component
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
    private sealed class Modest(Passing word) : Component
    {
        protected override void OnEnabled() => LevelManager.OnStartPlay += word.Hurry;
        protected override void OnDisabled() => LevelManager.OnStartPlay -= word.Hurry;
    }

    /// <summary>The level is only read when the banner is already up.</summary>
    private sealed class NumberOfLevel(Label title) : Component
    {
        protected override void OnEnabled() => LevelManager.OnEnterGame += Tell;
        protected override void OnDisabled() => LevelManager.OnEnterGame -= Tell;

        private void Tell() => title.Text = LevelTitle.Of(LevelManager.THIS);
    }
}
