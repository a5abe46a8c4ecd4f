using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the end of a battle once, and pays who has helped to win it. The player's part is kept until then, however long they or
/// the server stay away, and whichever battle has begun since.
/// </summary>
public sealed class BattleResultPresenter(Page page)
{
    public const int RewardCoins = 50;

    /// <summary>Under which the number of the last battle is stored whose end was told.</summary>
    internal const string LastShownBattleKey = "Battle_finish";

    /// <summary>The last end that the server has told. A visit may be too short to hear it.</summary>
    private static readonly WorldLocal<(Race Battle, BattleTotals Totals)?> fetchedResult = new();

    private bool isResultQueued;

    /// <summary>There is an end that the player has not heard of.</summary>
    public static bool HasUnseenResult => RaceData.Battle.HasUnreported || RaceData.Battle.Status == RaceStatus.Ended && !IsResultShown;

    /// <summary>One end at a time: another waits for its turn.</summary>
    private bool IsResultOpen => page.Windows.IsOpen(BattleWindows.ResultWindowName);

    private static bool IsResultShown => Store.Text(LastShownBattleKey) == RaceData.Battle.CurrentRaceId;

    private static Store Store => World.Current.Store;

    /// <summary>What an earlier visit has learnt needn't be asked again, and comes first.</summary>
    public void EnqueueOverdueResult()
    {
        if (fetchedResult.Value is var (battle, totals) && IsUnreported(battle)) EnqueueResult(battle, totals, page.Windows.EnqueueOverdue);
    }

    /// <summary>Asks how the battle that is remembered has ended.</summary>
    /// <param name="asked">The player has come for it; else the window waits its turn.</param>
    public void FetchResult(bool asked)
    {
        if (RaceData.Battle.UnreportedRace is not { } battle || !asked && (isResultQueued || !ContestSettings.Current.opensByItself)) return;
        RaceData.Battle.FetchResult(page.Server, this, battle, BattleTotals.CreateRequest(battle, totals => HandleTotals(battle, totals, asked)));
    }

    /// <summary>For who has only watched: the totals of the battle in hand are on the screen.</summary>
    public void ShowToSpectator(Race battle, BattleTotals totals)
    {
        var isOver = RaceData.Battle.Status == RaceStatus.Ended && RaceData.Battle.CurrentRace == battle;
        if (isOver && !IsResultShown && !IsResultOpen && !RaceData.Battle.HasUnreported && totals != BattleTotals.None) page.Windows.Open(PayAndCreateWindow(battle, totals, tookPart: false));
    }

    private static bool IsUnreported(Race battle) => RaceData.Battle.UnreportedRace == battle;

    private void HandleTotals(Race battle, BattleTotals totals, bool asked)
    {
        // The player's stars have just gone up, so a true result has their group.
        if (totals.Own == GroupTotals.None) throw new FormatException("it doesn't name the player's group");
        if (!IsUnreported(battle)) return;
        // The device's count of the members may be an old one.
        if (myGrpBattle.IsGroupTooSmall && totals.Own.MemberCount < myGrpBattle.MinMembers) RaceData.Battle.ClearUnreported();
        else if (asked && !IsResultOpen) page.Windows.Open(PayAndCreateWindow(battle, totals, tookPart: true));
        else
        {
            fetchedResult.Value = (battle, totals);
            EnqueueResult(battle, totals, build => page.Windows.Enqueue(build, hasIcon: true));
        }
    }

    private void EnqueueResult(Race battle, BattleTotals totals, Action<Func<Window?>> announce)
    {
        isResultQueued = true;
        announce(() =>
        {
            isResultQueued = false;
            return IsUnreported(battle) ? PayAndCreateWindow(battle, totals, tookPart: true) : null;
        });
    }

    private Window PayAndCreateWindow(Race battle, BattleTotals totals, bool tookPart)
    {
        var pays = tookPart && totals.LeadSign(RaceMetric.Stars) > 0;
        using (Store.Batch())
        {
            if (tookPart) RaceData.Battle.ClearUnreported();
            if (RaceData.Battle.CurrentRace?.Id == battle.Id) Store.Set(LastShownBattleKey, $"{battle.Id}");
            // A clock that is set back brings a battle back, but not its prize.
            pays = pays && Payment.AddCoinsOnce($"Battle_paid_{battle.Id}", RewardCoins);
            if (pays) Store.Set(PendingRewards.CoinsKey, RewardCoins);
            Store.TrySave();
        }
        if (pays) page.Rewards.run_animation_coin_almas_heart();
        return BattleWindows.ResultWindow(battle, totals, pays);
    }
}
