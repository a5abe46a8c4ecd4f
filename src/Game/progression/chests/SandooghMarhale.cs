namespace Tarnvik.Progression;

/// <summary>
/// The level chest on the main page. One click on it does three things in its order: <see cref="reset_Sandugh"/> notes which
/// opening is due, the panel of the cards opens, and the cards take the opening. If one of them can't, the chest stays.
/// </summary>
public sealed class SandooghMarhale : Component
{
    /// <inheritdoc cref="SandooghSetare.Promotion89"/>
    public const string Promotion89 = "Brenmar89.LevelChest.PromotedTo";

    /// <summary>The open chest; its button opens it.</summary>
    public Button? SandughMarhale_Open;

    /// <summary>The closed chest with the next level.</summary>
    public SceneObject? SandughMarhale_NumberNext;

    public ChestCounter? counter;

    /// <summary>The chest, and what stands in its place once the cup has begun.</summary>
    public SceneObject? Panel_SandughMarhale, Panel_SandughMarhale_CUP;

    private long armedFrame91 = -1, acceptedFrame91 = -1;
    private int armedIndex91 = -1;
    private SceneObject? rewardPanel91;

    private static Store Store => World.Current.Store;
    private static long Frame => World.Current.Clock.FrameNumber;

    protected override void OnStart() => Refresh();

    protected override void OnEnabled()
    {
        if (HasStarted) Refresh();
    }

    public void Refresh()
    {
        Check_numberMatris_sandughLevels();
        RefreshLevelChest91();
    }

    public void Check_numberMatris_sandughLevels() => LevelChest.Repair();

    public void RefreshLevelChest91()
    {
        LevelChest.Note();
        SetActive(Panel_SandughMarhale, !LevelChest.IsOver);
        SetActive(Panel_SandughMarhale_CUP, LevelChest.IsOver);
        SetActive(SandughMarhale_Open, LevelChest.IsOpen);
        SetActive(SandughMarhale_NumberNext, !LevelChest.IsOpen);
        counter?.Show(Main_marhaleHA.LevelsWon, LevelChest.OpensAt);
    }

    private static void SetActive(SceneObject? thing, bool active)
    {
        if (thing != null) thing.Active = active;
    }

    // ---- opening it

    public void reset_Sandugh()
    {
        armedFrame91 = -1;
        if (Get<new_sandoogh>() is not { } cards || SandughMarhale_Open is not { ActiveInHierarchy: true } button || acceptedFrame91 == Frame) return;
        rewardPanel91 ??= button.Click.Select(static action => action.Target).OfType<Showing>().FirstOrDefault(shows => cards.OwnsLevelCards91(shows.Thing))?.Thing;
        if (rewardPanel91 == null)
        {
            Log.Warning("Level chest: reward panel could not be verified; chest kept.");
            return;
        }
        // The panel still shows the last opening.
        if (rewardPanel91.ActiveInHierarchy || !Eligible91(LevelChest.Index)) return;
        (armedFrame91, armedIndex91) = (Frame, LevelChest.Index);
    }

    /// <summary>Hands the opening over to the cards, if their panel is there.</summary>
    public bool TakeClick91(out int index)
    {
        index = armedIndex91;
        if (armedFrame91 != Frame || rewardPanel91 is not { ActiveInHierarchy: true } || !Eligible91(index)) return false;
        (armedFrame91, acceptedFrame91) = (-1, Frame);
        return true;
    }

    /// <summary>Goes on to the next level, just before the cards are given. They save both.</summary>
    public bool StageMilestone91(int index)
    {
        if (acceptedFrame91 != Frame || !Eligible91(index)) return false;
        LevelChest.Advance(index);
        return true;
    }

    /// <summary>The cards could not be shown: the chest stays closed over them.</summary>
    public void RejectPresentation91()
    {
        SetActive(rewardPanel91, false);
        RefreshLevelChest91();
    }

    public bool Eligible91(int index) => LevelChest.IsDue(index);
}

/// <summary>Shows an object when its button is pressed, and can be asked which.</summary>
public sealed class Showing(SceneObject thing)
{
    public SceneObject Thing => thing;

    public void Show() => thing.Active = true;
}
