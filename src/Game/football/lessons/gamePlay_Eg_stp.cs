using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>
/// Shows how to shoot, a second after the goal has opened in the very first practice. It has been taught once the player has kicked, and that
/// kick goes in.
/// </summary>
internal sealed class gamePlay_Eg_stp(LessonSpotlight spotlight, ArenaScreen arena) : Component
{
    private const string DoneKey = "Amoozesh_shoot_done";

    private GoalZonePicker ZonePicker => arena.Pitch.ZonePicker;

    protected override void OnStart()
    {
        if (World.Current.Store.Int(DoneKey) == 0) RunCoroutine(Amoozesh_shoot());
    }

    private IEnumerator Amoozesh_shoot()
    {
        arena.IsTutorialKick = true;
        yield return Wait.Until(() => ZonePicker.IsOpen);
        yield return Wait.Seconds(1);
        // Who has kicked by then knows how.
        if (ZonePicker.IsOpen) yield return PointAtGoal();
        yield return Wait.Until(() => !arena.IsTutorialKick);
        World.Current.Store.Set(DoneKey, 1);
    }

    private IEnumerator PointAtGoal()
    {
        var corner = (Element)ZonePicker.Children[0];
        const string Words = "یکی از هشت جای دروازه را بزن\nتا توپ به آنجا برود.";
        spotlight.Show("Panel_Amoozesh_shoot", ZonePicker.WholeGoal, Words, "fb_coach_talk", holds: true, part: corner);
        yield return Wait.Until(() => !spotlight.IsShown);
        // The hand stays until the kick is chosen.
        var Panel_dastMasirBall = arena.Hud.Add(LessonSpotlight.Hand().At(corner.Offset.X + 34, corner.Offset.Y + 44));
        yield return Wait.Until(() => !ZonePicker.IsOpen);
        Panel_dastMasirBall.Destroy();
    }
}
