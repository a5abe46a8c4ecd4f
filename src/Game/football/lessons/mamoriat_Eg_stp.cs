/*
 * Points at a star of the level and explains how it is earned, whenever the missions step raises
 * an event named in starLessons.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>A lesson that explains how to earn the three stars of a football level.</summary>
internal sealed class mamoriat_Eg_stp(StadiumScene stadium, int level, Element[] stars) : Component
{
    /// <summary>
    /// The order must match the stars array: shekar_setare has index 1, so it points at stars[1]
    /// under the name pikan_star2.
    /// </summary>
    private static readonly (string Event, string Text)[] starLessons =
    [
        ("goal_baraye_kasb_setare", "این گلها را که بزنی،\nمرحله را میبری و ستارهٔ اول مال توست."),
        ("shekar_setare", "این مأموریت ستارهٔ دوم را میآورد."),
        ("goshe_darvaze", "و این یکی ستارهٔ سوم را میآورد."),
    ];

    protected override void OnStart()
    {
        // Registered before the current step is requested, so that the handler is in place for its
        // event.
        stadium.FootballLessons.RegisterLessonHandler(this, Engage_mgr.MissionsStep, Mamuriat_Engage);
        stadium.FootballLessons.what_is_curr_stp(level);
    }

    private void Mamuriat_Engage(string name)
    {
        var star = Array.FindIndex(starLessons, lesson => lesson.Event == name);
        if (star >= 0) stadium.Spotlight.Show($"pikan_star{star + 1}", stars[star], starLessons[star].Text, "fb_coach_talk", pausesGame: false);
    }
}
