namespace Tarnvik.Football;

/// <summary>Introduces the two teams before a football level. Before the first level, the coach also explains the game.</summary>
internal static class FootballLevelIntro
{
    private const float TeamsDisplaySeconds = 2.2f, ZoomOutSeconds = 2.4f;

    public static IEnumerator showOption(StadiumScene stadium, ShootoutScreen shootout, int level)
    {
        var teams = UiFactory.CreatePanelImage(Skin.WindowPanel, 620, 230, "optionHA").At(360, 860).PopIn().WithChildren(
            CreateTeamView(shootout.PlayerTeam, 170),
            FootballUi.CreateTextLine($"مرحله {level}", TextStyles.Title with { FontSize = 34 }, 160).WithOffsetFromTopCentre(0, 110),
            CreateTeamView(shootout.OpponentTeam, -170));
        shootout.HudLayer.Add(teams);
        var isFirstLevel = !CoachMessagePanel.WasIntroductionShown;
        yield return isFirstLevel ? ux_fristGP(shootout) : Wait.Seconds(TeamsDisplaySeconds);
        teams.ScaleTo(0, 0.2f).WithEase(Easings.InBack).OnCompleted(teams.Destroy);
        if (isFirstLevel)
        {
            yield return Wait.Seconds(0.25f);
            var isIntroductionFinished = false;
            stadium.Open(CoachMessagePanel.CreateIntroduction(() => isIntroductionFinished = true));
            yield return Wait.Until(() => isIntroductionFinished);
            shootout.PitchMessages.ShowSmallMessage("morabbi_marhaleii", "fb_coach_happy", "ببینم چه میکنی!", 2);
        }
        Audio.Play("whistle", SoundLevel.Soft);
    }

    private static Element CreateTeamView(FootballTeam team, float x) => new Element("side") { Size = (190, 170) }.WithOffsetFromTopCentre(x, 112)
        .WithChildren(UiFactory.CreateIcon(team.CrestSpriteName, 116).WithOffsetFromTopCentre(0, 62),
            FootballUi.CreateTextLine(team.Name, FootballUi.SmallTextStyle, 180).WithOffsetFromTopCentre(0, 142));

    /// <summary>Zooms out from the goal to the whole pitch. The player can skip this.</summary>
    private static IEnumerator ux_fristGP(ShootoutScreen shootout)
    {
        var pitch = shootout.Pitch;
        var zoomAnimation = pitch.Animate(ZoomOutSeconds, progress => pitch.SetZoom(float.Lerp(1.8f, 1, progress))).WithEase(Easings.InOutCubic);
        var skipButton = FootballUi.CreateWideButton("btn_Cancel_AnimCAMfristmarhale", Skin.GreyButton, "رد کن", zoomAnimation.Cancel, 200).At(590, 1214);
        shootout.HudLayer.Add(skipButton);
        // During the zoom, the pause button would cover the kicker. So hide the button, and let the back key skip the zoom instead.
        var pauseButton = (Button)shootout.HudLayer.Find("btn_pause")!;
        (pauseButton.Active, shootout.BackKeyAction) = (false, skipButton.ClickIfUsable);
        yield return zoomAnimation;
        pitch.SetZoom(1);
        skipButton.Destroy();
        (pauseButton.Active, shootout.BackKeyAction) = (true, pauseButton.ClickIfUsable);
    }
}
