namespace Tarnvik.Football;

/// <summary>Both sides, their goals, and a light for each kick.</summary>
internal sealed class Scoreboard : Image
{
    private static readonly Color night = Color.Hex("#2A0F5E");
    private static readonly TextStyle digits = Type.Amount with { Size = 76 };

    private readonly ShootOut score;
    private readonly Label ourGoals = new Label("txt_goal", "0", digits).At(404, 62);
    private readonly Label theirGoals = new Label("txt_otherGoal", "0", digits).At(316, 62);
    private readonly Label round = Props.Line("", Props.Small, 170, "txt_raand").At(360, 130);
    private readonly Element lights = Props.Stage("lights");

    public Scoreboard(Rival me, Rival rival, ShootOut score) : base("scoreboard", Skin.TopPanel.Picture)
    {
        this.score = score;
        Size = (720, 184);
        Anchor = lights.Anchor = Anchor.Top;
        this.With(
            new Drawing("field", static (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), night, 24)) { Size = (166, 92) }
                .At(360, 62),
            ourGoals, new Label("-", Type.Number).At(360, 60), theirGoals, round, lights,
            me.Portrait(92).At(638, 54), Props.Line(me.Name, Type.Heading with { Size = 28 }, 136, "txt_name").At(520, 54),
            rival.Portrait(92).At(82, 54), Props.Line(rival.Name, Type.Heading with { Size = 28 }, 136, "txt_OtherPlayerName").At(200, 54));
        Refresh();
    }

    /// <summary>A row that fills from the right.</summary>
    public static Row Lights(IReadOnlyList<bool> kicks, int of) => new Row("lights") { FromRight = true, Gap = 2 }.With(
        Enumerable.Range(0, of)
            .Select(i => Parts.Icon(i >= kicks.Count ? "fb_light_empty" : kicks[i] ? "fb_light_scored" : "fb_light_missed", 46)));

    public void Refresh()
    {
        Count(ourGoals, score.OurGoals);
        Count(theirGoals, score.TheirGoals);
        round.Text = $"{score.raandCounter}/{score.KicksEach}";
        lights.Emptied().With(Lights(score.Ours, score.KicksEach).At(570, 126), Lights(score.Theirs, score.KicksEach).At(150, 126));
    }

    /// <summary>A new number grows in, to more than twice its size, and snaps back.</summary>
    private static void Count(Label label, int goals)
    {
        if (label.Text == $"{goals}") return;
        label.Text = $"{goals}";
        label.Animate(0.6f, share => label.Scale = new Vector2(share * 72 / 33)).Then(() => label.ScaleTo(1, 0.12f));
    }
}
