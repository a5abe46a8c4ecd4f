namespace Tarnvik.MainPage;

/// <summary>A place in the garden for something of its own shape.</summary>
public readonly record struct GardenPosition(Anchor Anchor, Point Offset)
{
    // Under the counters
    public static readonly GardenPosition Avatar = FromTop(590, 133), Credit = FromTop(118, 135), CupRank = FromTop(346, 135), Strip = FromTop(356, 212);

    // Round the start button, which moves with the garden's picture
    public static readonly GardenPosition StartButton = InGarden(360, 712), Streak = InGarden(232, 596), Chapter = InGarden(360, 796);
    public static readonly GardenPosition LevelChest = InGarden(176, 1012), StarChest = InGarden(544, 1012), Path = InGarden(360, 1040);

    private static GardenPosition FromTop(float x, float y) => new(Anchor.Top, (x - 360, y));

    private static GardenPosition InGarden(float x, float y) => new(Anchor.At(0.5f, y / 1280), (x - 360, 0));
}
