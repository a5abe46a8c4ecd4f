namespace Tarnvik.Football;

/// <summary>Searches for an opponent, shows both sides, and starts the league match.</summary>
internal sealed class OpponentSearch(StadiumScene stadium, FootballLeague league, int entryFee) : Component
{
    private const float PossibleOpponentDisplaySeconds = 0.2f, OpponentDisplaySeconds = 2.6f;

    private readonly MatchSide playerSide = MatchSide.Me;

    /// <summary>Starts the search for an opponent. Shows a message if the player has too few gems for the entry fee.</summary>
    public static void realtimeConnect(StadiumScene stadium, FootballLeague league)
    {
        var entryFee = league.EntryFeeAfterDiscount;
        if (Wallet.Gems.Amount >= entryFee)
        {
            SceneTransition.ChangeSceneWhileCovered(() =>
                stadium.Show(new VersusScreen(MatchSide.Me, league) { Components = [new OpponentSearch(stadium, league, entryFee)] },
                    VersusScreen.RequiredSpriteSheets));
        }
        else
        {
            stadium.Open(Dialog.CreateMessageDialog("Panel_gem_kafi_nist", "الماس کم داری", UiFactory.CreateIcon("gems_pile", 220),
                $"ورودی {league.Title} {NumberAndTimeFormat.FormatThousands(entryFee)} الماس است.\nدر لیگهای پایینتر ببر تا الماس بگیری."));
        }
    }

    protected override void OnStart() => RunCoroutine(play_in_hQevi((VersusScreen)Object));

    private IEnumerator play_in_hQevi(VersusScreen versusScreen)
    {
        var random = World.Current.GameplayRandom;
        World.Current.SoundPlayer.StopMusic();
        stadium.OnlineOpponents.start_Get_displayUsersForOnline();
        var searchSound = Object.Add(Audio.CreateSoundComponent("searching_loop", loop: true));
        var shuffle = RunCoroutine(show_motion_avator_in_vsPanel(versusScreen));
        yield return Wait.Seconds(random.NextInRange(3, 8));
        StopCoroutine(shuffle);
        searchSound.Destroy();
        var opponentName = stadium.OnlineOpponents.TakeNextOpponentName();
        MatchSide opponentSide;
        // The two sides must have different teams and portraits, so that the player can tell them apart.
        do opponentSide = MatchSide.halet_qevi_match(random, playerSide.Level, playerSide.CupCount, opponentName);
        while (opponentSide.Team == playerSide.Team || opponentSide.AvatarSpriteName == playerSide.AvatarSpriteName);
        Audio.Play("opponent_found");
        // The match begins right after this screen, so the crowd can already be heard.
        versusScreen.Add(Audio.CreateSoundComponent("crowd_loop", SoundLevel.Soft, loop: true));
        versusScreen.ShowOpponent(opponentSide);
        yield return Wait.Seconds(OpponentDisplaySeconds);
        SceneTransition.ChangeSceneWhileCovered(() => StartMatch(opponentSide, isKnownToServer: opponentName != null));
    }

    /// <summary>Shows possible opponents from the two other teams in turn while the search is running.</summary>
    private IEnumerator show_motion_avator_in_vsPanel(VersusScreen versusScreen)
    {
        FootballTeam[] otherTeams = [.. FootballTeam.All.Where(team => team != playerSide.Team)];
        for (var counter = 1; ; counter++)
        {
            var team = otherTeams[counter % 2];
            versusScreen.ShowPossibleOpponent(new MatchSide("…", team, team.Players[counter / 2 % team.Players.Length],
                team.GetAvatarSpriteName((counter - 1) / 2 % FootballTeam.AvatarCount), 0, 0));
            yield return Wait.Seconds(PossibleOpponentDisplaySeconds);
        }
    }

    private void StartMatch(MatchSide opponentSide, bool isKnownToServer)
    {
        // Take the entry fee only now, so that a player who closes the game during the search doesn't lose it. TrySpend would throw an exception if the disk is
        // full, and the match would never start.
        Wallet.Gems.Add(-entryFee);
        MatchPrize? prize = null;
        new MatchRunner(stadium, playerSide, opponentSide, hTamrini: false)
        {
            EntryFeeInGems = entryFee,
            OnResultDecided = match =>
            {
                using var together = World.Current.Storage.BeginBatch();
                if (match.Score.bordi) stadium.MatchWon.Raise();
                prize = MatchPrize.PayPrize(match.Score, league, entryFee, match.tajrobe_result_game);
                if (isKnownToServer) stadium.OnlineOpponents.start_Post_addOnlineResult(match.Score);
            },
            OnFinalCelebrationEnded = match => stadium.Show(
                new MatchResultScreen(stadium, playerSide, opponentSide, match.Score, prize, playAgain: () => realtimeConnect(stadium, league)),
                MatchResultScreen.RequiredSpriteSheets),
        }.Begin();
    }
}
