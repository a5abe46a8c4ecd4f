namespace Tarnvik.Progression;

/// <summary>
/// The stars of new wins, from the end of their levels until the main page has shown them. On that way they reach the
/// competitions and the chest: each star once, however often the show is broken off and begins anew.
/// </summary>
public static class NewStars
{
    private const string CountKey = "afzayesh_star_level_morv", InCompetitionsKey = CountKey + "_competitions", InChestKey = CountKey + "_chest";

    private static Store Store => World.Current.Store;

    public static int Count => Store.Int(CountKey);

    /// <summary>Those that the chest was already offered.</summary>
    public static int InChest => Store.Int(InChestKey);

    public static int OnTheWay => Math.Max(0, Count - InChest);

    /// <summary>There may be several wins before the player comes back to the main page. The caller saves.</summary>
    public static void Add(int stars) => Store.Set(CountKey, Count + stars);

    public static void GiveToCompetitions()
    {
        var stars = Count - Store.Int(InCompetitionsKey);
        if (stars <= 0) return;
        using var _ = Store.Batch();
        if (IsTournamentOn) Raise("star_turnoment_user");
        Raise("metrix1");
        if (Store.Int("IranCup_status") == 1 && Store.Int("user_IranCup_id") > 0) Raise("star_user_IranCup");
        Player.HasNews = true;
        Store.Set(InCompetitionsKey, Count);
        Store.TrySave();

        void Raise(string key) => Store.Set(key, Store.Int(key) + stars);
    }

    /// <summary>A full chest takes none. Tells whether they go there now, or went there before without being seen.</summary>
    public static bool GiveToChest()
    {
        var takes = !StarChest.IsFull;
        if (takes) StarChest.Add(OnTheWay);
        Store.Set(InChestKey, Count);
        Store.TrySave();
        return takes;
    }

    /// <summary>They have been seen.</summary>
    public static void End()
    {
        foreach (var key in (ReadOnlySpan<string>)[CountKey, InCompetitionsKey, InChestKey]) Store.Set(key, 0);
        Store.TrySave();
    }

    public static bool IsTournamentOn => Store.Text("timer_on_turnoment_star") != "false";
}
