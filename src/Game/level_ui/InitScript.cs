using Tarnvik.Board;
using Tarnvik.MainPage;

namespace Tarnvik.LevelUi;

/// <summary>Opens levels, and gives the level scene access to the player's coins and hearts.</summary>
public sealed class InitScript : Component
{
    /// <summary>The key of a flag that makes sure that level 1 opens automatically only once.</summary>
    public const string FirstLevelStartedKey = "start_lvl1_newInstall";

    private const string HasLaunchedKey = "Lauched";

    private static readonly PerWorldValue<InitScript?> instance = new();

    public static InitScript Instance => instance.Value!;

    public int CapOfLife => Hearts.num_heart_total;

    /// <summary>If true, a level costs a heart even if the player wins.</summary>
    public bool losingLifeEveryGame { get; init; }

    /// <summary>True if the level scene has been opened on this device before.</summary>
    public static bool HasLaunchedBefore => Storage.GetInt(HasLaunchedKey) > 0;

    private static KeyValueStorage Storage => World.Current.Storage;

    // ---- coins (called "gems" here; the real gems are in Wallet.Gems)

    public static int Gems => Wallet.Coins.Amount;

    public void AddGems(int amount) => Wallet.Coins.Add(amount);

    public void SetGems(int value) => Wallet.Coins.Amount = value;

    public void SpendGems(int amount)
    {
        PlayCoinSound();
        Wallet.Coins.TrySpend(amount);
    }

    /// <summary>Updates the displayed coins after the player has paid to continue a lost level.</summary>
    public void PaidContinuePresentation77(int cost)
    {
        Wallet.Coins.Changed.Raise();
        // If the sound can't be played, only log the error. The level has already resumed and must not be interrupted.
        SafeCall.Run(PlayCoinSound);
    }

    private static void PlayCoinSound() => Audio.Play("cash");

    // ---- hearts (called "lives" here)

    public static int lifes => Hearts.Count;

    public void AddLife(int count) => Hearts.Add(count);

    /// <summary>True if the current level has cost the player a heart. False if it was started while hearts were infinite.</summary>
    public bool HasLevelCostLife { get; private set; }

    public void SpendLife(int count)
    {
        var before = lifes;
        Hearts.SpendHearts(count);
        HasLevelCostLife = lifes < before;
    }

    /// <summary>Called after a win. Gives back the heart that the level has cost.</summary>
    public void RefundLife()
    {
        if (!losingLifeEveryGame && lifes < CapOfLife) AddLife(1);
    }

    // ---- opening a level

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
        Storage.TrySave();
    }

    protected override void OnStart()
    {
        // If a developer has chosen a level to test, don't replace it with level 1.
        if (Storage.GetInt(FirstLevelStartedKey) > 0 || Storage.GetInt(LevelManager.StartTestLevelKey) > 0) return;
        if (Player.HighestLevel <= 1) RunCoroutine(StartFirstLevel());
        Storage.Set(FirstLevelStartedKey, 1);
    }

    /// <summary>Stores the initial coins and volumes of a new player. Values that are stored already, such as coins from a gift, are kept.</summary>
    private static void SetFirstLaunchDefaults()
    {
        if (!Storage.HasKey(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
        VolumeSetting.Music.StoreDefaultIfMissing();
        VolumeSetting.Sounds.StoreDefaultIfMissing();
        Storage.Set(HasLaunchedKey, 1);
        Storage.TrySave();
    }

    private static IEnumerator StartFirstLevel()
    {
        yield return null;
        // If the map isn't showing, another part of the game has already opened a level. So don't open level 1.
        if (LevelManager.THIS.NullIfDestroyed() is not { GameStatus: GameState.Map, LevelsMap: not null }) yield break;
        SelectLevel(1);
        GUIUtils.StartGame();
    }

    public static void OnLevelClicked(int level)
    {
        if (MenuReference.THIS is { IsMenuOpen: true }) return;
        Audio.Play("click");
        OpenMenuPlay(level);
    }

    /// <summary>Chooses a level and opens the window in which the player can start it.</summary>
    public static void OpenMenuPlay(int level)
    {
        try
        {
            SelectLevel(level);
        }
        catch (InvalidLevelException error)
        {
            Log.Error(error.Message);
            MessageWindow.Show("این مرحله هنوز باز نشده");
            return;
        }
        total_script.PrefersNewLevelToCup = level > Player.HighestLevel;
        if (MenuReference.THIS?.MenuPlay is { } panel) panel.Active = true;
    }

    private static void SelectLevel(int level)
    {
        Storage.Set(LevelManager.ChosenLevelKey, level);
        Storage.TrySave();
        LevelManager.MenuPlayEvent();
        LevelManager.THIS.LoadLevel();
    }
}
