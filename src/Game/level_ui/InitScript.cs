using Tarnvik.Board;
using Tarnvik.MainPage;

namespace Tarnvik.LevelUi;

/// <summary>
/// The level scene's way to what the player owns. It also leads into the levels: a new player straight into the first
/// one, everybody else from the map to the panel before a level.
/// </summary>
public sealed class InitScript : Component
{
    /// <summary>Under which it is stored that a new player has been led into the first level.</summary>
    public const string FirstLevelStartedKey = "start_lvl1_newInstall";

    private const string HasLaunchedKey = "Lauched";

    private static readonly PerWorldValue<InitScript?> instance = new();

    public static InitScript Instance => instance.Value!;

    public int CapOfLife => Hearts.num_heart_total;

    /// <summary>A won game costs its life, too.</summary>
    public bool losingLifeEveryGame { get; init; }

    /// <summary>Levels have been played on this device.</summary>
    public static bool HasLaunchedBefore => Store.GetInt(HasLaunchedKey) > 0;

    private static KeyValueStorage Store => World.Current.Store;

    // ---- coins (the gems of the jewellery kind are Wallet.Gems)

    public static int Gems => Wallet.Coins.Amount;

    public void AddGems(int amount) => Wallet.Coins.Add(amount);

    public void SetGems(int value) => Wallet.Coins.Amount = value;

    public void SpendGems(int amount)
    {
        PlayCoinSound();
        Wallet.Coins.TrySpend(amount);
    }

    /// <summary>The sound of a paid continue, and its new balance on every label. Play has begun already: nothing here may stop it.</summary>
    public void PaidContinuePresentation77(int cost)
    {
        Wallet.Coins.Changed.Raise();
        SafeCall.Run(PlayCoinSound);
    }

    private static void PlayCoinSound() => Audio.Play("cash");

    // ---- lives

    public static int lifes => Hearts.Count;

    public void AddLife(int count) => Hearts.Add(count);

    /// <summary>The running level has cost one. What begins while they are endless does not.</summary>
    public bool HasLevelCostLife { get; private set; }

    public void SpendLife(int count)
    {
        var before = lifes;
        Hearts.SpendHearts(count);
        HasLevelCostLife = lifes < before;
    }

    /// <summary>A win gives back the life that its level has cost.</summary>
    public void RefundLife()
    {
        if (!losingLifeEveryGame && lifes < CapOfLife) AddLife(1);
    }

    // ---- the way into a level

    protected override void OnCreated()
    {
        instance.Value = this;
        if (!HasLaunchedBefore) SetFirstLaunchDefaults();
    }

    protected override void OnEnabled() => LevelsMap.LevelSelected += OnLevelClicked;

    protected override void OnDisabled()
    {
        LevelsMap.LevelSelected -= OnLevelClicked;
        Hearts.RefillForElapsedTime();
        Store.TrySave();
    }

    protected override void OnStart()
    {
        // Who comes for a certain level gets that one.
        if (Store.GetInt(FirstLevelStartedKey) > 0 || Store.GetInt(LevelManager.StartTestLevelKey) > 0) return;
        if (Player.HighestLevel <= 1) RunCoroutine(StartFirstLevel());
        Store.Set(FirstLevelStartedKey, 1);
    }

    /// <summary>What the player has earned before the first level stays.</summary>
    private static void SetFirstLaunchDefaults()
    {
        if (!Store.HasKey(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
        VolumeSetting.Music.StoreDefaultIfMissing();
        VolumeSetting.Sounds.StoreDefaultIfMissing();
        Store.Set(HasLaunchedKey, 1);
        Store.TrySave();
    }

    private static IEnumerator StartFirstLevel()
    {
        yield return null;
        // Where there is no map, somebody else chooses the level.
        if (LevelManager.THIS.NullIfDestroyed() is not { GameStatus: GameState.Map, LevelsMap: not null }) yield break;
        SelectLevel(1);
        GUIUtils.StartGame();
    }

    /// <summary>A medallion of the map was tapped.</summary>
    public static void OnLevelClicked(int level)
    {
        if (MenuReference.THIS is { IsMenuOpen: true }) return;
        Audio.Play("click");
        OpenMenuPlay(level);
    }

    /// <summary>Shows the panel before a level.</summary>
    public static void OpenMenuPlay(int level)
    {
        try
        {
            SelectLevel(level);
        }
        catch (InvalidLevelException error)
        {
            Log.Error(error.Message);
            LevelNotice.Show("این مرحله هنوز باز نشده");
            return;
        }
        total_script.IsGoingToRoadLevel = level > Player.HighestLevel;
        if (MenuReference.THIS?.MenuPlay is { } panel) panel.Active = true;
    }

    private static void SelectLevel(int level)
    {
        Store.Set(LevelManager.ChosenLevelKey, level);
        Store.TrySave();
        LevelManager.MenuPlayEvent();
        LevelManager.THIS.LoadLevel();
    }
}
