namespace Tarnvik.MainPage;

/// <summary>Begins the main page with its one refresh, and carries the mode of a game from one scene to the next.</summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private readonly record struct OverScene(bool Marhaleii, bool Online, bool Tamrini, bool TamrinZur);

    private static readonly WorldLocal<OverScene> overScene = new();

    /// <summary>Levels, as against a match with somebody and the two kinds of practice.</summary>
    public static bool HalateMarhaleii_overScene
    {
        get => overScene.Value.Marhaleii;
        set => overScene.Value = overScene.Value with { Marhaleii = value };
    }

    public static bool HalateOnline_overScene
    {
        get => overScene.Value.Online;
        set => overScene.Value = overScene.Value with { Online = value };
    }

    public static bool Tamrini_overScene
    {
        get => overScene.Value.Tamrini;
        set => overScene.Value = overScene.Value with { Tamrini = value };
    }

    public static bool TamrinZur_overScene
    {
        get => overScene.Value.TamrinZur;
        set => overScene.Value = overScene.Value with { TamrinZur = value };
    }

    protected override void OnStart()
    {
        // No mode of an earlier game lasts beyond the main page.
        overScene.Value = new OverScene();
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
