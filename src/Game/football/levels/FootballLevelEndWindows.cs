using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The windows after a won or lost football level. They offer the next level or another attempt.</summary>
internal static class FootballLevelEndWindows
{
    public static Dialog CreateLevelWonWindow(StadiumScene stadium, FootballLevelAttempt attempt)
    {
        var window = Build(stadium, attempt, "etmame_marhale", "مرحله را بردی!", "fb_coach_happy");
        // The first star has no mission, because the player earns it by winning the level.
        foreach (var (index, mission) in attempt.Missions.Prepend<Mission?>(null).Index())
        {
            if (!attempt.HasEarnedStar(mission)) continue;
            World.Current.Tweens.CallAfter(FootballLevelBriefing.SecondsBetweenStars * (index + 1), () => Audio.Play($"star_{index + 1}"), window);
        }
        var nextLevelButton = Dialog.CreateButtonWithArrow("btn_marhale_baadi", "بعدی", () => StartNextLevel(stadium, attempt.Plan.Level + 1));
        if (attempt.tedadStarDaryafSHode <= attempt.Missions.Count)
        {
            nextLevelButton.Offset += (-100, 0);
            window.Add(FootballUi.CreateWideButton("btn_setare_mande", Skin.BlueButton, "دوباره", () => ReplayLevelForStars(stadium, attempt), 190)
                .WithOffsetFromTopCentre(212, 784));
        }
        return window.WithChildren(nextLevelButton).AddConfetti();
    }

    /// <summary>Repeats a level with the same missions, so that the player can earn a missing star.</summary>
    private static void ReplayLevelForStars(StadiumScene stadium, FootballLevelAttempt attempt) =>
        NoHeartsWindow.StartLevelIfHeartAvailable(
            stadium, () => FootballLevelRunner.ejra_marhale(stadium, new FootballLevelAttempt(attempt.Plan, [.. attempt.Missions])));

    public static Dialog CreateLevelLostWindow(StadiumScene stadium, FootballLevelAttempt attempt) =>
        Build(stadium, attempt, "tekrarMarhale", "این بار نشد", "fb_coach_sad")
            .WithChildren(Dialog.CreateButtonWithArrow("btn_tekrar_marhale", "دوباره", () => tekrar_marhale(stadium, attempt)));

    private static Dialog Build(StadiumScene stadium, FootballLevelAttempt attempt, string name, string title, string coachSpriteName)
    {
        var window = new Dialog(name, title, 800).AddCloseButton(stadium.ReturnToLobby);
        if (attempt.GetMissionProgress(MissionKind.Diamond) > 0)
            window.Add(new BalanceCounter("gems", "gem").ShowBalance(Wallet.Gems).WithOffsetFromTopCentre(196, 208));
        return window.WithChildren(FootballUi.CreateCharacterImage(coachSpriteName, 328, 322, 0.7f),
            FootballLevelBriefing.CreateMissionRows(attempt, mission => attempt.IsWon && attempt.HasEarnedStar(mission)).WithOffsetFromTopCentre(0, 514));
    }

    /// <summary>Opens the next level, unless a lesson in the lobby is about to give the player a new character.</summary>
    private static void StartNextLevel(StadiumScene stadium, int level) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        stadium.ShowLobby();
        if (!selectBazikon_Eg_stp.WillGiveFootballer(stadium.FootballLessons)) FootballLevelBriefing.startGame(stadium, level);
    });

    private static void tekrar_marhale(StadiumScene stadium, FootballLevelAttempt attempt) => NoHeartsWindow.StartLevelIfHeartAvailable(stadium, () =>
    {
        FootballLevelProgress.CountRetry();
        // Winning a level deletes its stored missions. If the player has lost while replaying it for a missing star, only the attempt still knows them.
        FootballLevelRunner.ejra_marhale(stadium, FootballLevelBriefing.CreateLevelAttempt(attempt.Plan.Level, [.. attempt.Missions]));
    });
}
