/*
 * Combines the liquid, the lift and the duck in one tree of elements, which the constructor builds
 * and Root exposes. Show computes sizes, positions and the pose afresh from its arguments and
 * keeps no progress between calls, so the caller supplies the running time and the age of the win.
 * It must run once before the duck can be seen, because the duck's image gets its sprite and size
 * only in ShowDuck.
 */
namespace Tarnvik.Minigames;

/// <summary>The picture above the board: the syrup rises with the time, the lift and its duck with the energy.</summary>
internal sealed class RescueWorkshopScene
{
    public const string BackgroundSpriteName = "BrenmarRescue/Workshop";

    private const float WorriedTimeShare = 0.6f, LiftStartY = -196, LiftTravelDistance = 238, CableTopY = 140;

    private readonly bool isMotionReduced;
    private readonly Sprite[] poses = [.. Enum.GetValues<DuckPose>().Select(static pose => RequireSprite(RescueUi.DuckSprite(pose)))];
    /// <summary>
    /// The pivot is at the bottom edge, so a greater height in Show lifts the surface while the
    /// bottom stays at -235.
    /// </summary>
    private readonly Element liquid = UiKit.Rect("Rising Cindral", 0, -235, 616, 24).WithPivot(0.5f, 1);
    private readonly Image waves = new("Cindral Surface", "lift_flood") { Size = (770, 240), Anchor = Anchor.Top, Pivot = (0.5f, 0) };
    private readonly Image cable = UiKit.Panel("Lift Cable", 0, CableTopY, 8, 325, new Color(0.91f, 0.63f, 0.22f)).WithPivot(0.5f, 0);
    private readonly Element lift = UiKit.Rect("Rescue Lift", 0, LiftStartY, 230, 250);
    private readonly Image duckImage = new Image("Duck Picture").WithPivot(0.5f, 1);

    public RescueWorkshopScene(bool calm)
    {
        this.isMotionReduced = calm;
        liquid.Clips = true;
        var stage = UiKit.Rect("Workshop Stage", 0, 0, 900, 600).With(
            new RoundedImage("Workshop", World.Current.Assets.Sprite(BackgroundSpriteName)) { Size = (900, 600) },
            liquid.With(waves),
            UiKit.Picture("Lift Rail L", -104, -30, 24, 430, PartSprite("LiftRail")),
            UiKit.Picture("Lift Rail R", 104, -30, 24, 430, PartSprite("LiftRail")),
            cable,
            UiKit.Picture("Lift Motor", 0, 150, 88, 74, PartSprite("LiftMotor")),
            lift.With(UiKit.Picture("Lift Deck", 0, -3, 250, 55, PartSprite("LiftDeck")), duckImage));
        stage.Clips = true;
        // The frame is a sibling of the stage and not its child, because the stage clips at 900 by
        // 600 and would cut off a frame of 926 by 630.
        Root = UiKit.Rect("Workshop Frame", 0, 467, 900, 600).With(stage, UiKit.Panel("Frame", 0, -2, 926, 630, Skin.Frame));
    }

    public Element Root { get; }

    /// <param name="energy">The share of the goal that is shown.</param>
    /// <param name="time">For what never rests.</param>
    /// <param name="sinceWin">Null unless the win is being shown.</param>
    public void Show(RescueModel model, float energy, float time, float? sinceWin)
    {
        // The share of the time used. With 15 of 60 seconds left it is 0.75, which makes the
        // liquid 171 high and the duck worried.
        var spent = (float)(1 - model.Remaining / model.Mission.seconds);
        liquid.Size = (616, 36 + 180 * spent);
        lift.Position = new(0, LiftStartY + LiftTravelDistance * (sinceWin == null ? energy : 1));
        // The cable spans from its fixed top to the lift: 336 at no energy, 98 at full energy. The
        // minimum of 20 would apply only if the lift rose above 120.
        cable.Size = (8, MathF.Max(20, CableTopY - lift.Position.Y));

        // During the first 0.25 s the share is clamped to 0, so the duck already looks happy but
        // stands still.
        if (sinceWin is { } age) ShowVictoryHop(Math.Clamp((age - 0.25f) / 0.7f, 0, 1));
        else if (model.State == RescueState.Lost) ShowDuck(DuckPose.Sad, 0, 20);
        else if (spent > WorriedTimeShare) ShowDuck(DuckPose.Worried, 36, 20);
        else ShowDuck(DuckPose.Idle, 0, 20);

        // Reduced motion leaves out only the endless swaying and the waves. The liquid, the lift
        // and the pose above still follow the game.
        if (isMotionReduced) return;
        duckImage.Rotation = MathF.Sin(2.8f * time) * (spent > WorriedTimeShare ? 2.5f : 1.2f);
        waves.Offset = (60 * MathF.Sin(0.9f * time), 2 + 2 * MathF.Sin(3 * time));
    }

    private void ShowVictoryHop(float share) =>
        ShowDuck(DuckPose.Happy, 26 + 260 * share, 20 - 22 * share + (isMotionReduced ? 0 : 48 * MathF.Sin(MathF.PI * share)));

    private void ShowDuck(DuckPose pose, float x, float y)
    {
        duckImage.Sprite = poses[(int)pose];
        // Taken from the sprite of each pose, so its proportions are kept. The pivot at the bottom
        // edge keeps the duck's feet at the given point.
        duckImage.Size = duckImage.Sprite.Size * 0.405f;
        duckImage.Position = new(x, y);
    }

    private static Sprite PartSprite(string name) => RequireSprite(RescueUi.Part(name, "LiftParts"));

    private static Sprite RequireSprite(Sprite? part) =>
        part ?? throw new InvalidOperationException("Rescue illustration sprites are missing.");
}
