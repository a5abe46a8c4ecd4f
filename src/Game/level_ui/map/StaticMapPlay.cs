/*
 * Build reads the setting and, if it is on, hands the manager a canvas to use in place of the map.
 * Opening the element refreshes the button's text, and a press opens the start menu. Both compute
 * NextLevelNumber anew, so they follow the player's progress.
 */
using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>A simple replacement for the level map, with one button for the next level. Only used if the settings enable it.</summary>
public sealed class StaticMapPlay : Element
{
    private static readonly SettingsFile<MapSwitcher> settingsFile = new("MapSwitcher");

    private readonly Button playButton = new("btn_next_level", Skin.MainButton)
    {
        Anchor = Anchor.Bottom, Offset = (0, -110), Size = (416, 142), OnClicked = { PressPlay },
    };

    private StaticMapPlay() : base("StaticMapPlay")
    {
        Anchor = Anchor.Stretch;
        foreach (var picture in GardenLandscape.Current.LayerSpriteNames) Add(new BackgroundImage(picture, picture));
        Add(new SideDecorations());
        Add(playButton);
        Add(new VisibilityEvents { Opened = UpdateButtonText });
    }

    /// <summary>
    /// Capped at the last level: with 40 levels, 39 wins give 40, and 40 wins still give 40.
    /// </summary>
    private static int NextLevelNumber => Math.Min(Main_marhaleHA.WonLevelCount + 1, LoadingManager.GetLastLevelNum());

    public static void Build(LevelMapUi levelMapUi)
    {
        if (!settingsFile.Value.staticMap) return;
        // Added inactive, so building the canvas doesn't show it yet.
        levelMapUi.Manager.ReplaceLevelsMap(levelMapUi.Root.Add(new Canvas("Static Map", Layers.Default) { Active = false, Children = [new StaticMapPlay()] }));
    }

    /// <summary>
    /// Static because the field initializer of playButton can't refer to instance members.
    /// </summary>
    private static void PressPlay() => LevelsMap.OpenLevelStartMenu(NextLevelNumber);

    private void UpdateButtonText() => playButton.Text = LevelsMap.IsNextLevelCup(NextLevelNumber) ? $"جام {Player.CupRound}" : $"مرحله {NextLevelNumber}";
}

public sealed record MapSwitcher
{
    /// <summary>
    /// False by default, which keeps the normal map.
    /// </summary>
    public bool staticMap { get; init; }
}
