using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>A lesson in the player's first football practice. It explains how to shoot, and ends when the player has taken a kick.</summary>
internal sealed class gamePlay_Eg_stp(LessonSpotlight spotlight, ShootoutScreen shootout) : Component
{
    private const string ShootingLessonDoneKey = "Amoozesh_shoot_done";

    private GoalZonePicker ZonePicker => shootout.Pitch.ZonePicker;

    protected override void OnStart()
    {
        if (World.Current.Storage.GetInt(ShootingLessonDoneKey) == 0) RunCoroutine(Amoozesh_shoot());
    }

    private IEnumerator Amoozesh_shoot()
    {
        shootout.IsTutorialKick = true;
        yield return Wait.Until(() => ZonePicker.IsOpen);
        yield return Wait.Seconds(1);
        // If the player has already kicked, no explanation is needed.
        if (ZonePicker.IsOpen) yield return ExplainShooting();
        yield return Wait.Until(() => !shootout.IsTutorialKick);
        World.Current.Storage.Set(ShootingLessonDoneKey, 1);
    }

    private IEnumerator ExplainShooting()
    {
        var corner = (Element)ZonePicker.Children[0];
        const string LessonText = "یکی از هشت جای دروازه را بزن\nتا توپ به آنجا برود.";
        spotlight.Show("Panel_Amoozesh_shoot", ZonePicker.GoalArea, LessonText, "fb_coach_talk", pausesGame: true, pointedPart: corner);
        yield return Wait.Until(() => !spotlight.IsLessonShown);
        // Keep pointing at the goal until the player has chosen where to kick.
        var Panel_dastMasirBall = shootout.HudLayer.Add(LessonSpotlight.CreatePointingHand().At(corner.Offset.X + 34, corner.Offset.Y + 44));
        yield return Wait.Until(() => !ZonePicker.IsOpen);
        Panel_dastMasirBall.Destroy();
    }
}
