namespace Tarnvik.MainPage;

/// <summary>
/// The garden is dressed a little differently at each visit: plain, with a balloon in the sky, or with lanterns that the player
/// may hang as they like.
/// </summary>
public static class GardenDecorations
{
    private const int LanternsPerRow = 3;

    private static readonly Point lanternSize = (60, 80);
    private static readonly float[] lanternScales = [1.35f, 0.9f, 1.1f, 1, 1.3f, 0.8f];

    /// <summary>It sags a little, and hardly where the lanterns hang.</summary>
    private static readonly Vector2[] ropePoints = [.. Enumerable.Range(-20, 41).Select(step => new Vector2(360 + step * 18, 18 - step * step * 0.04f))];

    public static void AddTo(Page page)
    {
        Element[] dresses =
        [
            new("plain"),
            ShowOnlyWhen(Balloons(), () => page.Garden.Land.HasBalloons),
            ShowOnlyWhen(Lanterns(page.Mascot.Animation), () => page.Garden.Land.HasLanterns),
        ];
        foreach (var dress in dresses) dress.Active = false;
        page.main_form.Add(new Element("decorations")
        {
            Anchor = Anchor.Stretch, Children = dresses, Components = [new show_eleman_startScene(dresses)],
        }).SiblingIndex = 0;
    }

    /// <summary>It isn't seen in a land that has no room for it.</summary>
    private static Element ShowOnlyWhen(Element dress, Func<bool> suits)
    {
        dress.Alpha = suits() ? 1 : 0;
        dress.Add(new ValueWatcher<bool>(suits, fits =>
        {
            dress.Touchable = fits;
            dress.FadeTo(fits ? 1 : 0, 0.4f);
        }));
        return dress;
    }

    private static Element Balloons()
    {
        Element[] places = [Balloon(-176, 350, 104), Balloon(170, 330, 88), Balloon(-120, 300, 64)];
        return new Element("balloons")
        {
            Anchor = Anchor.Stretch, Touchable = false, Children = places, Components = [new entekhab_random(places)],
        };
    }

    /// <summary>It drifts towards the palace and away again.</summary>
    private static Element Balloon(float x, float y, float width)
    {
        var near = new Element("near") { Anchor = Anchor.Top, Offset = (0.7f * x, y - 30), Size = default };
        var far = new Element("far")
        {
            Anchor = Anchor.Top, Offset = (x, y), Size = default, Components = [new moveABAB { endMotion = near, yspeed = 3 }],
            Children = [new Image("balloon", "balloon") { Size = (width, width * 4 / 3), Components = [new SwayAnimation(degrees: 2, lift: 12, phase: x)] }],
        };
        return new Element("way") { Active = false, Anchor = Anchor.Stretch, Children = [near, far] };
    }

    private static Element Lanterns(MascotStatePlayer companion) => new("lanterns")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new CustomDrawing("rope", DrawRope) { Anchor = Anchor.Top, Offset = (0, 242), Size = (720, 20) },
            CreateLanternRow("hooks_left", -134, 0, companion),
            CreateLanternRow("hooks_right", 134, LanternsPerRow, companion),
        ],
    };

    private static void DrawRope(Painter painter, Point size)
    {
        painter.Line(ropePoints, false, 5, Color.Hex("#7A3A08"));
        painter.Line(ropePoints, false, 2, Color.Hex("#FFCB3E"));
    }

    /// <param name="first">The number of its first lantern.</param>
    private static Row CreateLanternRow(string name, float x, int first, MascotStatePlayer companion) => new(name)
    {
        Anchor = Anchor.Top, Offset = (x, 256), Size = (LanternsPerRow * (lanternSize.X + 6), lanternSize.Y), Gap = 6, Align = (0.5f, 0), BlocksTouches = true,
        Children = [.. Enumerable.Range(first, LanternsPerRow).Select(number => Lantern(number, companion))],
        Components = [new Drop(LanternsPerRow)],
    };

    private static Element Lantern(int number, MascotStatePlayer companion)
    {
        var drag = new Drag();
        drag.DragStateChanged.Add(isCarried =>
        {
            Audio.Play("toggle");
            if (isCarried) companion.Play("stress_loop", loop: true);
            else companion.PlayThenIdle("encourage");
        });
        var paper = new Image("paper", "lantern")
        {
            Anchor = Anchor.Stretch, Pivot = (0.5f, 0), Scale = new Vector2(lanternScales[number]),
            Components = [new SwayAnimation(degrees: 5, lift: 0, number)],
        };
        return new Element($"lantern_{number + 1}") { Size = lanternSize, BlocksTouches = true, Children = [paper], Components = [drag] };
    }
}
