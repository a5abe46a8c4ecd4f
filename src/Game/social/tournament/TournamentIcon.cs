using Tarnvik.MainPage;
using Tarnvik.Progression;
using static Tarnvik.Social.timer_turnoment_star;

namespace Tarnvik.Social;

/// <summary>The tournament in the page's column: the player's place, the time, and the stars that fly to it after a level.</summary>
internal sealed class TournamentIcon
{
    /// <summary>From here on the icon shows, under a lock, what is to come.</summary>
    private const int InSightFrom = 22;

    private readonly Page page;
    private readonly PageIcon icon;
    private readonly Label txt_rotbeKarbar = new("txt_rotbeKarbar", "", Type.Counter with { Size = 23 }) { Offset = (0, -3) };
    private readonly Image shield;

    /// <summary>The place before the stars that are still on their way.</summary>
    private readonly int earlierRank = Tournament.Rank;

    public TournamentIcon(Page page, Action open)
    {
        this.page = page;
        icon = page.Add(new PageIcon("btn_tournament", IconPlace.Tournament, "tournament", "مسابقه", open)
        {
            Needs = ["stage_land", "friend", "tournament_big", "prize_1", "prize_2", "prize_3", "prize_4_10", Chapters.Of(Land.Worn.Number)!.Picture],
            IsOpen = static () => Player.HighestLevel >= InSightFrom,
            Count = static () => TournamentResult.IsWaiting ? RedBadge.Mark : 0,
            Countdown = static () => IsOver ? null : DeviceClock.Until(End),
        });
        shield = new Image("rank", "rank_shield") { Offset = (38, -32), Size = (46, 50), Active = false, Children = [txt_rotbeKarbar] };
        var padlock = new Image("lock", "lock") { Offset = (36, -30), Size = (44, 44) };
        icon.Add(shield);
        icon.Add(padlock);
        icon.Add(new Following<int>(ShownRank, ShowRank));
        icon.Add(new Following<bool>(static () => !Tournament.IsOpen, locked => padlock.Active = icon.Picture.Grey = locked));
        page.Turns.Add(Turn.Tournament, afzayesh_star);
    }

    /// <summary>The last place is not worn. Nor is it stored, so the store may still have a better one.</summary>
    public bool IsLast { private get; set; }

    /// <summary>0 for none.</summary>
    private int ShownRank()
    {
        var rank = Tournament.Unseen > 0 ? earlierRank : Tournament.Rank;
        return IsRunning && !IsLast && rank < Tournament.jameieTur_enferadi ? rank : 0;
    }

    private void ShowRank(int rank)
    {
        if (shield.Active) shield.Pulse(0.4f, 0.35f);
        shield.Active = rank > 0;
        txt_rotbeKarbar.Text = $"{rank}";
    }

    private IEnumerator afzayesh_star()
    {
        var stars = Tournament.Unseen;
        if (stars == 0) yield break;
        yield return IconGain.FlyStars(page, icon, stars);
        IconGain.Show(icon, "star", stars);
        Tournament.MarkSeen();
        yield return Wait.Seconds(0.8f);
    }
}
