namespace Tarnvik.Football;

/// <summary>Shows the score of a football match: how many goals each player has, and a light for the result of each kick.</summary>
internal sealed class MatchScoreboard : Image
{
    private static readonly Color backgroundColor = Color.FromHex("#2A0F5E");
    private static readonly TextStyle goalsStyle = TextStyles.LargeAmount with { FontSize = 76 };

    private readonly MatchScore score;
    private readonly Label ourGoalsLabel = new Label("txt_goal", "0", goalsStyle).At(404, 62);
    private readonly Label theirGoalsLabel = new Label("txt_otherGoal", "0", goalsStyle).At(316, 62);
    private readonly Label roundLabel = FootballUi.CreateTextLine("", FootballUi.SmallTextStyle, 170, "txt_raand").At(360, 130);
    private readonly Element kickResultLights = FootballUi.CreateLayoutArea("lights");

    public MatchScoreboard(MatchSide playerSide, MatchSide opponentSide, MatchScore score) : base("scoreboard", Skin.LevelTopPanel.SpriteName)
    {
        this.score = score;
        Size = (720, 184);
        Anchor = kickResultLights.Anchor = Anchor.Top;
        this.WithChildren(
            new CustomDrawing("field", static (painter, size) => painter.DrawRect(new(0, 0, size.X, size.Y), backgroundColor, 24)) { Size = (166, 92) }
                .At(360, 62),
            ourGoalsLabel, new Label("-", TextStyles.Number).At(360, 60), theirGoalsLabel, roundLabel, kickResultLights,
            playerSide.CreatePortrait(92).At(638, 54),
            FootballUi.CreatePlayerNameLine(playerSide.Name, TextStyles.Heading with { FontSize = 28 }, 136, "txt_name").At(520, 54),
            opponentSide.CreatePortrait(92).At(82, 54),
            FootballUi.CreatePlayerNameLine(opponentSide.Name, TextStyles.Heading with { FontSize = 28 }, 136, "txt_OtherPlayerName").At(200, 54));
        Refresh();
    }

    public static Row CreateKickResultLights(IReadOnlyList<bool> kickResults, int kickCount) =>
        new Row("lights") { IsRightToLeft = true, ChildSpacing = 2 }.WithChildren(
        Enumerable.Range(0, kickCount)
            .Select(i => UiFactory.CreateIcon(i >= kickResults.Count ? "fb_light_empty" : kickResults[i] ? "fb_light_scored" : "fb_light_missed", 46)));

    public void Refresh()
    {
        UpdateGoalsLabel(ourGoalsLabel, score.OurGoals);
        UpdateGoalsLabel(theirGoalsLabel, score.TheirGoals);
        roundLabel.Text = $"{score.raandCounter}/{score.KicksPerSide}";
        kickResultLights.ClearChildren()
            .WithChildren(CreateKickResultLights(score.OurKickResults, score.KicksPerSide).At(570, 126),
                CreateKickResultLights(score.TheirKickResults, score.KicksPerSide).At(150, 126));
    }

    private static void UpdateGoalsLabel(Label label, int goals)
    {
        if (label.Text == $"{goals}") return;
        label.Text = $"{goals}";
        label.Animate(0.6f, progress => label.Scale = new Vector2(progress * 72 / 33)).OnCompleted(() => label.ScaleTo(1, 0.12f));
    }
}
