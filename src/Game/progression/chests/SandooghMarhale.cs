namespace Tarnvik.Progression;

/// <summary>Shows the level chest on the main page. The player can open the chest after winning certain levels, and gets random rewards.</summary>
/// <param name="cupButton">The button that replaces the chest when the cup has begun.</param>
public sealed class SandooghMarhale(ChestView view, Element cupButton) : Component
{
    /// <summary>
    /// When customer support promotes a player to a higher level, the game stores the new level under this key. The chest then skips the rewards for lower
    /// levels.
    /// </summary>
    public const string Promotion89 = "Brenmar89.LevelChest.PromotedTo";

    private long armedFrame91 = -1, acceptedFrame91 = -1;
    private int armedIndex91 = -1;

    private static long Frame => World.Current.Clock.FrameNumber;

    public ChestView View => view;

    protected override void OnStart() => Refresh();

    public void Refresh()
    {
        Check_numberMatris_sandughLevels();
        RefreshLevelChest91();
    }

    public void Check_numberMatris_sandughLevels() => LevelChest.AdjustNextRewardIndexToLevel();

    public void RefreshLevelChest91()
    {
        LevelChest.SaveOpenState(LevelChest.IsOpen);
        view.Active = !LevelChest.IsHidden;
        cupButton.Active = LevelChest.IsHidden;
        view.ShowProgress(LevelChest.IsOpen, Main_marhaleHA.WonLevelCount, LevelChest.NextRewardLevel);
    }

    // ---- opening the chest: a click calls reset_Sandugh, then TakeClick91, then StageMilestone91

    public void reset_Sandugh()
    {
        armedFrame91 = acceptedFrame91 != Frame && Eligible91(LevelChest.NextRewardIndex) ? Frame : -1;
        armedIndex91 = LevelChest.NextRewardIndex;
    }

    /// <summary>
    /// Returns true if the player has clicked on the chest in this frame and can open it. A second call returns false, so that the player gets the rewards only
    /// once.
    /// </summary>
    /// <param name="index">The index of the chest's current level in <see cref="LevelChest.sandugh_Levels"/>.</param>
    public bool TakeClick91(out int index)
    {
        index = armedIndex91;
        if (armedFrame91 != Frame || !Eligible91(index)) return false;
        armedFrame91 = -1;
        acceptedFrame91 = Frame;
        return true;
    }

    /// <summary>Records that the player has claimed the chest's current reward. The caller must save this change together with the reward.</summary>
    /// <returns>False if the chest can't be opened now. Nothing is recorded then.</returns>
    public bool StageMilestone91(int index)
    {
        if (acceptedFrame91 != Frame || !Eligible91(index)) return false;
        LevelChest.Advance(index);
        return true;
    }

    public static bool Eligible91(int index) => LevelChest.CanOpen(index);
}
