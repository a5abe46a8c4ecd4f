namespace Tarnvik.MainPage;

/// <summary>A place in the garden for something of its own shape.</summary>
public readonly record struct GardenPosition(Anchor Anchor, Point Offset)
{
    // Under the counters
    public static readonly GardenPosition Avatar = CreateFromTop(590, 133), Credit = CreateFromTop(118, 135), CupRank = CreateFromTop(346, 135), Strip = CreateFromTop(356, 212);

    // Round the start button, which moves with the garden's picture
    public static readonly GardenPosition StartButton = CreateInGarden(360, 712), Streak = CreateInGarden(232, 596), Chapter = CreateInGarden(360, 796);
    public static readonly GardenPosition LevelChest = CreateInGarden(176, 1012), StarChest = CreateInGarden(544, 1012), Path = CreateInGarden(360, 1040);

    private static GardenPosition CreateFromTop(float x, float y) => new(Anchor.Top, (x - 360, y));

    private static GardenPosition CreateInGarden(float x, float y) => new(Anchor.At(0.5f, y / 1280), (x - 360, 0));
}
