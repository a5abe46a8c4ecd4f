namespace Tarnvik.MainPage;

/// <summary>
/// What the parts of a scene share: the one on the object tagged "Total". It has no rules of its own; whoever needs
/// one of its fields reads and writes it directly.
/// </summary>
public sealed class total_script : Component
{
    public const string Tag = "Total";

    // The mode in which a level begins, from one scene to the next.
    private sealed class OverScene
    {
        public bool Marhaleii, Online, Tamrini, TamrinZur;
    }

    private static readonly WorldLocal<OverScene> overScene = new(() => new OverScene());

    public static bool HalateMarhaleii_overScene { get => overScene.Value.Marhaleii; set => overScene.Value.Marhaleii = value; }
    public static bool HalateOnline_overScene { get => overScene.Value.Online; set => overScene.Value.Online = value; }
    public static bool Tamrini_overScene { get => overScene.Value.Tamrini; set => overScene.Value.Tamrini = value; }
    public static bool TamrinZur_overScene { get => overScene.Value.TamrinZur; set => overScene.Value.TamrinZur = value; }

    /// <summary>That of the scene which is loaded.</summary>
    public static total_script? Current => World.Current.Scenes.FindTag(Tag)?.Get<total_script>();

    // ---- the player

    /// <summary>Shown when the server can't be reached.</summary>
    public SceneObject? panel_check_net;

    /// <summary>The highest level won.</summary>
    public int level;

    /// <summary>Honours earned.</summary>
    public int numberEftekhar;

    /// <summary>Levels that can be played, as last heard from the server.</summary>
    public int N_marhale_cup = 600;

    /// <summary>Hearts at the start of a level.</summary>
    public int omrePlayerMarhaleii = 10;

    /// <summary>The day's challenge, in percent.</summary>
    public int percent_Chalesh_progres_curr;

    /// <summary>A card of the day's reward has been picked.</summary>
    public bool selectKart_sandughRuzane;

    /// <summary>Of the panels that raise themselves above others, the highest so far.</summary>
    public int maxActiveSortingOrder = 4;

    // ---- modes

    /// <summary>Levels of the road; the others are practice, and games against somebody.</summary>
    public bool halate_marhaleii, halate_tamrini, halate_Online, hTamrini, ejaze_bazi_offline;

    // ---- news: how many rows of each kind there are, and which motion brings them in

    public int tedadShow_batle_grup = 4, tedadShow_chalesh_and_cup = 7, tedadShow_kharid_bazikon = 5, tedadShow_top_kharid = 6;
    public int tedadShow_baziOnline_G = 6, tedadShow_chalesh_and_cup_G = 7, tedadShow_kharid_option_G = 5, tedadShow_top_kharid_G = 6;
    public int motionNumberTV = 1, motionNumberTVG = 1;

    /// <summary>Letters of the announcement that runs through the page.</summary>
    public int tedadCh_MassageUP_TV = 50;

    // ---- the player's own tournament

    /// <summary>How many take part.</summary>
    public int jameieTur_enferadi = 30;

    /// <summary>Minutes since it began.</summary>
    public int curent_timeTur_enferadi;

    // ---- chapters and the chest that opens for wins in time

    /// <summary>The first level of each chapter.</summary>
    public int[] steps_of_dastan = [1, 1, 11, 21, 41, 61, 81, 101, 121, 141, 161, 181, 201, 241, 281, 321, 361];

    public bool sandughBordZ_active, sandughBordZ_etmamTime;
    public int sandughBordZ_tedadBordLazem = 10;

    /// <summary>The page's profile; the level scene has none.</summary>
    public OptionGen? OptionGen_in_total;

    protected override void OnStart()
    {
        OptionGen_in_total?.Read_Game_Properties();
        OptionGen_in_total?.Read_Option();
    }
}
