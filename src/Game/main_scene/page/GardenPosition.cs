namespace Tarnvik.MainPage;

/// <summary>A position in the garden of the main page, for elements such as the start button.</summary>
public readonly record struct GardenPosition(Anchor Anchor, Point Offset)
{
    // Below the counters for hearts, gems and coins
    public static readonly GardenPosition Avatar = CreateFromTop(590, 133), Credit = CreateFromTop(118, 135), CupRank = CreateFromTop(346, 135),
        Strip = CreateFromTop(356, 212);

    // Around the start button. These positions move with the background image, which is scaled to the height of the app window.
    public static readonly GardenPosition StartButton = CreateInGarden(360, 712), Streak = CreateInGarden(232, 596), Chapter = CreateInGarden(360, 796);
    public static readonly GardenPosition LevelChest = CreateInGarden(176, 1012), StarChest = CreateInGarden(544, 1012), Path = CreateInGarden(360, 1040);

    private static GardenPosition CreateFromTop(float x, float y) => new(Anchor.Top, (x - 360, y));

    private static GardenPosition CreateInGarden(float x, float y) => new(Anchor.At(0.5f, y / 1280), (x - 360, 0));
}
