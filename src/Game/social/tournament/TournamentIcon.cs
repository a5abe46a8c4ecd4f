using Tarnvik.MainPage;
using Tarnvik.Progression;
using static Tarnvik.Social.timer_turnoment_star;

namespace Tarnvik.Social;

/// <summary>The tournament's icon on the main page. It shows the player's rank and the remaining time. New stars fly to it after a level.</summary>
internal sealed class TournamentIcon
{
    /// <summary>
    /// The tournament's icon appears when the player has won this level. The icon has a padlock until the player can take part in the tournament.
    /// </summary>
    private const int FirstVisibleLevel = 22;

    private readonly MainPageController page;
    private readonly MainPageIcon icon;
    private readonly Label txt_rotbeKarbar = new("txt_rotbeKarbar", "", TextStyles.CounterNumber with { FontSize = 23 }) { Offset = (0, -3) };
    private readonly Image rankBadge;

    /// <summary>The rank that the icon shows until the player's new stars have flown to it.</summary>
    private readonly int rankBeforeNewStars = Tournament.Rank;

    public TournamentIcon(MainPageController page, Action onClick)
    {
        this.page = page;
        icon = page.Add(new MainPageIcon("btn_tournament", IconSlot.Tournament, "tournament", "مسابقه", onClick)
        {
            SpriteSheetsToPreload = [
                "stage_land", "friend", "tournament_big", "prize_1", "prize_2", "prize_3", "prize_4_10",
                StoryChapters.FindByNumber(GardenLandscape.Current.ChapterNumber)!.SpriteName],
            IsAvailable = static () => Player.HighestLevel >= FirstVisibleLevel,
            GetBadgeCount = static () => TournamentResult.HasUnseenResults ? NotificationBadge.SpecialCountForExclamationMark : 0,
            GetCountdownSeconds = static () => IsOver ? null : DeviceClock.GetSecondsUntil(End),
        });
        rankBadge = new Image("rank", "rank_shield") { Offset = (38, -32), Size = (46, 50), Active = false, Children = [txt_rotbeKarbar] };
        var padlock = new Image("lock", "lock") { Offset = (36, -30), Size = (44, 44) };
        icon.Add(rankBadge);
        icon.Add(padlock);
        icon.Add(new ValueWatcher<int>(GetRankToShow, ShowRank));
        icon.Add(new ValueWatcher<bool>(static () => !Tournament.IsUnlocked, isLocked => padlock.Active = icon.IconImage.IsGrey = isLocked));
        page.LevelResultPresenter.Add(LevelResultOrder.Tournament, AnimateNewStars);
    }

    /// <summary>If the player is in last place, the icon shows no rank.</summary>
    public bool IsPlayerInLastPlace { private get; set; }

    private int GetRankToShow()
    {
        var rank = Tournament.UnseenStars > 0 ? rankBeforeNewStars : Tournament.Rank;
        // Tournament.Rank may be outdated if the player is in last place, because UpdateOpponentStars doesn't store that place.
        return IsRunning && !IsPlayerInLastPlace && rank < Tournament.jameieTur_enferadi ? rank : 0;
    }

    private void ShowRank(int rank)
    {
        if (rankBadge.Active) rankBadge.Pulse(0.4f, 0.35f);
        rankBadge.Active = rank > 0;
        txt_rotbeKarbar.Text = $"{rank}";
    }

    private IEnumerator AnimateNewStars()
    {
        var stars = Tournament.UnseenStars;
        if (stars == 0) yield break;
        yield return ContestIconAnimations.FlyStars(page, icon, stars);
        ContestIconAnimations.ShowGainedAmount(icon, "star", stars);
        Tournament.MarkStarsAsSeen();
        yield return Wait.Seconds(0.8f);
    }
}
