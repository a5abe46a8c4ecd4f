/*
 * Shows the duck as one picture and moves it by the age of its pose. Show picks the sprite and
 * restarts the age when the pose changes. Advance adds the elapsed seconds and works out position,
 * tilt and breathing from the age alone, so it must be called regularly for the duck to move.
 */
using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>Waits on the left ledge, and walks to the door once it is happy.</summary>
public sealed class PinDuck : Element
{
    private const float Start = -335, Way = 699, Ground = -377, WalkSeconds = 1.35f, Shrunk = 0.32f;

    private readonly bool calm;
    /// <summary>
    /// Show uses the pose's number as the index, so the values of DuckPose must run from 0 without
    /// gaps.
    /// </summary>
    private readonly Sprite[] poses = [.. Enum.GetValues<DuckPose>().Select(Find)];
    private readonly Image picture = Picture("Duck Picture", 0, 0, 110, 180, (Sprite?)null).HeldAt(0.5f, 1);
    private float age;

    public PinDuck(bool calm) : base("Duck Actor")
    {
        this.calm = calm;
        Size = (0, 0);
        Add(picture);
        Show(DuckPose.Idle);
    }

    public DuckPose Pose { get; private set; }

    public void Show(DuckPose pose)
    {
        // Showing the current pose again keeps its age, so a repeated call with Happy doesn't
        // restart the walk.
        if (pose != Pose) age = 0;
        Pose = pose;
        picture.Sprite = poses[(int)pose];
        picture.Size = picture.Sprite.Size * Shrunk;
        picture.Position = new(pose == DuckPose.Worried ? -8 : 0, 0);
    }

    public void Advance(float seconds)
    {
        age += seconds;
        var walked = Pose == DuckPose.Happy ? MathF.Min(age / (calm ? 0.2f : WalkSeconds), 1) : 0;
        // One sine wave gives both movements: its sign tilts the duck left and right by up to 3,
        // and its absolute value lifts the duck by up to 9 on each step.
        var swing = Pose == DuckPose.Happy && !calm && age < WalkSeconds ? MathF.Sin(18 * age) : 0;
        var breath = Pose < DuckPose.Happy && !calm ? MathF.Sin(2.5f * age) : 0;
        Position = new(Start + Way * Eases.Smooth(walked), Ground + 9 * MathF.Abs(swing));
        Rotation = 3 * swing;
        Scale = new(1, 1 + 0.008f * breath);
    }

    private static Sprite Find(DuckPose pose) =>
        RescueUi.Duck(pose) ?? throw new InvalidDataException($"Missing DuckStates sprite: Duck{pose}");
}
