namespace Tarnvik.Progression;

/// <summary>Leads from the main page into the levels, and shows what a won one has brought.</summary>
public sealed partial class Main_marhaleHA : Component
{
    /// <summary>Levels won from which on the cup is played.</summary>
    public const int number_start_marhaleCup = 760;

    /// <summary>Asks for a heart before a level.</summary>
    public SceneObject? kambudJoonStartBtn;

    /// <summary>Lies over the page while the next scene is loaded.</summary>
    public SceneObject? Panel_relodScene;

    /// <summary>A heart has come: begins what waited for it.</summary>
    public void rafe_Kambudjoon_btnStart()
    {
        if (kambudJoonStartBtn != null) kambudJoonStartBtn.Active = false;
        startGame();
    }

    public void startGame() => LoadScene_game();

    public void LoadScene_game() => Load(LevelScene.Index);

    public void Reload_scene() => Load(MainScene.Index);

    private void Load(int scene)
    {
        if (Panel_relodScene != null) Panel_relodScene.Active = true;
        Later(0.2f, () => World.Current.Scenes.Load(scene));
    }
}
