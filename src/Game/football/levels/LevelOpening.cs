namespace Tarnvik.Football;

/// <summary>From the mission list to the first whistle: the two teams are named, and before the very first level the coach speaks.</summary>
internal static class LevelOpening
{
    private const float TeamsSeconds = 2.2f, CameraSeconds = 2.4f;

    public static IEnumerator showOption(Stadium stadium, Arena arena, int level)
    {
        var teams = Parts.Box(Skin.Window, 620, 230, "optionHA").At(360, 860).Popping().With(
            Side(arena.Ours, 170), Props.Line($"مرحله {level}", Type.Title with { Size = 34 }, 160).FromTop(0, 110),
            Side(arena.Theirs, -170));
        arena.Hud.Add(teams);
        var isFirst = !CoachPanel.HasBeenHeard;
        yield return isFirst ? ux_fristGP(arena) : Wait.Seconds(TeamsSeconds);
        teams.ScaleTo(0, 0.2f).With(Eases.InBack).Then(teams.Destroy);
        if (isFirst)
        {
            yield return Wait.Seconds(0.25f);
            var heard = false;
            stadium.Open(CoachPanel.Introduction(() => heard = true));
            yield return Wait.Until(() => heard);
            arena.Notices.Tell("morabbi_marhaleii", "fb_coach_happy", "ببینم چه میکنی!", 2);
        }
        Audio.Play("whistle", Strength.Soft);
    }

    private static Element Side(Squad team, float x) => new Element("side") { Size = (190, 170) }.FromTop(x, 112)
        .With(Parts.Icon(team.Crest, 116).FromTop(0, 62), Props.Line(team.Name, Props.Small, 180).FromTop(0, 142));

    /// <summary>The view draws back from the goal, unless the player has no patience for it.</summary>
    private static IEnumerator ux_fristGP(Arena arena)
    {
        var pitch = arena.Pitch;
        var camera = pitch.Animate(CameraSeconds, share => pitch.Zoom(float.Lerp(1.8f, 1, share))).With(Eases.InOutCubic);
        var skip = Props.Wide("btn_Cancel_AnimCAMfristmarhale", Skin.Grey, "رد کن", camera.Cancel, 200).At(590, 1214);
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
