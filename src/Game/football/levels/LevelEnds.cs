/*
 * Turns the tally of a finished try into its closing window and wires up the ways out of it. Build
 * makes the part that winning and losing have in common; Won adds star sounds and the way onward,
 * Lost a retry. Again keeps the plan and missions of the ended try, while a retry after a loss
 * asks for a tally by level number. Both wait on the heart check.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The two windows with which a try at a level ends.</summary>
internal static class LevelEnds
{
    public static Dialog Won(Stadium stadium, LevelTally tally)
    {
        var window = Build(stadium, tally, "etmame_marhale", "مرحله را بردی!", "fb_coach_happy");
        foreach (var star in Enumerable.Range(1, tally.tedadStarDaryafSHode))
        {
            // The delay grows with the star's number, so the sounds follow one another instead of
            // playing together.
            World.Current.Tweens.After(LevelBriefing.StarSeconds * star, () => Audio.Play($"star_{star}"), window);
        }
        var onward = Dialog.Onward("btn_marhale_baadi", "بعدی", () => Next(stadium, tally.Plan.Level + 1));
        // True while at least one star is missing, since the goals count for one more than the
        // missions: 2 stars of 3 pass with two missions.
        if (tally.tedadStarDaryafSHode <= tally.Missions.Count)
        {
            // Moves the onward button aside to leave room for the replay button on the other half.
            onward.Offset += (-100, 0);
            window.Add(Props.Wide("btn_setare_mande", Skin.Blue, "دوباره", () => Again(stadium, tally), 190).FromTop(212, 784));
        }
        return window.With(onward).Festive();
    }

    /// <summary>For a star that is missing: the same missions once more.</summary>
    private static void Again(Stadium stadium, LevelTally tally) =>
        NoHearts.Check(stadium, () => LevelRun.ejra_marhale(stadium, new LevelTally(tally.Plan, [.. tally.Missions])));

    public static Dialog Lost(Stadium stadium, LevelTally tally) =>
        Build(stadium, tally, "tekrarMarhale", "این بار نشد", "fb_coach_sad")
            .With(Dialog.Onward("btn_tekrar_marhale", "دوباره", () => tekrar_marhale(stadium, tally.Plan.Level)));

    private static Dialog Build(Stadium stadium, LevelTally tally, string name, string title, string coach)
    {
        var window = new Dialog(name, title, 800).Closable(stadium.ReturnToLobby);
        // The gem counter appears only if this try counted some of that mission kind.
        if (tally.Count(MissionKind.ShekarAlmas) > 0) window.Add(new CounterPill("gems", "gem").Bind(Wallet.Gems).FromTop(196, 208));
        // Without the IsWon test, missions met in a lost try would shine here.
        return window.With(Props.Figure(coach, 328, 322, 0.7f),
            LevelBriefing.MissionRows(tally, mission => tally.IsWon && tally.IsMet(mission)).FromTop(0, 514));
    }

    /// <summary>By way of the lobby, where a new character may be waiting.</summary>
    private static void Next(Stadium stadium, int level) => Curtain.Behind(() =>
    {
        // The lobby has to be showing first, as it stays in view when a lesson is awaited and no
        // briefing opens.
        stadium.ShowLobby();
        if (!stadium.Lessons.Awaits(FootballProgress.Highest, Engage_mgr.SelectPlayer)) LevelBriefing.startGame(stadium, level);
    });

    private static void tekrar_marhale(Stadium stadium, int level) => NoHearts.Check(stadium, () =>
    {
        // Runs after the heart check has let the player through, so an attempt that is turned away
        // leaves the retry count alone.
        FootballProgress.CountRetry();
        LevelRun.ejra_marhale(stadium, LevelBriefing.Prepare(level));
    });
}
