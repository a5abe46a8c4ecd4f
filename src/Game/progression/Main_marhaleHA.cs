using System.Globalization;
using Tarnvik.Board;
using Tarnvik.Football;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// Leads from the main page into the levels, and shows what a won one has brought. One stands on the main page and one in
/// the level scene; what a scene doesn't have is null.
/// </summary>
public sealed partial class Main_marhaleHA : Component
{
    /// <summary>Levels won from which on the cup is played.</summary>
    public const int number_start_marhaleCup = 760;

    /// <summary>No game has more levels: a higher number is a mistake.</summary>
    private const int Highest = 1000;

    private const string CupIsNewKey = "ejazeShowInterCUP", FirstHeartsKey = "5ghalbAvalDadeSHod";

    // ---- the main page

    /// <summary>The buttons that lead into the levels, and into the cup.</summary>
    public Button? btnStart_ui, btnStart_ui_CUP;

    /// <summary>What only the levels need, and what only the cup needs.</summary>
    public SceneObject[] NormalState = [], CupState = [];

    /// <summary>Tell the cup's step.</summary>
    public Label[] tex_numberGaamCUP = [];

    /// <summary>Says what the cup is, once.</summary>
    public SceneObject? panel_interCup;

    /// <summary>Asks for a heart before a level, and offers those of the inbox.</summary>
    public SceneObject? kambudJoonStartBtn;

    public Label? txt_tedad_heart_in_inbox_in_kambudJoonStartBtn;
    public Button? btn_use_ghalb_inbox;

    /// <summary>Keeps touches away until everything on the page has started.</summary>
    public SceneObject? dontTouch;

    public Engage_mgr? Engage_mgr_in_marhaleHA;

    /// <summary>Lies over everything while the next scene is loaded.</summary>
    public SceneObject? Panel_relodScene;

    private bool leaves;

    private static Store Store => World.Current.Store;
    private static bool IsOnPage => World.Current.Scenes.ActiveIndex == MainScene.Index;

    /// <summary>A new player counts as one who has won the first level; this tells the truth.</summary>
    public static int LevelsWon => Player.HighestLevel is var won and > 1 ? won : new StoredMapProgressManager().LoadLevelStarsCount(1) > 0 ? 1 : 0;

    protected override void OnStart()
    {
        var won = Player.HighestLevel switch { > Highest => number_start_marhaleCup, 0 => 1, var usual => usual };
        Player.HighestLevel = won;
        SetMode(won);
        if (won < number_start_marhaleCup) PrepareLevels();
        else PrepareCup();
        if (Store.Int(FirstHeartsKey) == 0)
        {
            Store.Set(FirstHeartsKey, 1);
            Hearts.Fill();
        }
        if (total_script.Current is { } total) (total.level, total.omrePlayerMarhaleii) = (won, Hearts.Count);
        if (!IsOnPage)
        {
            // The button on the page has named the level: nobody should have to look for it on the map.
            if (total_script.HalateMarhaleii_overScene) Later(0.7f, LevelsMap.OfferNext);
            return;
        }
        Run(generat_1to20());
        if (NewStars.Count > 0) BeginAfterLevel();
        else Player.HasNews = true;
        Store.Save();
    }

    /// <summary>No mode of an earlier game lasts beyond the main page.</summary>
    private static void SetMode(int won)
    {
        if (!IsOnPage)
        {
            if (total_script.Current is { } total) total.halate_marhaleii = true;
            return;
        }
        total_script.HalateMarhaleii_overScene = total_script.HalateOnline_overScene = total_script.Tamrini_overScene = total_script.TamrinZur_overScene = false;
    }

    private void PrepareLevels()
    {
        Store.Set(CupIsNewKey, 1);
        Player.CupStep = 0;
        SetActive(CupState, false);
        if (btnStart_ui != null) btnStart_ui.Interactable = false;
    }

    private void PrepareCup()
    {
        var step = Math.Max(1, Player.CupStep);
        Player.CupStep = step;
        if (LevelManager.THIS.Live() is { } level) level.cupStateLevel = true;
        if (IsOnPage && Store.Int(CupIsNewKey) == 1)
        {
            if (panel_interCup != null) panel_interCup.Active = true;
            Store.Set(CupIsNewKey, 0);
        }
        foreach (var text in tex_numberGaamCUP) text.Text = string.Create(CultureInfo.InvariantCulture, $"جام {step}");
        SetActive(NormalState, false);
        SetActive(CupState, true);
    }

    private static void SetActive(SceneObject[] things, bool active)
    {
        foreach (var thing in things) thing.Active = active;
    }

    /// <summary>The page takes touches only after all of it has started.</summary>
    private IEnumerator generat_1to20()
    {
        yield return null;
        generatMinGoal_anjamShod();
    }

    public void generatMinGoal_anjamShod()
    {
        foreach (var button in (Button?[])[btnStart_ui, btnStart_ui_CUP])
        {
            if (button != null) button.Interactable = true;
        }
        if (dontTouch != null) dontTouch.Active = false;
        Engage_mgr_in_marhaleHA?.cal_Eg_stp_va_event(Player.HighestLevel, "mainScreen_stp");
    }

    // ---- into a level

    /// <summary>Begins the way into a level, for who has a heart. It costs none yet.</summary>
    public void startGame()
    {
        if (Hearts.Count <= 0)
        {
            AskForHeart();
            return;
        }
        if (total_script.Current is { } total) (total.hTamrini, total.halate_marhaleii, total.halate_Online) = (false, true, false);
        total_script.HalateMarhaleii_overScene = true;
        LoadScene_game();
    }

    private void AskForHeart()
    {
        var waiting = HeartSlots.Full;
        if (txt_tedad_heart_in_inbox_in_kambudJoonStartBtn is { } count) count.Text = waiting.ToString(CultureInfo.InvariantCulture);
        if (btn_use_ghalb_inbox != null) btn_use_ghalb_inbox.Interactable = waiting > 0;
        if (kambudJoonStartBtn != null) kambudJoonStartBtn.Active = true;
    }

    /// <summary>A heart has come: begins what waited for it.</summary>
    public void rafe_Kambudjoon_btnStart()
    {
        if (kambudJoonStartBtn != null) kambudJoonStartBtn.Active = false;
        if (total_script.Current is { } total) total.omrePlayerMarhaleii = Hearts.Count;
        startGame();
    }

    // ---- scenes

    public void LoadScene_game() => Load(LevelScene.Index);

    public void Reload_scene() => Load(MainScene.Index);

    /// <summary>A second press changes nothing.</summary>
    private void Load(int scene)
    {
        if (leaves) return;
        leaves = true;
        if (Panel_relodScene != null) Panel_relodScene.Active = true;
        Later(0.2f, () => World.Current.Scenes.Load(scene));
    }
}
