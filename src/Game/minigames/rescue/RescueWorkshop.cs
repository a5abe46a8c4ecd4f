/*
 * Builds the picture once and then adjusts it from the values passed to Show. The constructor
 * nests the waves in the liquid and the duck in the lift, so that each moves with its parent. Show
 * sets the liquid's height from the time used, the lift and its cable from the energy, and the
 * duck from the model's state or the age of the win. Hop and Pose place the duck relative to the
 * lift.
 */
namespace Tarnvik.Minigames;

/// <summary>The picture above the board: the syrup rises with the time, the lift and its duck with the energy.</summary>
internal sealed class RescueWorkshop
{
    public const string Picture = "BrenmarRescue/Workshop";

    private const float Worry = 0.6f, LiftFoot = -196, LiftWay = 238, CableTop = 140;

    private readonly bool calm;
    /// <summary>
    /// Pose uses the enum value as an index, so the DuckPose values must run from 0 without gaps. A
    /// missing sprite throws here, during construction.
    /// </summary>
    private readonly Sprite[] poses = [.. Enum.GetValues<DuckPose>().Select(static pose => Drawn(RescueUi.Duck(pose)))];
    private readonly Element liquid = UiKit.Rect("Rising Cindral", 0, -235, 616, 24).HeldAt(0.5f, 1);
    /// <summary>
    /// At 770 wide in a liquid of 616, the picture has 77 to spare on each side, which covers the
    /// swing of 60 in Show.
    /// </summary>
    private readonly Image waves = new("Cindral Surface", "lift_flood") { Size = (770, 240), Anchor = Anchor.Top, Pivot = (0.5f, 0) };
    private readonly Image cable = UiKit.Panel("Lift Cable", 0, CableTop, 8, 325, new Color(0.91f, 0.63f, 0.22f)).HeldAt(0.5f, 0);
    private readonly Element lift = UiKit.Rect("Rescue Lift", 0, LiftFoot, 230, 250);
    private readonly Image duck = new Image("Duck Picture").HeldAt(0.5f, 1);

    public RescueWorkshop(bool calm)
    {
        this.calm = calm;
        liquid.Clips = true;
        var stage = UiKit.Rect("Workshop Stage", 0, 0, 900, 600).With(
            new Wall("Workshop", World.Current.Assets.Sprite(Picture)) { Size = (900, 600) },
            liquid.With(waves),
            UiKit.Picture("Lift Rail L", -104, -30, 24, 430, Part("LiftRail")),
            UiKit.Picture("Lift Rail R", 104, -30, 24, 430, Part("LiftRail")),
            cable,
            UiKit.Picture("Lift Motor", 0, 150, 88, 74, Part("LiftMotor")),
            lift.With(UiKit.Picture("Lift Deck", 0, -3, 250, 55, Part("LiftDeck")), duck));
        stage.Clips = true;
        Root = UiKit.Rect("Workshop Frame", 0, 467, 900, 600).With(stage, UiKit.Panel("Frame", 0, -2, 926, 630, Skin.Frame));
    }

    public Element Root { get; }

    /// <param name="energy">The share of the goal that is shown.</param>
    /// <param name="time">For what never rests.</param>
    /// <param name="sinceWin">Null unless the win is being shown.</param>
    public void Show(RescueModel model, float energy, float time, float? sinceWin)
    {
        var spent = (float)(1 - model.Remaining / model.Mission.seconds);
        liquid.Size = (616, 36 + 180 * spent);
        // Half the energy puts the lift at -196 + 119 = -77, with a cable 217 long. A win uses the
        // full way, whatever energy is shown.
        lift.Position = new(0, LiftFoot + LiftWay * (sinceWin == null ? energy : 1));
        cable.Size = (8, MathF.Max(20, CableTop - lift.Position.Y));

        // The hop starts 0.25 s into the win and takes 0.7 s, so the duck lands at 0.95 s.
        if (sinceWin is { } age) Hop(Math.Clamp((age - 0.25f) / 0.7f, 0, 1));
        else if (model.State == RescueState.Lost) Pose(DuckPose.Sad, 0, 20);
        else if (spent > Worry) Pose(DuckPose.Worried, 36, 20);
        else Pose(DuckPose.Idle, 0, 20);

        if (calm) return;
        duck.Rotation = MathF.Sin(2.8f * time) * (spent > Worry ? 2.5f : 1.2f);
        waves.Offset = (60 * MathF.Sin(0.9f * time), 2 + 2 * MathF.Sin(3 * time));
    }

    /// <summary>
    /// The duck goes from (26, 20) through (156, 57) at half way to (286, -2), beyond the edge of
    /// the deck. When calm, it slides there without the arc.
    /// </summary>
    private void Hop(float share) =>
        Pose(DuckPose.Happy, 26 + 260 * share, 20 - 22 * share + (calm ? 0 : 48 * MathF.Sin(MathF.PI * share)));

    private void Pose(DuckPose pose, float x, float y)
    {
        duck.Sprite = poses[(int)pose];
        duck.Size = duck.Sprite.Size * 0.405f;
        duck.Position = new(x, y);
    }

    private static Sprite Part(string name) => Drawn(RescueUi.Part(name, "LiftParts"));

    private static Sprite Drawn(Sprite? part) =>
        part ?? throw new InvalidOperationException("Rescue illustration sprites are missing.");
}
