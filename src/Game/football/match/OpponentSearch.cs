namespace Tarnvik.Football;

/// <summary>Looks for an opponent, shows the two sides, and starts the league match.</summary>
internal sealed class OpponentSearch(StadiumScene stadium, FootballLeague league, int entry) : Component
{
    private const float ShuffleSeconds = 0.2f, OpponentShownSeconds = 2.6f;

    private readonly MatchSide me = MatchSide.Me;

    /// <summary>Takes the league's entry, or says that it is lacking.</summary>
    public static void realtimeConnect(StadiumScene stadium, FootballLeague league)
    {
        var entry = league.CurrentEntryFee;
        if (Wallet.Gems.Amount >= entry)
        {
            SceneTransition.RunWhenCovered(() =>
            {
                if (!Wallet.Gems.TrySpend(entry)) return;
                stadium.Show(new VersusScreen(MatchSide.Me, league) { Components = [new OpponentSearch(stadium, league, entry)] }, VersusScreen.RequiredSheets);
            });
        }
        else
        {
            stadium.Open(Dialog.CreateMessage("Panel_gem_kafi_nist", "الماس کم داری", UiParts.Icon("gems_pile", 220),
                $"ورودی {league.Title} {NumberFormat.Grouped(entry)} الماس است.\nدر لیگهای پایینتر ببر تا الماس بگیری."));
        }
    }

    protected override void OnStart() => RunCoroutine(play_in_hQevi((VersusScreen)Object));

    private IEnumerator play_in_hQevi(VersusScreen view)
    {
        var random = World.Current.GameRandom;
        World.Current.Sound.StopMusic();
        stadium.OnlineOpponent.start_Get_displayUsersForOnline();
        var searching = Object.Add(Audio.SoundWhileActive("searching_loop", loop: true));
        var shuffle = RunCoroutine(show_motion_avator_in_vsPanel(view));
        yield return Wait.Seconds(random.Range(3, 8));
        Stop(shuffle);
        searching.Destroy();
        var given = stadium.OnlineOpponent.UseWaitingOpponent();
        MatchSide rival;
        // Nobody could tell by the same shirts who is kicking, or by the same faces who is ahead.
        do rival = MatchSide.halet_qevi_match(random, me.Level, me.Cups, given);
        while (rival.Team == me.Team || rival.AvatarSprite == me.AvatarSprite);
        Audio.Play("opponent_found");
        // Both are on their way into the stadium.
        view.Add(Audio.SoundWhileActive("crowd_loop", SoundLevel.Soft, loop: true));
        view.ShowOpponent(rival);
        yield return Wait.Seconds(OpponentShownSeconds);
        SceneTransition.RunWhenCovered(() => StartMatch(rival, isKnownToServer: given != null));
    }

    /// <summary>The two other teams take turns.</summary>
    private IEnumerator show_motion_avator_in_vsPanel(VersusScreen view)
    {
        FootballTeam[] others = [.. FootballTeam.All.Where(team => team != me.Team)];
        for (var counter = 1; ; counter++)
        {
            var team = others[counter % 2];
            view.ShowCandidate(new MatchSide("…", team, team.Players[counter / 2 % team.Players.Length],
                team.AvatarSprite((counter - 1) / 2 % FootballTeam.AvatarCount), 0, 0));
            yield return Wait.Seconds(ShuffleSeconds);
        }
    }

    private void StartMatch(MatchSide rival, bool isKnownToServer)
    {
        MatchPrize? prize = null;
        new MatchRunner(stadium, me, rival, hTamrini: false)
        {
            PaidEntryFee = entry,
            OnDecided = match =>
            {
                using var together = World.Current.Store.Batch();
                if (match.Score.bordi) stadium.MatchWon.Raise();
                prize = MatchPrize.Pay(match.Score, league, entry, match.tajrobe_result_game);
                if (isKnownToServer) stadium.OnlineOpponent.start_Post_addOnlineResult(match.Score);
            },
            OnEnded = match => stadium.Show(
                new MatchResultScreen(stadium, me, rival, match.Score, prize, again: () => realtimeConnect(stadium, league)), MatchResultScreen.RequiredSheets),
        }.Begin();
    }
}
