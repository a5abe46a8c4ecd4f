using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>The button on the main page that starts the next level or, after level 760, the next round of the cup.</summary>
public sealed class LevelOrCupStartButton : Component
{
    private const float ButtonWidth = 416;

    private readonly MainPageController page;
    private readonly Button btnStart_ui, btnStart_ui_CUP;

    private LevelOrCupStartButton(MainPageController page)
    {
        this.page = page;
        btnStart_ui = CreateButton("btnStart", WindowParts.CreateArrowIcon());
        btnStart_ui_CUP = CreateButton("btnStart_CUP", new Image("cup", "cup") { Anchor = Anchor.Left, Offset = (26, -8), Size = (88, 88) });
        View = page.PlaceInGarden(GardenPosition.StartButton, new Element("start") { Size = (ButtonWidth, 142), Children = [btnStart_ui, btnStart_ui_CUP] });
    }

    public Element View { get; }

    public static LevelOrCupStartButton AddTo(MainPageController page) => page.Add(new LevelOrCupStartButton(page));

    protected override void OnStart()
    {
        page.ProgressChangedByServer.Add(UpdateTextAndIcon);
        UpdateTextAndIcon();
    }

    /// <summary>Opens the level or cup round that the button shows. If the player has no hearts, offers hearts first.</summary>
    public void startGame() => GoToLevel(prefersNewLevelToCup: false);

    /// <summary>Opens the next new level, even if this button currently shows a cup round. Other buttons on the main page call this method.</summary>
    public void StartNewLevel() => GoToLevel(prefersNewLevelToCup: true);

    private void GoToLevel(bool prefersNewLevelToCup)
    {
        if (Hearts.Count <= 0)
        {
            GUIUtils.BuyLifeShop(rafe_Kambudjoon_btnStart);
            return;
        }
        // Don't take a heart yet. The player spends it later, when starting the level from its menu.
        total_script.HalateMarhaleii_overScene = true;
        total_script.PrefersNewLevelToCup = prefersNewLevelToCup;
        page.SceneLoader.LoadScene_game();

        // Called by the window that offers hearts, once the player has got one.
        void rafe_Kambudjoon_btnStart() => GoToLevel(prefersNewLevelToCup);
    }

    private void UpdateTextAndIcon()
    {
        Main_marhaleHA.RepairProgress();
        btnStart_ui.Active = !Main_marhaleHA.HasCupBegun;
        btnStart_ui_CUP.Active = Main_marhaleHA.HasCupBegun;
        btnStart_ui.Text = $"مرحله {Main_marhaleHA.WonLevelCount + 1}";
        btnStart_ui_CUP.Text = $"جام {Player.CupRound}";
        if (Main_marhaleHA.HasCupBegun) page.Windows.EnqueuePriorityWindow(CreateCupIntroductionWindowIfUnseen);
    }

    private Button CreateButton(string name, Image icon)
    {
        var button = new Button(name, Skin.MainButton)
        {
            Anchor = Anchor.Stretch, OnClicked = { () => page.Navigation.Play(btn_Handeler.StartSoundIndex), startGame }, Children = [icon],
        };
        const float Middle = 228, Outline = 5;
        button.Label.Offset = (Middle - ButtonWidth / 2, -5);
        // Limit the text's width, so that a long number gets a smaller font instead of covering the icon.
        button.Label.Size = (2 * (Middle - icon.Offset.X - icon.Size.X - Outline), 90);
        button.Label.MinFontSize = 40;
        return button;
    }

    private static Window? CreateCupIntroductionWindowIfUnseen()
    {
        var storage = World.Current.Storage;
        if (storage.GetInt(Main_marhaleHA.IsCupIntroductionDueKey) != 1) return null;
        storage.Set(Main_marhaleHA.IsCupIntroductionDueKey, 0);
        storage.TrySave();
        return CreateCupIntroductionWindow();
    }

    internal static Window CreateCupIntroductionWindow()
    {
        var next = Main_marhaleHA.WonLevelCount < LoadingManager.GetLastLevelNum() ? "مرحلههای تازه روی نقشه منتظرند."
            : "راه را تا آخر رفتهای؛ حالا نوبت جامهاست.";
        var window = new Window("panel_interCup", Skin.WindowPanel)
        {
            Size = (WindowParts.DefaultWindowWidth, 650), Offset = (0, -20),
            Children =
            [
                WindowParts.CreateLightRays((0, 236), 460, Palette.Gold.WithAlpha(0.34f)),
                WindowBuilder.CreateTitleRibbon("به جام قنادها رسیدی!"),
                new Image("cup", "trophy_gold") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 236), Size = (230, 230) },
                new Label($"هر جام یکی از مرحلههای قبلی است.\n{next}", TextStyles.Heading)
                {
                    Anchor = Anchor.Top, Offset = (0, 362), Size = (556, 170), WrapsLines = true, MinFontSize = 22
                },
            ],
        };
        window.Add(WindowParts.CreateMainButton("btn_ok", "برویم!", window.Close));
        return window;
    }
}
