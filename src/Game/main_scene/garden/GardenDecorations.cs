/*
 * Builds all variants up front, switched off, and lets show_eleman_startScene activate one of them
 * when it starts. Two independent switches decide what is visible: Active holds the random choice,
 * while alpha and touchability follow the current landscape, so a chosen variant can still be
 * hidden. The lantern rows work through Drag on each lantern and Drop on each row.
 */
namespace Tarnvik.MainPage;

/// <summary>
/// The decorations in the garden of the main page. One of three variants is chosen at random at each visit: none, a hot-air balloon, or lanterns that the
/// player can rearrange. New players see no decorations.
/// </summary>
public static class GardenDecorations
{
    /// <summary>
    /// Sets the row width, the numbering and the limit for Drop. Two rows of three need the six
    /// entries of lanternScales, so a larger value needs more scales.
    /// </summary>
    private const int LanternsPerRow = 3;

    private static readonly Point lanternSize = (60, 80);
    private static readonly float[] lanternScales = [1.35f, 0.9f, 1.1f, 1, 1.3f, 0.8f];

    /// <summary>The points of the rope from which the lanterns hang. The rope sags a little, but is almost level where the lanterns are.</summary>
    private static readonly Vector2[] ropePoints = [.. Enumerable.Range(-20, 41).Select(step => new Vector2(360 + step * 18, 18 - step * step * 0.04f))];

    public static void AddTo(MainPageController page)
    {
        // The order matters: new players get index 0, which must stay the empty element.
        Element[] decorations =
        [
            new("plain"),
            ShowOnlyIf(CreateBalloons(), () => page.Garden.Landscape.HasBalloons),
            ShowOnlyIf(CreateLanterns(page.Mascot.AnimationPlayer), () => page.Garden.Landscape.HasLanterns),
        ];
        foreach (var decoration in decorations) decoration.Active = false;
        page.main_form.Add(new Element("decorations")
        {
            Anchor = Anchor.Stretch, Children = decorations, Components = [new show_eleman_startScene(decorations)],
        }).SiblingIndex = 0;
    }

    /// <summary>Shows a decoration only while <paramref name="isSuitable"/> returns true, because some landscapes have no space for the decoration.</summary>
    private static Element ShowOnlyIf(Element decoration, Func<bool> isSuitable)
    {
        // Set directly, so that the decoration starts in the right state without a fade.
        decoration.Alpha = isSuitable() ? 1 : 0;
        // Changes alpha and touchability but not Active, which would override the random choice.
        decoration.Add(new ValueWatcher<bool>(isSuitable, isVisible =>
        {
            // A transparent decoration must not take touches, as the lantern rows block them.
            decoration.IsTouchable = isVisible;
            decoration.FadeTo(isVisible ? 1 : 0, 0.4f);
        }));
        return decoration;
    }

    private static Element CreateBalloons()
    {
        // Each balloon starts inactive, because entekhab_random only switches one on and never
        // switches the others off.
        Element[] balloons = [CreateBalloon(-176, 350, 104), CreateBalloon(170, 330, 88), CreateBalloon(-120, 300, 64)];
        return new Element("balloons")
        {
            Anchor = Anchor.Stretch, IsTouchable = false, Children = balloons, Components = [new entekhab_random(balloons)],
        };
    }

    /// <summary>Creates a balloon that drifts slowly back and forth between two points.</summary>
    private static Element CreateBalloon(float x, float y, float width)
    {
        // For x = -176 and y = 350 the balloon moves between (-176, 350) and (-123.2, 320), so
        // this end is nearer to the middle.
        var nearPosition = new Element("near") { Anchor = Anchor.Top, Offset = (0.7f * x, y - 30), Size = default };
        var farPosition = new Element("far")
        {
            Anchor = Anchor.Top, Offset = (x, y), Size = default, Components = [new moveABAB { endMotion = nearPosition, yspeed = 3 }],
            Children = [new Image("balloon", "balloon")
            {
                Size = (width, width * 4 / 3), Components = [new SwayAnimation(degrees: 2, verticalDistance: 12, phaseSeconds: x)]
            }],
        };
        return new Element("way") { Active = false, Anchor = Anchor.Stretch, Children = [nearPosition, farPosition] };
    }

    private static Element CreateLanterns(MascotStatePlayer mascot) => new("lanterns")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new CustomDrawing("rope", DrawRope) { Anchor = Anchor.Top, Offset = (0, 242), Size = (720, 20) },
            CreateLanternRow("hooks_left", -134, 0, mascot),
            CreateLanternRow("hooks_right", 134, LanternsPerRow, mascot),
        ],
    };

    /// <summary>
    /// The points run from x = 0 to 720, with y = 18 in the middle and 18 - 400 * 0.04 = 2 at the
    /// ends, so they fit the 720 by 20 drawing. The wide dark line must come first, as the narrow
    /// bright one is painted over it and leaves a dark edge.
    /// </summary>
    private static void DrawRope(Painter painter, Point size)
    {
        painter.DrawLine(ropePoints, false, 5, Color.FromHex("#7A3A08"));
        painter.DrawLine(ropePoints, false, 2, Color.FromHex("#FFCB3E"));
    }

    /// <summary>
    /// The left row holds lanterns 0 to 2 and the right row 3 to 5. Both start full, so a lantern
    /// dropped on the other row is exchanged for that row's last one.
    /// </summary>
    private static Row CreateLanternRow(string name, float x, int firstLanternNumber, MascotStatePlayer mascot) => new(name)
    {
        Anchor = Anchor.Top, Offset = (x, 256), Size = (LanternsPerRow * (lanternSize.X + 6), lanternSize.Y), ChildSpacing = 6, ChildAlignment = (0.5f, 0),
        BlocksTouches = true,
        Children = [.. Enumerable.Range(firstLanternNumber, LanternsPerRow).Select(number => CreateLantern(number, mascot))],
        Components = [new Drop(LanternsPerRow)],
    };

    private static Element CreateLantern(int lanternNumber, MascotStatePlayer mascot)
    {
        var drag = new Drag();
        // The looping animation lasts as long as the drag, and the release replaces it. The sound
        // plays at both moments.
        drag.DragStartedOrEnded.Add(isCarried =>
        {
            Audio.Play("toggle");
            if (isCarried) mascot.Play("stress_loop", loop: true);
            else mascot.PlayThenIdle("encourage");
        });
        // Only the image is scaled. The element around it keeps lanternSize, which the row's
        // layout and the placeholder in Drag rely on.
        var lanternImage = new Image("paper", "lantern")
        {
            Anchor = Anchor.Stretch, Pivot = (0.5f, 0), Scale = new Vector2(lanternScales[lanternNumber]),
            Components = [new SwayAnimation(degrees: 5, verticalDistance: 0, lanternNumber)],
        };
        return new Element($"lantern_{lanternNumber + 1}") { Size = lanternSize, BlocksTouches = true, Children = [lanternImage], Components = [drag] };
    }
}
