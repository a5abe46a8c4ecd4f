/*
 * Draws the rescue scene from the state it is handed and keeps no progress of its own. The
 * constructor builds the element tree once; Show then recomputes sizes, positions and the duck's
 * pose from the model and the given times. Elapsed time drives the liquid and the worried pose,
 * while energy drives the lift and its cable. The duck is a child of the lift, so it rides along
 * and its positions are relative to the lift.
 */
namespace Tarnvik.Minigames;

/// <summary>
/// The animated image above the duck rescue's board. The syrup rises as time passes, and the duck's lift rises as the player collects energy.
/// </summary>
internal sealed class DuckOnLiftView
{
    public const string BackgroundSpriteName = "BrenmarRescue/Workshop";

    private const float WorriedPoseStartTimeFraction = 0.6f, LiftStartY = -196, LiftTravelDistance = 238, CableTopY = 140;

    private readonly bool isMotionReduced;
    /// <summary>
    /// ShowDuck casts the pose to an index, so the values of DuckPose must run from 0 without gaps.
    /// A missing sprite throws here, while the view is being constructed.
    /// </summary>
    private readonly Sprite[] poses = [.. Enum.GetValues<DuckPose>().Select(static pose => RequireSprite(RescueUi.FindDuckSprite(pose)))];
    private readonly Element liquid = MinigameUi.Rect("Rising Cindral", 0, -235, 616, 24).WithPivot(0.5f, 1);
    /// <summary>
    /// The waves are 770 wide in a liquid 616 wide, which leaves 77 clipped on either side. Show
    /// shifts them sideways by at most 60, so their ends stay hidden.
    /// </summary>
    private readonly Image waves = new("Cindral Surface", "lift_flood") { Size = (770, 240), Anchor = Anchor.Top, Pivot = (0.5f, 0) };
    private readonly Image liftCable = MinigameUi.Panel("Lift Cable", 0, CableTopY, 8, 325, new Color(0.91f, 0.63f, 0.22f)).WithPivot(0.5f, 0);
    private readonly Element lift = MinigameUi.Rect("Rescue Lift", 0, LiftStartY, 230, 250);
    private readonly Image duckImage = new Image("Duck Picture").WithPivot(0.5f, 1);

    public DuckOnLiftView(bool isMotionReduced)
    {
        this.isMotionReduced = isMotionReduced;
        liquid.ClipsContent = true;
        var workshopElement = MinigameUi.Rect("Workshop Stage", 0, 0, 900, 600).WithChildren(
            new RoundedImage("Workshop", World.Current.Assets.GetSprite(BackgroundSpriteName)) { Size = (900, 600) },
            liquid.WithChildren(waves),
            MinigameUi.Picture("Lift Rail L", -104, -30, 24, 430, GetLiftPartSprite("LiftRail")),
            MinigameUi.Picture("Lift Rail R", 104, -30, 24, 430, GetLiftPartSprite("LiftRail")),
            liftCable,
            MinigameUi.Picture("Lift Motor", 0, 150, 88, 74, GetLiftPartSprite("LiftMotor")),
            lift.WithChildren(MinigameUi.Picture("Lift Deck", 0, -3, 250, 55, GetLiftPartSprite("LiftDeck")), duckImage));
        workshopElement.ClipsContent = true;
        Root = MinigameUi.Rect("Workshop Frame", 0, 467, 900, 600).WithChildren(workshopElement, MinigameUi.Panel("Frame", 0, -2, 926, 630, Skin.Frame));
    }

    public Element Root { get; }

    /// <param name="energyFraction">The displayed energy as a fraction of the goal.</param>
    /// <param name="animationSeconds">A running clock for continuous animations, such as the waves.</param>
    /// <param name="secondsSinceWin">Null if the player hasn't won.</param>
    public void Show(RescueModel model, float energyFraction, float animationSeconds, float? secondsSinceWin)
    {
        // The model rejects missions shorter than 5 seconds, so this can't divide by zero. With 20
        // of 50 seconds left the result is 0.6, and the liquid is 36 + 108 = 144 high.
        var elapsedFraction = (float)(1 - model.Remaining / model.Mission.seconds);
        liquid.Size = (616, 36 + 180 * elapsedFraction);
        // A win puts the lift at the top, -196 + 238 = 42, even if the displayed energy is below
        // the goal. At half the energy it is at -77, with 140 + 77 = 217 of cable.
        lift.Position = new(0, LiftStartY + LiftTravelDistance * (secondsSinceWin == null ? energyFraction : 1));
        liftCable.Size = (8, MathF.Max(20, CableTopY - lift.Position.Y));

        // The hop starts 0.25 seconds after the win and takes 0.7 seconds. Clamping keeps the duck
        // on the lift before that and at its landing place afterwards.
        if (secondsSinceWin is { } winAgeSeconds) ShowDuckVictoryHop(Math.Clamp((winAgeSeconds - 0.25f) / 0.7f, 0, 1));
        else if (model.State == RescueState.Lost) ShowDuck(DuckPose.Sad, 0, 20);
        else if (elapsedFraction > WorriedPoseStartTimeFraction) ShowDuck(DuckPose.Worried, 36, 20);
        else ShowDuck(DuckPose.Idle, 0, 20);

        if (isMotionReduced) return;
        duckImage.Rotation = MathF.Sin(2.8f * animationSeconds) * (elapsedFraction > WorriedPoseStartTimeFraction ? 2.5f : 1.2f);
        waves.Offset = (60 * MathF.Sin(0.9f * animationSeconds), 2 + 2 * MathF.Sin(3 * animationSeconds));
    }

    /// <summary>
    /// The sine is 0 at both ends, so the arc doesn't affect the start or the landing. Halfway, the
    /// duck is at x = 156 and y = 9 + 48 = 57.
    /// </summary>
    private void ShowDuckVictoryHop(float progress) =>
        ShowDuck(DuckPose.Happy, 26 + 260 * progress, 20 - 22 * progress + (isMotionReduced ? 0 : 48 * MathF.Sin(MathF.PI * progress)));

    private void ShowDuck(DuckPose pose, float x, float y)
    {
        duckImage.Sprite = poses[(int)pose];
        duckImage.Size = duckImage.Sprite.Size * 0.405f;
        duckImage.Position = new(x, y);
    }

    private static Sprite GetLiftPartSprite(string name) => RequireSprite(RescueUi.Part(name, "LiftParts"));

    private static Sprite RequireSprite(Sprite? sprite) =>
        sprite ?? throw new InvalidOperationException("Rescue illustration sprites are missing.");
}
