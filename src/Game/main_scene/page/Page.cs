using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page as its features see it: places that they ask for, and the few things that all of them share.
/// It knows none of them. <c>docs/screens.md</c> tells how one moves in.
/// </summary>
public sealed class Page : Component, IUpdate
{
    private readonly SceneObject workers = new("Features");
    private readonly IconColumn own = new("column_own", atRight: true), shared = new("column_shared", atRight: false);
    private bool wasHome = true;

    public Page(SceneObject root, group_mgr server)
    {
        Server = server;
        main_form = new Element("main_form") { Anchor = Anchor.Upright, Size = (720, Element.Auto), Children = [Companion, own, shared] };
        Views = new PageViews(main_form, Garden.Pose);
        Hub = new btn_Handeler(Views, Windows, Levels);
        Views.Add(MainTab.Main, () => main_form, Hub.mainform_Panel);
        Views.Back = Hub.Back;
        Counters = new Counters(Hub.inc_heart, () => Views.Press(MainTab.Shop));
        Rewards = new PendingRewards(Counters, Windows);
        Profile = new OptionGen(this);
        Turns = new Turns { MayBegin = () => !Windows.IsCatchingUp && !Garden.IsTravelling && !Rewards.IsFlying };

        // What stands here first starts first: the features ask it, and the first refresh tells the server of a sound place on the road.
        root.Add(new SceneObject("Total") { Components = [Levels, server, Profile, new total_script(Profile)] });
        root.Add(new SceneObject("Hub") { Components = [this, Hub, Sounds, Rewards, Turns, new ClickSound()] });
        root.Add(new Canvas("Canvas_main") { Children = [Garden, Views, Views.Bar, Counters, Rewards.Bursts] });
        root.Add(Windows);
        root.Add(Levels.Panel_relodScene);
        root.Add(workers);
        root.Add(new SceneObject("Levels") { Components = [new reward_mgr(Rewards)] });
        Windows.MayAnnounce = () => IsAtRest && !Turns.IsRunning;
        Windows.MayCatchUp = () => IsAtRest && !Turns.HasBegun;
    }

    /// <summary>The pictures that stay in memory. All others leave it when the player is back in the garden.</summary>
    public static string[] Sheets => [.. Garden.Sheets, Companion.Sheet, "ui", "prizes", "chests", "page", "people", "looks", .. Sides.Sheets];

    public group_mgr Server { get; }
    public btn_Handeler Hub { get; }
    public OptionGen Profile { get; }
    public ui_sound Sounds { get; } = new();
    public Counters Counters { get; }
    public Companion Companion { get; } = new();
    public PendingRewards Rewards { get; }

    public Garden Garden { get; } = new();

    /// <summary>The way to the other scenes.</summary>
    public Main_marhaleHA Levels { get; } = new();

    // ---- places

    /// <summary>The five tabs, and what each shows.</summary>
    public PageViews Views { get; }

    public WindowStack Windows { get; } = new("CanvasGlobal") { TellsOwed = true };

    /// <summary>What is told after a level, one thing after the other.</summary>
    public Turns Turns { get; }

    /// <summary>Switches and buttons in the options.</summary>
    public OptionRows Options { get; } = new();

    /// <summary>The view of the home tab: 720 wide, and as high as the window.</summary>
    public Element main_form { get; }

    public PageIcon Add(PageIcon icon)
    {
        (icon.Place < IconPlace.Tournament ? own : shared).Take(icon);
        return icon;
    }

    /// <summary>Stands in the garden, with its middle on the spot.</summary>
    public T Put<T>(Spot spot, T thing) where T : Element
    {
        main_form.Add(thing.Centred(spot.Anchor, spot.Offset));
        return thing;
    }

    /// <summary>Lives as long as the page, whatever is open or shut. What is added first starts first.</summary>
    public T Add<T>(T worker) where T : Component
    {
        workers.Add(new SceneObject(typeof(T).Name) { Components = [worker] });
        return worker;
    }

    // ---- what goes on

    /// <summary>The garden shows, with nothing in front of it.</summary>
    public bool IsHome => main_form.ActiveInHierarchy && !Views.IsSwitching && Windows.IsEmpty;

    private bool IsAtRest => IsHome && !Levels.Panel_relodScene.Active && !Rewards.IsFlying && !Garden.IsTravelling;

    /// <summary>The server has changed the player's progress: whatever shows it looks again.</summary>
    public Signal Restored { get; } = new();

    void IUpdate.Update()
    {
        if (IsHome && !wasHome) World.Current.Assets.Keep(Sheets);
        wasHome = IsHome;
    }
}
