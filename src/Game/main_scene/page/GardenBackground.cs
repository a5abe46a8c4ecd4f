namespace Tarnvik.MainPage;

/// <summary>The garden in the background of the main page, with moving clouds and butterflies. Its landscape changes with the chapters of the story.</summary>
public sealed class GardenBackground : Element
{
    private readonly BackgroundImage skyLayer, farLayer, nearLayer;
    private readonly Image[] clouds =
        [CreateCloud("cloud_1", 120, 250, 0.95f, 5), CreateCloud("cloud_2", 590, 200, 0.8f, 8), CreateCloud("cloud_3", 430, 380, 0.7f, 3)];

    private readonly SideDecorations sideDecorations = new();

    public GardenBackground() : base("Garden")
    {
        Anchor = Anchor.StretchToAppWindow;
        IsTouchable = false;
        Landscape = GardenLandscape.Current;
        var layerSpriteNames = Landscape.LayerSpriteNames;
        (skyLayer, farLayer, nearLayer) = (new BackgroundImage("sky", layerSpriteNames[0]), new BackgroundImage("far", layerSpriteNames[1]),
            new BackgroundImage("near", layerSpriteNames[2]));
        LayerShiftAnimation = Add(new motion_navarPaiin(farLayer, nearLayer));
        this.WithChildren(skyLayer).WithChildren(clouds).WithChildren(
            farLayer, nearLayer,
            new Image("butterfly_1", "butterfly_1") { Anchor = Anchor.Top, Components = [new ButterflyFlight((-190, 800), 1)] },
            new Image("butterfly_2", "butterfly_2")
            {
                Anchor = Anchor.Top, Scale = new Vector2(0.8f), Components = [new ButterflyFlight((210, 620), 2.4f)],
            },
            sideDecorations);
        TintCloudsAndSky(Landscape, Landscape, 1);
    }

    public static string[] RequiredSpriteSheets => [.. GardenLandscape.Current.LayerSpriteNames, "air"];

    public motion_navarPaiin LayerShiftAnimation { get; }

    public GardenLandscape Landscape { get; private set; }

    /// <summary>True while the garden changes to another landscape. Queued windows wait during this time, because they would hide the animation.</summary>
    public bool IsChangingLandscape { get; private set; }

    /// <summary>Changes to another landscape: the old one sinks out of view, the sky changes its colour, and the new one rises.</summary>
    /// <param name="onLandscapeShown">Called when the new landscape is in place. After that, the coroutine waits a moment, so that the player can look at the
    /// landscape.</param>
    public IEnumerator ChangeLandscape(GardenLandscape landscape, Action onLandscapeShown)
    {
        const float DelaySeconds = 0.7f, SinkingSeconds = 0.6f, SkyChangeSeconds = 0.45f, RisingSeconds = 1.1f, PauseSeconds = 1.2f;
        IsChangingLandscape = true;
        var (oldLandscape, layerSpriteNames) = (Landscape, landscape.LayerSpriteNames);
        World.Current.Assets.PreloadSpriteSheets(layerSpriteNames);
        World.Current.Storage.Set(GardenLandscape.LastSeenLandscapeKey, landscape.ChapterNumber);
        World.Current.Storage.TrySave();
        yield return Wait.Seconds(DelaySeconds);
        Audio.Play("star_whoosh");
        yield return this.Animate(SinkingSeconds, progress => LowerLandscapeLayers(Easings.InCubic(progress), Easings.InQuad(progress)));
        var newSky = new BackgroundImage("dawn", layerSpriteNames[0]) { Alpha = 0 };
        Add(newSky).SiblingIndex = skyLayer.SiblingIndex + 1;
        farLayer.SpriteName = layerSpriteNames[1];
        nearLayer.SpriteName = layerSpriteNames[2];
        yield return this.Animate(SkyChangeSeconds, progress =>
        {
            newSky.Alpha = progress;
            TintCloudsAndSky(oldLandscape, landscape, progress);
        });
        skyLayer.SpriteName = layerSpriteNames[0];
        newSky.Destroy();
        World.Current.Assets.UnloadSpriteSheets(oldLandscape.LayerSpriteNames);
        Landscape = landscape;
        Audio.Play("reward");
        yield return this.Animate(RisingSeconds, progress => LowerLandscapeLayers(1 - Easings.OutCubic(progress), 1 - Easings.OutBack(progress)));
        onLandscapeShown();
        yield return Wait.Seconds(PauseSeconds);
        IsChangingLandscape = false;
    }

    /// <summary>Lowers the two front layers by fractions of the garden's height. 0 is the normal position, and 1 is just out of view.</summary>
    private void LowerLandscapeLayers(float farFraction, float nearFraction)
    {
        farLayer.Position = new Vector2(0, MathF.Round(-farFraction * Height));
        nearLayer.Position = new Vector2(0, MathF.Round(-nearFraction * Height));
    }

    private void TintCloudsAndSky(GardenLandscape from, GardenLandscape to, float progress)
    {
        var tint = Color.Lerp(Color.FromHex(from.CloudColor), Color.FromHex(to.CloudColor), progress);
        foreach (var cloud in clouds)
        {
            cloud.Color = tint;
            cloud.Active = tint.A > 0;
        }
        sideDecorations.SkyColor = Color.Lerp(Color.FromHex(from.SideSkyColor), Color.FromHex(to.SideSkyColor), progress);
    }

    /// <param name="bottom">The distance of the cloud's lower edge from the top of the garden.</param>
    private static Image CreateCloud(string spriteName, float x, float bottom, float scale, float speed) => new(spriteName, spriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (x - 360, bottom), Scale = new Vector2(scale), Components = [new CloudDrift(speed)],
    };

    /// <summary>Moves a cloud slowly to the left. After it has left the garden, it reappears on the right.</summary>
    private sealed class CloudDrift(float speed) : Component, IUpdate
    {
        /// <summary>The cloud moves in steps of this size, which are too small to notice. Between two steps it needn't be redrawn.</summary>
        private const float OffsetRoundingStep = 0.25f;

        private float unroundedOffsetX;

        public void Update()
        {
            var cloud = (Element)Object;
            var wrapDistance = (BackgroundImage.ImageWidth + cloud.Width) / 2;
            unroundedOffsetX -= speed * World.Current.Clock.RealDeltaTime;
            if (unroundedOffsetX + cloud.Offset.X < -wrapDistance) unroundedOffsetX += 2 * wrapDistance;
            cloud.Position = new Vector2(MathF.Round(unroundedOffsetX / OffsetRoundingStep) * OffsetRoundingStep, 0);
        }
    }

    private sealed class ButterflyFlight(Point center, float phase) : Component, IUpdate
    {
        public void Update()
        {
            var time = (float)World.Current.Clock.RealTime;
            var pathAngle = time * 0.35f + phase * 3;
            var size = MathF.Abs(Object.Scale.Y);
            ((Element)Object).Offset = center;
            Object.Position = new Vector2(
                120 * MathF.Sin(pathAngle) + 30 * MathF.Sin(pathAngle * 3.1f),
                70 * MathF.Sin(pathAngle * 1.7f) + 12 * MathF.Sin(time * 4));
            Object.Rotation = -25 * MathF.Cos(pathAngle);
            Object.Scale = new Vector2(size * (0.7f + 0.3f * MathF.Cos(time * 13 + phase)), size);
        }
    }
}
