namespace Tarnvik.MainPage;

/// <summary>One of the eight lands of the story, as the garden of the main page shows it.</summary>
/// <param name="ChapterNumber">That of its chapter.</param>
/// <param name="SideSkyColor">What is seen through the arches at the sides of a wide window.</param>
/// <param name="CloudColor">Their tint.</param>
public sealed record GardenLand(int ChapterNumber, string SideSkyColor, string CloudColor = "#FFFFFF", bool HasBalloons = true, bool HasLanterns = true)
{
    /// <summary>The number of the land in which the garden was last seen.</summary>
    public const string LastSeenLandKey = "garden_land";

    private const string NightCloudColor = "#8E7AD8", HiddenCloudColor = "#FFFFFF00";

    private static readonly GardenLand[] allLands =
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

    public static GardenLand Current => FromChapterNumber(World.Current.Store.GetInt(LastSeenLandKey));

    /// <summary>The layers of its picture, from the back, each a sheet of its own.</summary>
    public string[] LayerSpriteNames => [GetLayerSpriteName("sky"), GetLayerSpriteName("far"), GetLayerSpriteName("near")];

    public static GardenLand FromChapterNumber(int chapterNumber) => allLands[Math.Clamp(chapterNumber, 1, allLands.Length) - 1];

    private string GetLayerSpriteName(string layerName) => ChapterNumber == 1 ? $"main_{layerName}" : $"garden_{ChapterNumber}_{layerName}";
}
