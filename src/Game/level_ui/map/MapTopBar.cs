namespace Tarnvik.LevelUi;

/// <summary>Above the map: hearts, and all stars won so far.</summary>
internal sealed class MapTopBar : Element
{
    private static readonly TextStyle valueStyle = TextStyles.Body with { Size = 28, Color = Color.Hex("#FFE9A0") };

    public MapTopBar(int levels) : base("MapBar")
    {
        Anchor = Anchor.TopEdge;
        Size = (Auto, 112);
        var picture = World.Current.Assets.Sprite("map_bar");
        Add(new CustomDrawing("ground", (painter, size) => painter.SlicedSprite(picture, UiParts.FullWidthArea(size, 0, size.Y), Color.White))
        {
            Anchor = Anchor.Stretch, BlocksTouches = true,
        });

        var count = new Label("count", "", TextStyles.Number with { Size = 31, OutlineColor = Palette.OnRed }) { Offset = (0, -3) };
        var heart = new Image("heart", "heart_life")
        {
            Anchor = Anchor.Left, Pivot = (0.5f, 0.5f), Offset = (7, 0), Size = (76, 76), Children = [count],
        };
        var time = new Label("time", "", valueStyle) { Offset = (12, 0) };
        var stars = new Label("stars", "", valueStyle) { Offset = (12, 0) };
        var middle = new Element("middle")
        {
            Anchor = Anchor.Top, Size = (720, 96),
            Children =
            [
                Tray("hearts", 50, time, heart),
                Tray("all_stars", 420, stars, new Image("star", "star")
                {
                    Anchor = Anchor.Left, Pivot = (0.5f, 0.5f), Offset = (5, 0), Size = (76, 76),
                }),
            ],
        };
        Add(middle);
        Add(new MapBuilder.HideBehindWindows(middle));
        Add(new timer_heart(heart, count, time));
        Add(new TotalStarsUpdater(stars, levels));
    }

    private static Element Tray(string name, float x, Label text, Image icon) => new(name)
    {
        Anchor = Anchor.TopLeft, Offset = (x, 24), Size = (260, 50),
        Children =
        [
            new CustomDrawing("ground", static (painter, size) =>
                painter.Rect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), Color.Hex("#3A127A"), size.Y / 2)) { Anchor = Anchor.Stretch },
            text, icon,
        ],
    };

    private sealed class TotalStarsUpdater(Label text, int levels) : Component
    {
        protected override void OnEnabled()
        {
            var progress = new StoredMapProgressManager();
            text.Text = NumberFormat.Grouped(Enumerable.Range(1, levels).Sum(progress.LoadLevelStarsCount));
        }
    }
}
