/*
 * Builds the gift box as a small scene tree, sized and placed from the board's cells, and poses it
 * for one moment at a time. The constructor works out a resting point over the board and an entry
 * point to its left. The animation methods then set the pose from the progress that they are
 * given, so the caller decides their order and timing. Step has to run alongside them, because it
 * lets the recoil of a launch fade. Dispose removes the box together with the flights under the
 * same root.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Animates the gift box. Each parameter <c>t</c> is the progress of an animation, from 0 to 1.</summary>
public sealed class BrenmarGiftVisual : IDisposable
{
    public const string GiftSpriteSheetName = "gift";

    private const int Layer = Layers.InFrontOfPanels, SortingOrder = 150;

    /// <summary>Proportions of the open gift box, relative to its width.</summary>
    private const float LidRiseRatio = 0.46f, HeightRatioBelowCenter = 0.39f, HeightRatioAboveCenter = 0.82f;

    private readonly SceneObject root = new("Start gift presentation");
    /// <summary>
    /// Null when a single custom sprite replaces the container. The lid code then does nothing.
    /// </summary>
    private readonly SceneObject? lid;
    private readonly float cell, boosterSize;
    private readonly Vector2 entry;

    /// <summary>How strongly the box is pressed down because it has just thrown out a piece. Decreases from 1 to 0.</summary>
    private float recoil;

    public BrenmarGiftVisual(FieldBoard board, StartGiftSettings settings)
    {
        // The lower limit keeps the division by cell below finite.
        cell = MathF.Max(board.squareHeight, 0.1f);
        boosterSize = settings.boosterSizeInCells;
        var cellPositions = board.squaresArray.Where(static square => !square.IsNone()).Select(static square => square.Object.WorldPosition).ToArray();
        var (low, high) = (cellPositions.Aggregate(Vector2.Min), cellPositions.Aggregate(Vector2.Max));
        // The positions are cell centers, so one cell is added to their span: nine columns span 8
        // cells and count as 9.
        var cells = (high - low) / cell + Vector2.One;
        WidthInCells = MathF.Min(settings.containerWidthInCells, MathF.Min(cells.X * 0.7f, cells.Y * 0.75f));

        // These limits keep the bottom of the box and its raised lid within the rows. With nine
        // rows of height 1 from y = 0 and a width of 6.3, they are about 2.01 and 3.28, so the
        // preferred 3.04 is used.
        var (minY, maxY) = (low.Y - 0.45f * cell + HeightRatioBelowCenter * Width, high.Y + 0.45f * cell - HeightRatioAboveCenter * Width);
        var preferredY = float.Lerp(low.Y, high.Y, 0.38f);
        Center = new Vector2((low.X + high.X) / 2, preferredY < minY ? minY : MathF.Min(preferredY, maxY));

        // The box starts outside the visible area, even if the board is small or the app window is wide.
        var edge = MathF.Min(low.X - cell, Camera.Main?.VisibleWorldArea.Low.X ?? low.X);
        // Positions refer to the middle of the box, so a full width beyond the edge leaves half a
        // width to spare.
        entry = new Vector2(edge - Width, Center.Y - 0.4f * cell);

        // Actor's position is local to root, but Center and entry come from world positions. They
        // agree as long as root itself isn't moved, rotated or scaled.
        Actor = root.Add(new SceneObject("Gift container actor") { Position = entry });
        if (settings.useGiftContainer)
        {
            AddPart("Gift container base", "BrenmarStartGift/GiftContainer", Width, SortingOrder);
            lid = AddPart("Gift container lid", "gift_container_lid", Width, SortingOrder + 1);
        }
        else AddPart("Gift custom sprite", "BrenmarStartGift/GiftHat", cell * settings.giftSizeInCells, SortingOrder);

        if (settings is { enableGiftEffects: true, effectIntensity: > 0 }) Effects = CreateEffects(settings);
        // Root joins the scene last, so an exception while loading a part leaves no unfinished box
        // behind.
        World.Current.Scenes.Add(root);
    }

    public SceneObject Actor { get; }
    public BrenmarGiftEffects? Effects { get; }

    /// <summary>The position of the gift box while it is open.</summary>
    public Vector2 Center { get; }

    public float WidthInCells { get; }

    private float Width => WidthInCells * cell;

    public void Enter(float t)
    {
        // The curve starts at 0 and ends at 1, but passes 1 at about t = 0.54 and peaks near
        // 1.027. The box thus slides slightly past Center and comes back, which needs a Lerp that
        // doesn't clamp its amount.
        var left = t - 1;
        var swing = float.SinPi(t);
        var progress = 1 + 1.85f * left * left * left + 0.85f * left * left;
        SetPose(Vector2.Lerp(entry, Center, progress), -8 * swing, new(1 + 0.09f * swing, 1 - 0.05f * swing));
    }

    public void Opening(float t)
    {
        // The box is squashed during the first quarter, with its lowest point at t = 0.125, where
        // the height is 0.9. The lid starts to rise at 0.18, before the squash has ended.
        var squash = 0.1f * float.SinPi(Clamp01(4 * t));
        SetPose(Center, (1 - t) * 2 * float.SinPi(2 * t), new(1 + 0.4f * squash, 1 - squash));
        SetLid(Easings.SmoothStartAndEnd(Clamp01((t - 0.18f) / 0.82f)));
    }

    public void OpenBurst() => Effects?.Open(Center, WidthInCells);

    public void Idle(float seconds)
    {
        // Both sine waves are 0 at 0 seconds, so the bobbing continues from the end of Opening
        // without a jump. The lid keeps the tilt that SetLid gave it.
        SetPose(Center + new Vector2(0, MathF.Sin(5 * seconds) * cell * 0.025f), 0, new(1 + 0.045f * recoil, 1 - 0.06f * recoil));
        lid?.Position = new Vector2(0, Width * LidRiseRatio + MathF.Sin(4 * seconds) * cell * 0.04f);
    }

    public void Closing(float t)
    {
        var squash = 0.07f * float.SinPi(Clamp01((t - 0.72f) / 0.28f));
        SetPose(Center, 0, new(1 + squash, 1 - squash));
        SetLid(1 - Easings.SmoothStartAndEnd(t));
    }

    public void Exit(float t) => SetPose(Vector2.Lerp(Center, entry, t * t), -7 * t, new(1 - 0.1f * t));

    public BrenmarGiftFlight CreateFlight(ItemsTypes type, int color)
    {
        // The flight hangs below root, not Actor, so the swing and recoil of the box don't distort
        // it. The caller disposes it on landing.
        var flight = new BrenmarGiftFlight(root, type, color, cell * boosterSize, Layer, SortingOrder + 5);
        flight.SetPose(Center, 0, 0.8f);
        recoil = 1;
        Effects?.Launch(Center);
        return flight;
    }

    /// <summary>Moves a piece along a curve from the gift box to its cell. The curves alternate between left and right.</summary>
    public void Fly(BrenmarGiftFlight flight, Vector2 destination, float t, int index)
    {
        var side = index % 2 == 0 ? -1 : 1;
        var start = Center + new Vector2(0, 0.05f * cell);
        var position = TweenExtensions.GetBezierPoint(start, start + new Vector2(side * 1.05f, 2.1f) * cell, destination, Easings.SmoothStartAndEnd(t));
        // The scale grows from the 0.8 set in CreateFlight, reaches 1.17 at t = 0.5 and ends at 1.
        // The tilt is 0 at both ends, so the piece lands upright.
        flight.SetPose(position, side * 18 * float.SinPi(t), 0.8f + 0.2f * Clamp01(t / 0.13f) + 0.17f * float.SinPi(t));
        Effects?.Trail(position, index, t);
    }

    public void Land(Vector2 position) => Effects?.Land(position);

    public void Step(float seconds)
    {
        // A full recoil fades in a quarter of a second.
        recoil = MathF.Max(0, recoil - 4 * seconds);
        Effects?.Step(seconds);
    }

    public void Dispose()
    {
        root.Destroy();
        World.Current.Assets.UnloadSpriteSheets(GiftSpriteSheetName);
    }

    /// <summary>Returns null if the sparkles can't be created. The gift then works without them.</summary>
    private BrenmarGiftEffects? CreateEffects(StartGiftSettings settings)
    {
        BrenmarGiftEffects? effects = null;
        SafeCall.TryOrWarn("Gift FX disabled: ", () =>
        {
            // The variable is assigned after the constructor has succeeded, so it stays null if
            // that throws.
            effects = new BrenmarGiftEffects(root, cell, Layer, SortingOrder + 2, settings.maxEffectParticles, settings.effectIntensity);
            return true;
        });
        return effects;
    }

    private static float Clamp01(float value) => Math.Clamp(value, 0, 1);

    private void SetPose(Vector2 position, float degrees, Vector2 scale)
    {
        Actor.Position = position;
        Actor.Rotation = degrees;
        Actor.Scale = scale;
    }

    private void SetLid(float open)
    {
        // An open value of 1 raises the lid by 0.46 box widths and tilts it by -8 degrees; 0 puts
        // it back level on the box.
        lid?.Position = new Vector2(0, Width * LidRiseRatio * open);
        lid?.Rotation = -8 * float.SinPi(open / 2);
    }

    private SceneObject AddPart(string name, string spriteName, float width, int sortingOrder)
    {
        // Scaling by the sprite's own width makes base and lid equally wide, whatever the size of
        // their artwork.
        var sprite = World.Current.Assets.GetSprite(spriteName);
        return Actor.Add(new SceneObject(name)
        {
            Scale = new Vector2(width / sprite.WorldSize.X),
            Components = [new SpriteRenderer { Sprite = sprite, Layer = Layer, OrderInLayer = sortingOrder }],
        });
    }
}
