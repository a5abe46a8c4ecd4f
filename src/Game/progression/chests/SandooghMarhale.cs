namespace Tarnvik.Progression;

/// <summary>
/// Shows the level chest on the main page. A click on the chest calls two methods in the same frame. <see cref="reset_Sandugh"/> checks whether the chest can
/// be opened. <see cref="TakeClick91"/> then returns the answer to the code that gives the rewards. If the rewards can't be given, the chest stays open.
/// </summary>
/// <param name="cupButton">The button that replaces the chest when the cup has begun.</param>
public sealed class SandooghMarhale(ChestView view, Element cupButton) : Component
{
    /// <summary>
    /// The key for the level to which customer support has moved the player. The value is deleted when the chest has skipped the gifts for the levels in
    /// between.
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

    public void Check_numberMatris_sandughLevels() => LevelChest.RepairChestIndex();

    public void RefreshLevelChest91()
    {
        LevelChest.SaveOpenState(LevelChest.IsOpen);
        view.Active = !LevelChest.IsReplacedByCup;
        cupButton.Active = LevelChest.IsReplacedByCup;
        view.SetState(LevelChest.IsOpen, Main_marhaleHA.WonLevelCount, LevelChest.NextOpeningLevel);
    }

    // ---- opening the chest

    public void reset_Sandugh()
    {
        armedFrame91 = acceptedFrame91 != Frame && Eligible91(LevelChest.Index) ? Frame : -1;
        armedIndex91 = LevelChest.Index;
    }

    /// <summary>Returns true if the player has clicked the chest in this frame and it can be opened. Each click can be used only once.</summary>
    /// <param name="index">The index of the opening, see <see cref="LevelChest.Index"/>.</param>
    public bool TakeClick91(out int index)
    {
        index = armedIndex91;
        if (armedFrame91 != Frame || !Eligible91(index)) return false;
        armedFrame91 = -1;
        acceptedFrame91 = Frame;
        return true;
    }

    /// <summary>
    /// Closes the chest until the player reaches the next level with a gift. Called just before the rewards are given, so that both are saved together.
    /// </summary>
    public bool StageMilestone91(int index)
    {
        if (acceptedFrame91 != Frame || !Eligible91(index)) return false;
        LevelChest.Advance(index);
        return true;
    }

    public static bool Eligible91(int index) => LevelChest.CanOpen(index);
}
