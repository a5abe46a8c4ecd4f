/*
 * Builds the player's side once in the constructor and leaves the rival's side as an empty stage
 * that can be refilled. Maybe and Found both go through Put, which swaps the contents of that
 * stage, so candidates can be shown one after another before the final rival. Found also changes
 * the texts and starts the animations. Both sides come from the same Side method and differ only
 * in their x position and plate.
 */
namespace Tarnvik.Football;

/// <summary>The two sides under their banners, before a league match.</summary>
internal sealed class Versus : Element
{
    private const float Right = 540, Left = 180;

    private readonly Label title = Props.Line("در جستوجوی حریف…", Type.PinkTitle, 400, "title");
    private readonly Label hint = Props.Line("", Type.Heading, 600).At(360, 1232);
    private readonly Element other = Props.Stage("other_side");
    private readonly Image burst = Parts.Icon("fb_burst", 190).At(360, 452);

    public Versus(Rival me, FootballLeague league) : base("Panel_vs")
    {
        Anchor = Anchor.Stretch;
        var ball = Parts.Icon("fb_ball", 106).At(360, 452);
        ball.Add(new Turning { Seconds = 1.4f });
        var plaque = Parts.Box(Skin.Plaque, 390, 84).At(350, 1144)
            .With(Props.Line(league.Title, Type.Title with { Size = 38 }, 260).FromTop(-22, 38),
                Parts.Icon(league.Picture, 132).At(370, 40));
        this.With(new Scenery("stadium", "fb_stadium_night") { Reach = float.PositiveInfinity },
            Props.Stage().With(Side(me, Right, Skin.MyRow))
                .With(other, burst, ball, Props.Ribbon(title, 580).At(360, 98), plaque, hint));
    }

    /// <summary>
    /// The rival isn't known when the sheets are listed, so the banners of all teams are included.
    /// </summary>
    public static string[] Sheets =>
        ["football", "fb_stadium_night", "leagues", Rival.Me.Player.Picture, .. Squad.All.Select(static team => team.Banner)];

    /// <summary>Somebody who might be the one: only a shape.</summary>
    public void Maybe(Rival rival)
    {
        // Put must come first, because it creates the figure that the next line looks up and
        // darkens.
        Put(rival);
        ((Image)other.Find("figure")!).Color = Palette.Night.WithAlpha(0.75f);
    }

    public void Found(Rival rival)
    {
        // Rebuilding the side also drops the dark figure that Maybe left behind.
        Put(rival);
        Name = "Panel_vs_found";
        title.Text = "حریف پیدا شد!";
        hint.Text = "ضربهٔ اول با توست!";
        // The stage starts 60 units off and ends at 0; a share of 0.5 gives 30. OutBack
        // overshoots, so it passes its resting place briefly before it settles.
        other.Animate(0.4f, share => other.Position = new Vector2(0, 60 * (1 - share))).With(Eases.OutBack);
        burst.Pulse(0.6f, 0.4f);
    }

    private void Put(Rival rival)
    {
        other.Emptied().With(Side(rival, Left, Skin.Row));
    }

    private static IEnumerable<Element> Side(Rival side, float x, Look plate)
    {
        yield return new Image("banner", side.Team.Banner).At(x, 528);
        yield return Parts.Icon(side.Team.Crest, 140).At(x, 318);
        yield return Props.Line(side.Team.Name, Type.Heading, 180).At(x, 408);
        yield return Props.Line(side.Slogan, Props.Small with { Color = Palette.Sunlight }, 190, "txt_shoaar").At(x, 446);
        yield return Props.Podium(x, 826, 0.76f);
        yield return Props.Figure(side.Player.Picture, x, 830, 1.16f);
        yield return Parts.Box(plate, 250, 112).At(x - 30, 992).With(Props.Line(side.Name, Type.Name, 170, "txt_name").At(98, 32));
        yield return side.Portrait(128).At(x + 94, 988);
        // A side at level 0 ends here and gets neither cups nor a level star.
        if (side.Level == 0) yield break;
        yield return new Row { FromRight = true, Gap = 4 }.With(Parts.Icon("cup", 42), new Label(Figures.Grouped(side.Cups), Type.Second))
            .At(x - 60, 1012);
        yield return Props.LevelStar(side.Level, 56).At(x + 46, 1030);
    }
}
