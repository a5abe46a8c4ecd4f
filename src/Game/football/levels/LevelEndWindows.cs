/*
 * Builds the window that closes a won or lost try from its tally, and decides where each button
 * leads. Won and Lost both start from Build and add their own buttons. From there the player goes
 * on by way of the lobby, replays the same missions, or retries with a newly created tally. Both
 * kinds of replay pass the heart check before anything starts, and the close button returns to the
 * lobby.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The two windows with which a try at a level ends.</summary>
internal static class LevelEndWindows
{
    public static Dialog Won(StadiumScene stadium, LevelTally tally)
    {
        var window = Build(stadium, tally, "etmame_marhale", "مرحله را بردی!", "fb_coach_happy");
        foreach (var star in Enumerable.Range(1, tally.tedadStarDaryafSHode))
        {
            // Uses the same spacing as the rows of LevelBriefing, so star 2 sounds after 0.7
            // seconds, as the second row springs up.
            World.Current.Tweens.CallAfter(LevelBriefing.SecondsBetweenStars * star, () => Audio.Play($"star_{star}"), window);
        }
        var onward = Dialog.ForwardButton("btn_marhale_baadi", "بعدی", () => StartNextLevel(stadium, tally.Plan.Level + 1));
        // The goals earn a star besides the missions, so a full score is Missions.Count + 1. With
        // two missions, 2 stars offer the replay and 3 do not.
        if (tally.tedadStarDaryafSHode <= tally.Missions.Count)
        {
            onward.Offset += (-100, 0);
            window.Add(FootballUi.WideButton("btn_setare_mande", Skin.BlueButton, "دوباره", () => ReplayForStars(stadium, tally), 190).FromTop(212, 784));
        }
        return window.With(onward).WithConfetti();
    }

    /// <summary>For a star that is missing: the same missions once more.</summary>
    private static void ReplayForStars(StadiumScene stadium, LevelTally tally) =>
        NoHeartsWindow.RunIfHasHeart(stadium, () => FootballLevelRunner.ejra_marhale(stadium, new LevelTally(tally.Plan, [.. tally.Missions])));

    public static Dialog Lost(StadiumScene stadium, LevelTally tally) =>
        Build(stadium, tally, "tekrarMarhale", "این بار نشد", "fb_coach_sad")
            .With(Dialog.ForwardButton("btn_tekrar_marhale", "دوباره", () => tekrar_marhale(stadium, tally.Plan.Level)));

    private static Dialog Build(StadiumScene stadium, LevelTally tally, string name, string title, string coach)
    {
        var window = new Dialog(name, title, 800).WithCloseButton(stadium.ReturnToLobby);
        if (tally.Count(MissionKind.Diamond) > 0) window.Add(new CounterPill("gems", "gem").Bind(Wallet.Gems).FromTop(196, 208));
        // A lost try lights no star, even for a mission that was met. The mission is null for the
        // goals row.
        return window.With(FootballUi.CharacterImage(coach, 328, 322, 0.7f),
            LevelBriefing.MissionRows(tally, mission => tally.IsWon && tally.HasEarnedStar(mission)).FromTop(0, 514));
    }

    /// <summary>By way of the lobby, where a new character may be waiting.</summary>
    private static void StartNextLevel(StadiumScene stadium, int level) => SceneTransition.RunWhenCovered(() =>
    {
        stadium.ShowLobby();
        // A lesson that is due keeps the player in the lobby; otherwise the briefing opens over
        // it.
        if (!stadium.Lessons.IsLessonDue(FootballProgress.HighestLevel, Engage_mgr.SelectPlayer)) LevelBriefing.startGame(stadium, level);
    });

    private static void tekrar_marhale(StadiumScene stadium, int level) => NoHeartsWindow.RunIfHasHeart(stadium, () =>
    {
        FootballProgress.CountRetry();
        // Creates a new plan and missions for the level, unlike ReplayForStars, which keeps both.
        // Inside the heart check, so a refused try is not counted as a retry.
        FootballLevelRunner.ejra_marhale(stadium, LevelBriefing.CreateTally(level));
    });
}
