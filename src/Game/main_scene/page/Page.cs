using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page as its features see it: places that they ask for, and the few things that all of them share.
/// It knows none of them. <c>docs/screens.md</c> tells how one moves in.
/// </summary>
public sealed class Page : Component, IUpdate
{
    private readonly SceneObject featureRoot = new("Features");
    private readonly IconColumn personalIcons = new("column_own", isOnRight: true), socialIcons = new("column_shared", isOnRight: false);
    private bool wasHomeViewUncovered = true;

    public Page(SceneObject root, group_mgr server)
    {
        Server = server;
        main_form = new Element("main_form") { Anchor = Anchor.StretchHeight, Size = (720, Element.AutoSize), Children = [Mascot, personalIcons, socialIcons] };
        Views = new PageViews(main_form, Garden.Parallax);
        Navigation = new btn_Handeler(Views, Windows, SceneLoader);
        Views.Add(MainTab.Home, () => main_form, Navigation.mainform_Panel);
        Views.BackKeyAction = Navigation.GoBack;
        CurrencyBar = new CurrencyBar(Navigation.inc_heart, () => Views.PressTab(MainTab.Shop));
        Rewards = new PendingRewards(CurrencyBar, Windows);
        Profile = new OptionGen(this);
        LevelResults = new LevelResultSequence { CanBegin = () => !Windows.HasOpenOrQueuedOverdueWindow && !Garden.IsChangingLand && !Rewards.IsAnimating };

        // What stands here first starts first: the features ask it, and the first refresh tells the server of a sound place on the road.
        root.Add(new SceneObject("Total") { Components = [SceneLoader, server, Profile, new total_script(Profile)] });
        root.Add(new SceneObject("Hub") { Components = [this, Navigation, Sounds, Rewards, LevelResults, new InterfaceSounds()] });
        root.Add(new Canvas("Canvas_main") { Children = [Garden, Views, Views.Bar, CurrencyBar, Rewards.BurstLayer] });
        root.Add(Windows);
        root.Add(SceneLoader.Panel_relodScene);
        root.Add(featureRoot);
        root.Add(new SceneObject("Levels") { Components = [new reward_mgr(Rewards)] });
        Windows.CanOpenQueuedWindows = () => IsIdle && !LevelResults.IsRunning;
        Windows.CanOpenOverdueWindows = () => IsIdle && !LevelResults.HasBegun;
    }

    /// <summary>The pictures that stay in memory. All others leave it when the player is back in the garden.</summary>
    public static string[] AlwaysLoadedSpriteSheetNames => [.. Garden.RequiredSpriteSheets, GardenMascot.SpriteSheetName, "ui", "prizes", "chests", "page", "people", "looks", .. SideBorders.RequiredSpriteSheets];

    public group_mgr Server { get; }
    public btn_Handeler Navigation { get; }
    public OptionGen Profile { get; }
    public ui_sound Sounds { get; } = new();
    public CurrencyBar CurrencyBar { get; }
    public GardenMascot Mascot { get; } = new();
    public PendingRewards Rewards { get; }

    public Garden Garden { get; } = new();

    /// <summary>The way to the other scenes.</summary>
    public Main_marhaleHA SceneLoader { get; } = new();

    // ---- places

    /// <summary>The five tabs, and what each shows.</summary>
    public PageViews Views { get; }

    public WindowStack Windows { get; } = new("CanvasGlobal") { OpensWindowsOfLastScene = true };

    /// <summary>What is told after a level, one thing after the other.</summary>
    public LevelResultSequence LevelResults { get; }

    /// <summary>Switches and buttons in the options.</summary>
    public SettingsItems SettingsItems { get; } = new();

    /// <summary>The view of the home tab: 720 wide, and as high as the window.</summary>
    public Element main_form { get; }

    public PageIcon Add(PageIcon icon)
    {
        (icon.Slot < IconSlot.Tournament ? personalIcons : socialIcons).InsertIcon(icon);
        return icon;
    }

    /// <summary>Stands in the garden, with its middle on the spot.</summary>
    public T PlaceInGarden<T>(GardenPosition position, T element) where T : Element
    {
        main_form.Add(element.WithCentreAt(position.Anchor, position.Offset));
        return element;
    }

    /// <summary>Lives as long as the page, whatever is open or shut. What is added first starts first.</summary>
    public T Add<T>(T component) where T : Component
    {
        featureRoot.Add(new SceneObject(typeof(T).Name) { Components = [component] });
        return component;
    }

    // ---- what goes on

    /// <summary>The garden shows, with nothing in front of it.</summary>
    public bool IsHomeViewUncovered => main_form.IsActiveInHierarchy && !Views.IsSwitching && Windows.HasNoOpenWindow;

    private bool IsIdle => IsHomeViewUncovered && !SceneLoader.Panel_relodScene.Active && !Rewards.IsAnimating && !Garden.IsChangingLand;

    /// <summary>The server has changed the player's progress: whatever shows it looks again.</summary>
    public Signal ProgressRestored { get; } = new();

    void IUpdate.Update()
    {
        if (IsHomeViewUncovered && !wasHomeViewUncovered) World.Current.Assets.KeepOnlySpriteSheets(AlwaysLoadedSpriteSheetNames);
        wasHomeViewUncovered = IsHomeViewUncovered;
    }
}
