namespace Tarnvik.Social;

/// <summary>
/// The star tournament as the store knows it. Times are seconds of the <see cref="DeviceClock"/>; whoever changes something saves.
/// </summary>
public static class Tournament
{
    /// <summary>The player, and the opponents in the slots before.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>So many levels must be won.</summary>
    public const int FirstLevel = 25;

    /// <summary>Between one tournament and the next.</summary>
    public const int Rest = Hour;

    private const int Hour = 3600;
    private const string OnKey = "timer_on_turnoment_star", StartKey = "start_Time_turnoment_star", EndKey = "end_Time_turnoment_star";
    private const string StarsKey = "star_turnoment_user", UnseenKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string HoursKey = "total_Time_Tur1", CounterKey = "turCounter", ListSeenKey = "show_leaderB_start";
    private const string PurchasesKey = "kharid_chandom", EarlierPurchasesKey = "tedaKharidGhablTur";

    private static Store Store => World.Current.Store;

    public static bool IsOpen => Player.HighestLevel >= FirstLevel;

    /// <summary>Where nothing is stored, neither this nor <see cref="IsOver"/> holds.</summary>
    public static bool IsRunning => Store.Text(OnKey) == "true";

    public static bool IsOver => Store.Text(OnKey) == "false";

    public static long Start => DeviceClock.Noted(StartKey);
    public static long End => DeviceClock.Noted(EndKey);
    public static int Hours => Store.Int(HoursKey);
    public static int Stars => Store.Int(StarsKey);

    /// <summary>Stars that are counted, and have not yet flown to the icon.</summary>
    public static int Unseen => Store.Int(UnseenKey);

    /// <summary>What the player has bought since it began.</summary>
    public static int Purchases => Store.Int(PurchasesKey) - Store.Int(EarlierPurchasesKey);

    public static int Rank
    {
        get => Store.Int(RankKey);
        set => Store.Set(RankKey, value);
    }

    /// <summary>The running list has opened by itself.</summary>
    public static bool WasListShown
    {
        get => Store.Int(ListSeenKey) != 0;
        set => Store.Set(ListSeenKey, value ? 1 : 0);
    }

    /// <summary>A short one to begin with, then by turns.</summary>
    public static int HoursOf(int earlier) => earlier == 0 ? 16 : earlier % 2 != 0 ? 46 : 66;

    /// <summary>Stars count when they are won, so those of a level that outlasts the tournament don't.</summary>
    public static void Count(int stars)
    {
        if (IsOver || DeviceClock.Now >= End) return;
        Store.Set(StarsKey, Stars + stars);
        Store.Set(UnseenKey, Unseen + stars);
    }

    public static void MarkSeen() => Store.Set(UnseenKey, 0);

    public static void ClearStars()
    {
        Store.Set(StarsKey, 0);
        MarkSeen();
    }

    /// <summary>Nothing of the last one is left to the player.</summary>
    public static void Prepare()
    {
        ClearStars();
        WasListShown = false;
        Rank = jameieTur_enferadi;
        Store.Set(EarlierPurchasesKey, Store.Int(PurchasesKey));
    }

    public static void Begin(long now)
    {
        var earlier = Store.Int(CounterKey);
        Store.Set(CounterKey, earlier + 1);
        Store.Set(HoursKey, HoursOf(earlier));
        DeviceClock.Note(StartKey, now);
        DeviceClock.Note(EndKey, now + Hours * Hour);
        Store.Set(OnKey, "true");
    }

    public static void Finish() => Store.Set(OnKey, "false");

    /// <summary>Whole hours since the end.</summary>
    public static long cheghadr_az_payan_tur_gozashte(long now) => Store.Has(EndKey) ? (now - End) / Hour : 0;

    /// <summary>Minutes since the start. They stop at the end.</summary>
    public static int cheghadr_az_start_tur_gozashte(long now) => Store.Has(StartKey) ? (int)((Math.Min(now, End) - Start) / 60) : 0;

    /// <summary>However far the clock was set back, a tournament has at most its length before it, and a rest its hour.</summary>
    public static void FollowClock(long now)
    {
        if (IsRunning && now < Start)
        {
            DeviceClock.Note(EndKey, End - (Start - now));
            DeviceClock.Note(StartKey, now);
        }
        else if (IsOver && Stars == 0 && now < End) DeviceClock.Note(EndKey, now);
    }
}
