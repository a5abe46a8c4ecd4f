namespace Tarnvik.MainPage;

/// <summary>The garden behind the main page, in the land that the player has reached: clouds pass, and butterflies visit the flowers.</summary>
public sealed class Garden : Element
{
    private readonly BackgroundImage skyLayer, farLayer, nearLayer;
    private readonly Image[] clouds =
        [CreateCloud("cloud_1", 120, 250, 0.95f, 5), CreateCloud("cloud_2", 590, 200, 0.8f, 8), CreateCloud("cloud_3", 430, 380, 0.7f, 3)];

    private readonly SideBorders sideBorders = new();

    public Garden() : base("Garden")
    {
        Anchor = Anchor.WholeAppWindow;
        IsTouchable = false;
        Land = GardenLand.Current;
        var layerSpriteNames = Land.LayerSpriteNames;
        (skyLayer, farLayer, nearLayer) = (new BackgroundImage("sky", layerSpriteNames[0]), new BackgroundImage("far", layerSpriteNames[1]), new BackgroundImage("near", layerSpriteNames[2]));
        Parallax = Add(new motion_navarPaiin(farLayer, nearLayer));
        this.WithChildren(skyLayer).WithChildren(clouds).WithChildren(
            farLayer, nearLayer,
            new Image("butterfly_1", "butterfly_1") { Anchor = Anchor.Top, Components = [new ButterflyFlight((-190, 800), 1)] },
            new Image("butterfly_2", "butterfly_2")
            {
                Anchor = Anchor.Top, Scale = new Vector2(0.8f), Components = [new ButterflyFlight((210, 620), 2.4f)],
            },
            sideBorders);
        TintSky(Land, Land, 1);
    }

    /// <summary>Pictures that have to be in memory for it.</summary>
    public static string[] RequiredSpriteSheets => [.. GardenLand.Current.LayerSpriteNames, "air"];

    public motion_navarPaiin Parallax { get; }

    /// <summary>Where it is.</summary>
    public GardenLand Land { get; private set; }

    /// <summary>It is about to be seen elsewhere: no window may hide that.</summary>
    public bool IsChangingLand { get; private set; }

    /// <summary>The scenery sinks, the sky turns, and that of another land comes up, like the scenes of a theatre.</summary>
    /// <param name="onLandShown">Called when it has come up; then there is a moment to look about.</param>
    public IEnumerator ChangeLand(GardenLand land, Action onLandShown)
    {
        const float DelaySeconds = 0.7f, SinkingSeconds = 0.6f, SkyChangeSeconds = 0.45f, RisingSeconds = 1.1f, PauseSeconds = 1.2f;
        IsChangingLand = true;
        var (oldLand, layerSpriteNames) = (Land, land.LayerSpriteNames);
        World.Current.Assets.PreloadSpriteSheets(layerSpriteNames);
        World.Current.Store.Set(GardenLand.LastSeenLandKey, land.ChapterNumber);
        World.Current.Store.TrySave();
        yield return Wait.Seconds(DelaySeconds);
        Audio.Play("star_whoosh");
        yield return this.Animate(SinkingSeconds, progress => LowerLandLayers(Eases.InCubic(progress), Eases.InQuad(progress)));
        var newSky = new BackgroundImage("dawn", layerSpriteNames[0]) { Alpha = 0 };
        Add(newSky).SiblingIndex = skyLayer.SiblingIndex + 1;
        farLayer.SpriteName = layerSpriteNames[1];
        nearLayer.SpriteName = layerSpriteNames[2];
        yield return this.Animate(SkyChangeSeconds, progress =>
        {
            newSky.Alpha = progress;
            TintSky(oldLand, land, progress);
        });
        skyLayer.SpriteName = layerSpriteNames[0];
        newSky.Destroy();
        World.Current.Assets.UnloadSpriteSheets(oldLand.LayerSpriteNames);
        Land = land;
        Audio.Play("reward");
        yield return this.Animate(RisingSeconds, progress => LowerLandLayers(1 - Eases.OutCubic(progress), 1 - Eases.OutBack(progress)));
        onLandShown();
        yield return Wait.Seconds(PauseSeconds);
        IsChangingLand = false;
    }

    /// <summary>By shares of the window's height.</summary>
    private void LowerLandLayers(float farFraction, float nearFraction)
    {
        farLayer.Position = new Vector2(0, MathF.Round(-farFraction * Height));
        nearLayer.Position = new Vector2(0, MathF.Round(-nearFraction * Height));
    }

    private void TintSky(GardenLand from, GardenLand to, float progress)
    {
        var tint = Color.Lerp(Color.FromHex(from.CloudColor), Color.FromHex(to.CloudColor), progress);
        foreach (var cloud in clouds)
        {
            cloud.Color = tint;
            cloud.Active = tint.A > 0;
        }
        sideBorders.SkyColor = Color.Lerp(Color.FromHex(from.SideSkyColor), Color.FromHex(to.SideSkyColor), progress);
    }

    /// <param name="bottom">Where it rests, in the picture of 720 x 1280.</param>
    private static Image CreateCloud(string spriteName, float x, float bottom, float scale, float speed) => new(spriteName, spriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (x - 360, bottom), Scale = new Vector2(scale), Components = [new CloudDrift(speed)],
    };

    /// <summary>Drifts to the left and comes back from the right.</summary>
    private sealed class CloudDrift(float speed) : Component, IUpdate
    {
        /// <summary>No eye sees a smaller step, and a cloud that hasn't moved needn't be drawn.</summary>
        private const float MinVisibleStep = 0.25f;

        private float offsetX;

        public void Update()
        {
            var cloud = (Element)Object;
            var wrapDistance = (BackgroundImage.ImageWidth + cloud.Width) / 2;
            offsetX -= speed * World.Current.Clock.RealDeltaTime;
            if (offsetX + cloud.Offset.X < -wrapDistance) offsetX += 2 * wrapDistance;
            cloud.Position = new Vector2(MathF.Round(offsetX / MinVisibleStep) * MinVisibleStep, 0);
        }
    }

    /// <summary>Flies about a place, with beating wings.</summary>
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
