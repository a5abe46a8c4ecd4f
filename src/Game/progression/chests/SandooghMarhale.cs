namespace Tarnvik.Progression;

/// <summary>
/// The level chest on the main page. One click on it does two things: <see cref="reset_Sandugh"/> notes which opening is due,
/// and the cards take that opening. If they can't, the chest stays.
/// </summary>
/// <param name="cupButton">Stands in its place once the cup has begun.</param>
public sealed class SandooghMarhale(ChestView view, Element cupButton) : Component
{
    /// <inheritdoc cref="SandooghSetare.Promotion89"/>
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

    public void Check_numberMatris_sandughLevels() => LevelChest.RepairIndex();

    public void RefreshLevelChest91()
    {
        LevelChest.SaveOpenState(LevelChest.IsOpen);
        view.Active = !LevelChest.IsReplacedByCup;
        cupButton.Active = LevelChest.IsReplacedByCup;
        view.SetState(LevelChest.IsOpen, Main_marhaleHA.WonLevelCount, LevelChest.OpensAtLevel);
    }

    // ---- opening it

    public void reset_Sandugh()
    {
        armedFrame91 = acceptedFrame91 != Frame && Eligible91(LevelChest.Index) ? Frame : -1;
        armedIndex91 = LevelChest.Index;
    }

    /// <summary>Hands the opening over to the cards.</summary>
    public bool TakeClick91(out int index)
    {
        index = armedIndex91;
        if (armedFrame91 != Frame || !Eligible91(index)) return false;
        armedFrame91 = -1;
        acceptedFrame91 = Frame;
        return true;
    }

    /// <summary>Goes on to the next level, just before the cards are given. They save both.</summary>
    public bool StageMilestone91(int index)
    {
        if (acceptedFrame91 != Frame || !Eligible91(index)) return false;
        LevelChest.Advance(index);
        return true;
    }

    public static bool Eligible91(int index) => LevelChest.CanOpen(index);
}
