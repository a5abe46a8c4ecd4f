namespace Tarnvik.Football;

/// <summary>Looks for an opponent, shows the two sides, and starts the league match.</summary>
internal sealed class Search(Stadium stadium, FootballLeague league, int entry) : Component
{
    private const float ShuffleSeconds = 0.2f, ShownSeconds = 2.6f;

    private readonly Rival me = Rival.Me;

    /// <summary>Takes the league's entry, or says that it is lacking.</summary>
    public static void realtimeConnect(Stadium stadium, FootballLeague league)
    {
        var entry = league.Due;
        if (Wallet.Gems.Amount >= entry)
        {
            Curtain.Behind(() =>
            {
                if (!Wallet.Gems.TrySpend(entry)) return;
                stadium.Show(new Versus(Rival.Me, league) { Components = [new Search(stadium, league, entry)] }, Versus.Sheets);
            });
        }
        else
        {
            stadium.Open(Dialog.Telling("Panel_gem_kafi_nist", "الماس کم داری", Parts.Icon("gems_pile", 220),
                $"ورودی {league.Title} {Figures.Grouped(entry)} الماس است.\nدر لیگهای پایینتر ببر تا الماس بگیری."));
        }
    }

    protected override void OnStart() => Run(play_in_hQevi((Versus)Object));

    private IEnumerator play_in_hQevi(Versus view)
    {
        var random = World.Current.Rules;
        World.Current.Sound.StopMusic();
        stadium.Online.start_Get_displayUsersForOnline();
        var searching = Object.Add(Audio.WhileActive("searching_loop", loop: true));
        var shuffle = Run(show_motion_avator_in_vsPanel(view));
        yield return Wait.Seconds(random.Range(3, 8));
        Stop(shuffle);
        searching.Destroy();
        var given = stadium.Online.Take();
        Rival rival;
        // Nobody could tell by the same shirts who is kicking, or by the same faces who is ahead.
        do rival = Rival.halet_qevi_match(random, me.Level, me.Cups, given);
        while (rival.Team == me.Team || rival.Avatar == me.Avatar);
        Audio.Play("opponent_found");
        // Both are on their way into the stadium.
        view.Add(Audio.WhileActive("crowd_loop", Strength.Soft, loop: true));
        view.Found(rival);
        yield return Wait.Seconds(ShownSeconds);
        Curtain.Behind(() => Start(rival, isKnownToServer: given != null));
    }

    /// <summary>The two other teams take turns.</summary>
    private IEnumerator show_motion_avator_in_vsPanel(Versus view)
    {
        Squad[] others = [.. Squad.All.Where(team => team != me.Team)];
        for (var counter = 1; ; counter++)
        {
            var team = others[counter % 2];
            view.Maybe(new Rival("…", team, team.Players[counter / 2 % team.Players.Length],
                team.Avatar((counter - 1) / 2 % Squad.Avatars), 0, 0));
            yield return Wait.Seconds(ShuffleSeconds);
        }
    }

    private void Start(Rival rival, bool isKnownToServer)
    {
        MatchPrize? prize = null;
        new MatchRun(stadium, me, rival, hTamrini: false)
        {
            Entry = entry,
            Decided = match =>
            {
                using var together = World.Current.Store.Batch();
                if (match.Score.bordi) stadium.MatchWon.Raise();
                prize = MatchPrize.Pay(match.Score, league, entry, match.tajrobe_result_game);
                if (isKnownToServer) stadium.Online.start_Post_addOnlineResult(match.Score);
            },
            Ended = match => stadium.Show(
                new MatchResult(stadium, me, rival, match.Score, prize, again: () => realtimeConnect(stadium, league)), MatchResult.Sheets),
        }.Begin();
    }
}
