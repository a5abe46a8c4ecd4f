using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>The garden and one button for the next level, in the place of the map of the lands, if the settings ask for it.</summary>
public sealed class StaticMapPlay : Element
{
    private static readonly SettingsFile<MapSwitcher> settingsFile = new("MapSwitcher");

    private readonly Button playButton = new("btn_next_level", Skin.MainButton)
    {
        Anchor = Anchor.Bottom, Offset = (0, -110), Size = (416, 142), Clicked = { PressPlay },
    };

    private StaticMapPlay() : base("StaticMapPlay")
    {
        Anchor = Anchor.Stretch;
        foreach (var picture in GardenLand.Current.LayerSprites) Add(new BackgroundImage(picture, picture));
        Add(new SideBorders());
        Add(playButton);
        Add(new VisibilityEvents { Opened = UpdateButtonText });
    }

    private static int NextLevel => Math.Min(Main_marhaleHA.LevelsWon + 1, LoadingManager.GetLastLevelNum());

    public static void Build(LevelSceneContext stage)
    {
        if (!settingsFile.Value.staticMap) return;
        stage.Manager.ReplaceMap(stage.Root.Add(new Canvas("Static Map", Layers.Default) { Active = false, Children = [new StaticMapPlay()] }));
    }

    private static void PressPlay() => LevelsMap.OpenLevelEntryMenu(NextLevel);

    private void UpdateButtonText() => playButton.Text = LevelsMap.IsNextLevelCup(NextLevel) ? $"جام {Player.CupStep}" : $"مرحله {NextLevel}";
}

public sealed record MapSwitcher
{
    public bool staticMap { get; init; }
}
