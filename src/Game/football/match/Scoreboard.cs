namespace Tarnvik.Football;

/// <summary>Both sides, their goals, and a light for each kick.</summary>
internal sealed class Scoreboard : Image
{
    private static readonly Color backgroundColor = Color.Hex("#2A0F5E");
    private static readonly TextStyle goalsStyle = TextStyles.Amount with { Size = 76 };

    private readonly MatchScore score;
    private readonly Label ourGoals = new Label("txt_goal", "0", goalsStyle).At(404, 62);
    private readonly Label theirGoals = new Label("txt_otherGoal", "0", goalsStyle).At(316, 62);
    private readonly Label roundLabel = FootballUi.TextLine("", FootballUi.Small, 170, "txt_raand").At(360, 130);
    private readonly Element kickLights = FootballUi.DesignArea("lights");

    public Scoreboard(MatchSide me, MatchSide rival, MatchScore score) : base("scoreboard", Skin.TopPanel.SpriteName)
    {
        this.score = score;
        Size = (720, 184);
        Anchor = kickLights.Anchor = Anchor.Top;
        this.With(
            new CustomDrawing("field", static (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), backgroundColor, 24)) { Size = (166, 92) }
                .At(360, 62),
            ourGoals, new Label("-", TextStyles.Number).At(360, 60), theirGoals, roundLabel, kickLights,
            me.Portrait(92).At(638, 54), FootballUi.TextLine(me.Name, TextStyles.Heading with { Size = 28 }, 136, "txt_name").At(520, 54),
            rival.Portrait(92).At(82, 54), FootballUi.TextLine(rival.Name, TextStyles.Heading with { Size = 28 }, 136, "txt_OtherPlayerName").At(200, 54));
        Refresh();
    }

    /// <summary>A row that fills from the right.</summary>
    public static Row KickLights(IReadOnlyList<bool> kicks, int of) => new Row("lights") { FromRight = true, Gap = 2 }.With(
        Enumerable.Range(0, of)
            .Select(i => UiParts.Icon(i >= kicks.Count ? "fb_light_empty" : kicks[i] ? "fb_light_scored" : "fb_light_missed", 46)));

    public void Refresh()
    {
        UpdateGoals(ourGoals, score.OurGoals);
        UpdateGoals(theirGoals, score.TheirGoals);
        roundLabel.Text = $"{score.raandCounter}/{score.KicksPerSide}";
        kickLights.ClearChildren().With(KickLights(score.OurKicks, score.KicksPerSide).At(570, 126), KickLights(score.TheirKicks, score.KicksPerSide).At(150, 126));
    }

    /// <summary>A new number grows in, to more than twice its size, and snaps back.</summary>
    private static void UpdateGoals(Label label, int goals)
    {
        if (label.Text == $"{goals}") return;
        label.Text = $"{goals}";
        label.Animate(0.6f, share => label.Scale = new Vector2(share * 72 / 33)).Then(() => label.ScaleTo(1, 0.12f));
    }
}
