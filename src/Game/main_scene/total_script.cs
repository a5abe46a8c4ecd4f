namespace Tarnvik.MainPage;

/// <summary>Begins the main page with its one refresh, and carries the mode of a game from one scene to the next.</summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private sealed class OverScene
    {
        public bool Marhaleii, Online, Tamrini, TamrinZur;
    }

    private static readonly WorldLocal<OverScene> overScene = new(() => new OverScene());

    /// <summary>Levels, as against a match with somebody and the two kinds of practice.</summary>
    public static bool HalateMarhaleii_overScene { get => overScene.Value.Marhaleii; set => overScene.Value.Marhaleii = value; }
    public static bool HalateOnline_overScene { get => overScene.Value.Online; set => overScene.Value.Online = value; }
    public static bool Tamrini_overScene { get => overScene.Value.Tamrini; set => overScene.Value.Tamrini = value; }
    public static bool TamrinZur_overScene { get => overScene.Value.TamrinZur; set => overScene.Value.TamrinZur = value; }

    protected override void OnStart()
    {
        // No mode of an earlier game lasts beyond the main page.
        overScene.Value = new OverScene();
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
