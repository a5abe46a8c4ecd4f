namespace Tarnvik.MainPage;

/// <summary>One of the eight lands of the story, as the garden of the main page shows it.</summary>
/// <param name="Number">That of its chapter.</param>
/// <param name="Air">What is seen through the arches at the sides of a wide window.</param>
/// <param name="Clouds">Their tint.</param>
public sealed record Land(int Number, string Air, string Clouds = "#FFFFFF", bool HasBalloons = true, bool HasLanterns = true)
{
    /// <summary>The number of the land in which the garden was last seen.</summary>
    public const string Key = "garden_land";

    private const string NightCloud = "#8E7AD8", NoCloud = "#FFFFFF00";

    private static readonly Land[] all =
    [
        new(1, "#8FD0FF"),
        new(2, "#FFC890"),
        new(3, "#F0A8A0", HasBalloons: false, HasLanterns: false),
        new(4, "#9080E0", NightCloud),
        new(5, "#B8D8FF"),
        new(6, "#80DCF0"),
        new(7, "#C080F0", NoCloud, HasBalloons: false),
        new(8, "#7C70D8", NightCloud, HasLanterns: false),
    ];

    public static Land Worn => Of(World.Current.Store.Int(Key));

    /// <summary>The layers of its picture, from the back, each a sheet of its own.</summary>
    public string[] Pictures => [Picture("sky"), Picture("far"), Picture("near")];

    public static Land Of(int number) => all[Math.Clamp(number, 1, all.Length) - 1];

    private string Picture(string layer) => Number == 1 ? $"main_{layer}" : $"garden_{Number}_{layer}";
}
