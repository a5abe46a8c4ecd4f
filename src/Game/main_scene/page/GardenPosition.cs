namespace Tarnvik.MainPage;

/// <summary>A position in the garden of the main page, for elements such as the start button.</summary>
public readonly record struct GardenPosition(Anchor Anchor, Point Offset)
{
    // Below the counters for hearts, gems and coins
    public static readonly GardenPosition Avatar = CreateFixedToTopEdge(590, 133), Credit = CreateFixedToTopEdge(118, 135),
        CupRank = CreateFixedToTopEdge(346, 135), Strip = CreateFixedToTopEdge(356, 212);

    // The positions of elements around the start button. They move with the background image, which is scaled to the height of the app window.
    public static readonly GardenPosition StartButton = CreateFixedToBackground(360, 712), Streak = CreateFixedToBackground(232, 596),
        Chapter = CreateFixedToBackground(360, 796);
    public static readonly GardenPosition LevelChest = CreateFixedToBackground(176, 1012), StarChest = CreateFixedToBackground(544, 1012),
        Path = CreateFixedToBackground(360, 1040);

    private static GardenPosition CreateFixedToTopEdge(float x, float y) => new(Anchor.Top, (x - 360, y));

    private static GardenPosition CreateFixedToBackground(float x, float y) => new(Anchor.At(0.5f, y / 1280), (x - 360, 0));
}
