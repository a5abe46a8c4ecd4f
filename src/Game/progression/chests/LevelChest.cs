namespace Tarnvik.Progression;

/// <summary>A chest with rewards on the main page. The chest opens when the player has won certain levels.</summary>
public static class LevelChest
{
    private const string NextRewardIndexKey = "numberMatris_sandughLevels", IsOpenKey = "SandughMarhale_open",
        LastSeenLevelKey = "Brenmar_ChestLevel_LastObserved_v1";

    /// <summary>The chest opens when the player has won one of these levels. The last one, 760, is an exception: the chest then disappears.</summary>
    public static readonly int[] sandugh_Levels =
    [
        5, 12, 20, 30, 40, 50, 60, 72, 85, 100, 115, 130, 145, 160, 185, 200, 220, 240, 260, 280, 300, 320, 340, 360, 380, 400, 430, 460,
        500, 540, 570, 600, 630, 660, 700, 730, 760,
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The index in <see cref="sandugh_Levels"/> of the next level at which the chest opens. Increases when the chest is opened or skipped.</summary>
    public static int NextRewardIndex => Storage.GetInt(NextRewardIndexKey);

    public static int NextRewardLevel => sandugh_Levels[ClampRewardIndex(NextRewardIndex)];

    /// <summary>True when the cup has begun. The chest then disappears, even if the player hasn't opened it.</summary>
    public static bool IsHidden => Main_marhaleHA.HasCupBegun;

    public static bool IsOpen => !IsHidden && Player.HighestLevel >= NextRewardLevel;

    /// <summary>True if the reward with this index can be claimed now. Call <see cref="AdjustNextRewardIndexToLevel"/> first.</summary>
    public static bool CanOpen(int rewardIndex) =>
        rewardIndex == NextRewardIndex && rewardIndex >= 0 && rewardIndex < sandugh_Levels.Length && IsOpen && Storage.GetInt(SandooghMarhale.Promotion89) == 0;

    /// <summary>Closes the chest until the player has won the next level with a reward. The caller must save.</summary>
    public static void Advance(int rewardIndex)
    {
        Storage.Set(NextRewardIndexKey, rewardIndex + 1);
        SaveOpenState(isOpen: false);
    }

    public static void SaveOpenState(bool isOpen)
    {
        Storage.Set(IsOpenKey, isOpen ? 1 : 0);
        Storage.Set(IsOpenKey + "_ejaze", 1);
    }

    /// <summary>
    /// If customer support has raised the player's level, skips the level chest's rewards for lower levels. Does the same if no data about the chest is stored.
    /// </summary>
    public static void AdjustNextRewardIndexToLevel()
    {
        var restored = Storage.GetInt(SandooghMarhale.Promotion89);
        var isNew = !Storage.HasKey(LastSeenLevelKey) && !Storage.HasKey(NextRewardIndexKey) && Storage.GetInt(IsOpenKey) == 0;
        var rewardIndex = ClampRewardIndex(NextRewardIndex);
        if (restored > 0 || isNew) rewardIndex = Math.Max(rewardIndex, FindNextRewardIndex(restored > 0 ? restored : Player.HighestLevel));
        var changes = restored > 0 || rewardIndex != NextRewardIndex;
        if (changes)
        {
            Storage.Set(NextRewardIndexKey, rewardIndex);
            SaveOpenState(isOpen: false);
            Storage.DeleteKey(SandooghMarhale.Promotion89);
        }
        if (!changes && Storage.GetInt(LastSeenLevelKey, -1) == Player.HighestLevel) return;
        Storage.Set(LastSeenLevelKey, Player.HighestLevel);
        Storage.Set("find_numberMatris_sandughLevels2", 1);
        Storage.TrySave();
    }

    private static int FindNextRewardIndex(int level)
    {
        var found = Array.FindIndex(sandugh_Levels, openingLevel => openingLevel >= level);
        return found < 0 ? sandugh_Levels.Length - 1 : found;
    }

    private static int ClampRewardIndex(int rewardIndex) => Math.Clamp(rewardIndex, 0, sandugh_Levels.Length - 1);
}
