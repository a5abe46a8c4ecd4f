namespace Tarnvik.Football;

/// <summary>From the mission list to the first whistle: the two teams are named, and before the very first level the coach speaks.</summary>
internal static class LevelIntro
{
    private const float TeamsSeconds = 2.2f, ZoomOutSeconds = 2.4f;

    public static IEnumerator showOption(StadiumScene stadium, ArenaScreen arena, int level)
    {
        var teams = UiParts.Box(Skin.WindowPanel, 620, 230, "optionHA").At(360, 860).PopIn().With(
            TeamView(arena.OurTeam, 170), FootballUi.TextLine($"مرحله {level}", TextStyles.Title with { Size = 34 }, 160).FromTop(0, 110),
            TeamView(arena.TheirTeam, -170));
        arena.Hud.Add(teams);
        var isFirst = !CoachPanel.WasIntroductionShown;
        yield return isFirst ? ux_fristGP(arena) : Wait.Seconds(TeamsSeconds);
        teams.ScaleTo(0, 0.2f).WithEase(Eases.InBack).Then(teams.Destroy);
        if (isFirst)
        {
            yield return Wait.Seconds(0.25f);
            var heard = false;
            stadium.Open(CoachPanel.CreateIntroduction(() => heard = true));
            yield return Wait.Until(() => heard);
            arena.Notices.ShowNotice("morabbi_marhaleii", "fb_coach_happy", "ببینم چه میکنی!", 2);
        }
        Audio.Play("whistle", SoundLevel.Soft);
    }

    private static Element TeamView(FootballTeam team, float x) => new Element("side") { Size = (190, 170) }.FromTop(x, 112)
        .With(UiParts.Icon(team.CrestSprite, 116).FromTop(0, 62), FootballUi.TextLine(team.Name, FootballUi.Small, 180).FromTop(0, 142));

    /// <summary>The view draws back from the goal, unless the player has no patience for it.</summary>
    private static IEnumerator ux_fristGP(ArenaScreen arena)
    {
        var pitch = arena.Pitch;
        var camera = pitch.Animate(ZoomOutSeconds, share => pitch.Zoom(float.Lerp(1.8f, 1, share))).WithEase(Eases.InOutCubic);
        var skip = FootballUi.WideButton("btn_Cancel_AnimCAMfristmarhale", Skin.GreyButton, "رد کن", camera.Cancel, 200).At(590, 1214);
        arena.Hud.Add(skip);
        // So near, the player stands where the pause button is.
        var pause = (Button)arena.Hud.Find("btn_pause")!;
        (pause.Active, arena.Back) = (false, skip.Press);
        yield return camera;
        pitch.Zoom(1);
        skip.Destroy();
        (pause.Active, arena.Back) = (true, pause.Press);
    }
}
