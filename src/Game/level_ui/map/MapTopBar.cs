/*
 * Lays a strip with two counters, hearts and stars, over a nine-slice background. The constructor
 * creates the labels empty and hands them to components: timer_heart receives the heart icon with
 * its two labels, and TotalStarsUpdater writes the star total whenever it is enabled. The bar
 * itself keeps no reference to them.
 */
namespace Tarnvik.LevelUi;

/// <summary>The bar above the level map. It shows the player's hearts and the total number of stars from all levels.</summary>
internal sealed class MapTopBar : Element
{
    private static readonly TextStyle counterTextStyle = TextStyles.BodyText with { FontSize = 28, Color = Color.FromHex("#FFE9A0") };

    public MapTopBar(int levelCount) : base("MapBar")
    {
        Anchor = Anchor.StretchAlongTop;
        Size = (AutoSize, 112);
        var picture = World.Current.Assets.GetSprite("map_bar");
        Add(new CustomDrawing("ground", (painter, size) => painter.DrawNineSliceSprite(picture, UiFactory.CreateFullWidthArea(size, 0, size.Y), Color.White))
        {
            Anchor = Anchor.Stretch, BlocksTouches = true,
        });

        var count = new Label("count", "", TextStyles.Number with { FontSize = 31, OutlineColor = Palette.OutlineOnRed }) { Offset = (0, -3) };
        // The pivot is the icon's centre, so the 76-wide heart reaches 31 units past the counter's
        // left edge (7 - 38).
        var heart = new Image("heart", "heart_life")
        {
            Anchor = Anchor.Left, Pivot = (0.5f, 0.5f), Offset = (7, 0), Size = (76, 76), Children = [count],
        };
        var time = new Label("time", "", counterTextStyle) { Offset = (12, 0) };
        var stars = new Label("stars", "", counterTextStyle) { Offset = (12, 0) };
        var middle = new Element("middle")
        {
            Anchor = Anchor.Top, Size = (720, 96),
            Children =
            [
                CreateCounter("hearts", 50, time, heart),
                CreateCounter("all_stars", 420, stars, new Image("star", "star")
                {
                    Anchor = Anchor.Left, Pivot = (0.5f, 0.5f), Offset = (5, 0), Size = (76, 76),
                }),
            ],
        };
        Add(middle);
        // Only the middle part is passed here, so the background isn't hidden along with the
        // counters.
        Add(new LevelMapBuilder.HideWhileWindowOpen(middle));
        Add(new timer_heart(heart, count, time));
        Add(new TotalStarsUpdater(stars, levelCount));
    }

    /// <summary>
    /// The corner radius is half the height, 25 for this size, which gives the ground fully round
    /// ends.
    /// </summary>
    private static Element CreateCounter(string name, float x, Label text, Image icon) => new(name)
    {
        Anchor = Anchor.TopLeft, Offset = (x, 24), Size = (260, 50),
        Children =
        [
            new CustomDrawing("ground", static (painter, size) =>
                painter.DrawRect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), Color.FromHex("#3A127A"), size.Y / 2)) { Anchor = Anchor.Stretch },
            text, icon,
        ],
    };

    private sealed class TotalStarsUpdater(Label starsLabel, int levelCount) : Component
    {
        /// <summary>
        /// Adds up the stored stars again each time, so that stars won since the last showing are
        /// counted. Levels without a win add 0: with three levels holding 3, 2 and 0 stars, the sum
        /// is 5.
        /// </summary>
        protected override void OnEnabled()
        {
            var progress = new StoredMapProgressManager();
            starsLabel.Text = NumberAndTimeFormat.FormatThousands(Enumerable.Range(1, levelCount).Sum(progress.LoadLevelStarsCount));
        }
    }
}
