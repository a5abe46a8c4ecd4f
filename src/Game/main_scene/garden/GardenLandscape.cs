namespace Tarnvik.MainPage;

/// <summary>One of the eight landscapes that the garden of the main page can show. Each belongs to a chapter of the story.</summary>
/// <param name="SideSkyColor">The colour of the sky in the arches beside the garden, which are visible in a wide app window.</param>
/// <param name="CloudColor">The clouds are tinted with this colour. If it is transparent, there are no clouds.</param>
public sealed record GardenLandscape(int ChapterNumber, string SideSkyColor, string CloudColor = "#FFFFFF", bool HasBalloons = true, bool HasLanterns = true)
{
    /// <summary>The key under which the chapter number of the last shown landscape is stored.</summary>
    public const string LastSeenLandscapeKey = "garden_land";

    private const string NightCloudColor = "#8E7AD8", HiddenCloudColor = "#FFFFFF00";

    private static readonly GardenLandscape[] allLandscapes =
    [
        new(1, "#8FD0FF"),
        new(2, "#FFC890"),
        new(3, "#F0A8A0", HasBalloons: false, HasLanterns: false),
        new(4, "#9080E0", NightCloudColor),
        new(5, "#B8D8FF"),
        new(6, "#80DCF0"),
        new(7, "#C080F0", HiddenCloudColor, HasBalloons: false),
        new(8, "#7C70D8", NightCloudColor, HasLanterns: false),
    ];

    public static GardenLandscape Current => FromChapterNumber(World.Current.Storage.GetInt(LastSeenLandscapeKey));

    /// <summary>The three layers of the background image, from back to front. Each is on a sprite sheet of its own.</summary>
    public string[] LayerSpriteNames => [GetLayerSpriteName("sky"), GetLayerSpriteName("far"), GetLayerSpriteName("near")];

    public static GardenLandscape FromChapterNumber(int chapterNumber) => allLandscapes[Math.Clamp(chapterNumber, 1, allLandscapes.Length) - 1];

    private string GetLayerSpriteName(string layerName) => ChapterNumber == 1 ? $"main_{layerName}" : $"garden_{ChapterNumber}_{layerName}";
}
