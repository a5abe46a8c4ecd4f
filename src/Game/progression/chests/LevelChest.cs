namespace Tarnvik.Progression;

/// <summary>The chest of the main page that opens at certain levels. Who is far behind opens one after the other.</summary>
public static class LevelChest
{
    private const string ChestIndexKey = "numberMatris_sandughLevels", IsOpenKey = "SandughMarhale_open", LastSeenLevelKey = "Brenmar_ChestLevel_LastObserved_v1";

    /// <summary>The levels, in order. At the last one the cup has begun, which has no such chest.</summary>
    public static readonly int[] sandugh_Levels =
    [
        5, 12, 20, 30, 40, 50, 60, 72, 85, 100, 115, 130, 145, 160, 185, 200, 220, 240, 260, 280, 300, 320, 340, 360, 380, 400, 430, 460,
        500, 540, 570, 600, 630, 660, 700, 730, 760,
    ];

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Counts the openings, as it is stored.</summary>
    public static int Index => Store.GetInt(ChestIndexKey);

    public static int OpensAtLevel => sandugh_Levels[ClampIndex(Index)];

    /// <summary>What was not opened by then is gone. Until then the way after each win leads to the garden while a chest stands open.</summary>
    public static bool IsReplacedByCup => Main_marhaleHA.HasCupBegun;

    public static bool IsOpen => !IsReplacedByCup && Player.HighestLevel >= OpensAtLevel;

    /// <summary>This opening, and no other, is due. A restored game first has to be brought up to its level.</summary>
    public static bool CanOpen(int chestIndex) =>
        chestIndex == Index && chestIndex >= 0 && chestIndex < sandugh_Levels.Length && IsOpen && Store.GetInt(SandooghMarhale.Promotion89) == 0;

    /// <summary>The caller saves, together with what the chest has given.</summary>
    public static void Advance(int chestIndex)
    {
        Store.Set(ChestIndexKey, chestIndex + 1);
        SaveOpenState(isOpen: false);
    }

    /// <summary>Notes whether the chest is open.</summary>
    public static void SaveOpenState(bool isOpen)
    {
        Store.Set(IsOpenKey, isOpen ? 1 : 0);
        Store.Set(IsOpenKey + "_ejaze", 1);
    }

    /// <summary>
    /// Finds the next opening of a game that has just begun, or that was restored from the server at a higher level: what
    /// lies below is skipped. Never goes back.
    /// </summary>
    public static void RepairIndex()
    {
        var restored = Store.GetInt(SandooghMarhale.Promotion89);
        var isNew = !Store.HasKey(LastSeenLevelKey) && !Store.HasKey(ChestIndexKey) && Store.GetInt(IsOpenKey) == 0;
        var chestIndex = ClampIndex(Index);
        if (restored > 0 || isNew) chestIndex = Math.Max(chestIndex, FindIndexForLevel(restored > 0 ? restored : Player.HighestLevel));
        var changes = restored > 0 || chestIndex != Index;
        if (changes)
        {
            Store.Set(ChestIndexKey, chestIndex);
            SaveOpenState(isOpen: false);
            Store.DeleteKey(SandooghMarhale.Promotion89);
        }
        if (!changes && Store.GetInt(LastSeenLevelKey, -1) == Player.HighestLevel) return;
        Store.Set(LastSeenLevelKey, Player.HighestLevel);
        Store.Set("find_numberMatris_sandughLevels2", 1);
        Store.TrySave();
    }

    private static int FindIndexForLevel(int level)
    {
        var found = Array.FindIndex(sandugh_Levels, openingLevel => openingLevel >= level);
        return found < 0 ? sandugh_Levels.Length - 1 : found;
    }

    private static int ClampIndex(int chestIndex) => Math.Clamp(chestIndex, 0, sandugh_Levels.Length - 1);
}
