/*
 * Shows the duck with one sprite per pose and moves it by the time spent in that pose. ShowPose
 * swaps the sprite and restarts the clock when the pose changes. Advance, which the board calls
 * with the elapsed seconds, turns that clock into position, tilt and breathing.
 */
using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>The duck of the pin minigame. It walks to the door when its pose changes to Happy.</summary>
public sealed class EscapingDuckView : Element
{
    /// <summary>
    /// The walk ends at x = -335 + 699 = 364, in front of the door that the board draws at 368.
    /// </summary>
    private const float WalkStartX = -335, WalkDistance = 699, GroundY = -377, WalkSeconds = 1.35f, SpriteScale = 0.32f;

    private readonly bool isMotionReduced;
    /// <summary>
    /// ShowPose uses the pose's number as the index here, so the enum values must run from 0
    /// without gaps.
    /// </summary>
    private readonly Sprite[] poses = [.. Enum.GetValues<DuckPose>().Select(FindSprite)];
    private readonly Image image = Picture("Duck Picture", 0, 0, 110, 180, (Sprite?)null).WithPivot(0.5f, 1);
    private float secondsInPose;

    public EscapingDuckView(bool isMotionReduced) : base("Duck Actor")
    {
        this.isMotionReduced = isMotionReduced;
        Size = (0, 0);
        Add(image);
        ShowPose(DuckPose.Idle);
    }

    public DuckPose Pose { get; private set; }

    public void ShowPose(DuckPose pose)
    {
        // Showing the same pose again keeps the clock, so a repeated Happy does not restart the
        // walk.
        if (pose != Pose) secondsInPose = 0;
        Pose = pose;
        image.Sprite = poses[(int)pose];
        image.Size = image.Sprite.Size * SpriteScale;
        image.Position = new(pose == DuckPose.Worried ? -8 : 0, 0);
    }

    public void Advance(float seconds)
    {
        secondsInPose += seconds;
        var walkProgress = Pose == DuckPose.Happy ? MathF.Min(secondsInPose / (isMotionReduced ? 0.2f : WalkSeconds), 1) : 0;
        var swing = Pose == DuckPose.Happy && !isMotionReduced && secondsInPose < WalkSeconds ? MathF.Sin(18 * secondsInPose) : 0;
        // This depends on the order of the enum: only poses with a lower value than Happy breathe.
        var breath = Pose < DuckPose.Happy && !isMotionReduced ? MathF.Sin(2.5f * secondsInPose) : 0;
        Position = new(WalkStartX + WalkDistance * Easings.SmoothStartAndEnd(walkProgress), GroundY + 9 * MathF.Abs(swing));
        Rotation = 3 * swing;
        Scale = new(1, 1 + 0.008f * breath);
    }

    private static Sprite FindSprite(DuckPose pose) =>
        RescueUi.FindDuckSprite(pose) ?? throw new InvalidDataException($"Missing DuckStates sprite: Duck{pose}");
}
