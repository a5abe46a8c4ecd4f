namespace Tarnvik.MainPage;

/// <summary>The garden behind the main page, in the land that the player has reached: clouds pass, and butterflies visit the flowers.</summary>
public sealed class Garden : Element
{
    private readonly BackgroundImage skyLayer, farLayer, nearLayer;
    private readonly Image[] clouds =
        [Cloud("cloud_1", 120, 250, 0.95f, 5), Cloud("cloud_2", 590, 200, 0.8f, 8), Cloud("cloud_3", 430, 380, 0.7f, 3)];

    private readonly SideBorders sideBorders = new();

    public Garden() : base("Garden")
    {
        Anchor = Anchor.Window;
        Touchable = false;
        Land = GardenLand.Current;
        var pictures = Land.LayerSprites;
        (skyLayer, farLayer, nearLayer) = (new BackgroundImage("sky", pictures[0]), new BackgroundImage("far", pictures[1]), new BackgroundImage("near", pictures[2]));
        Parallax = Add(new motion_navarPaiin(farLayer, nearLayer));
        this.With(skyLayer).With(clouds).With(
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
    public static string[] RequiredSheets => [.. GardenLand.Current.LayerSprites, "air"];

    public motion_navarPaiin Parallax { get; }

    /// <summary>Where it is.</summary>
    public GardenLand Land { get; private set; }

    /// <summary>It is about to be seen elsewhere: no window may hide that.</summary>
    public bool IsChangingLand { get; private set; }

    /// <summary>The scenery sinks, the sky turns, and that of another land comes up, like the scenes of a theatre.</summary>
    /// <param name="arrived">Called when it has come up; then there is a moment to look about.</param>
    public IEnumerator ChangeLand(GardenLand land, Action arrived)
    {
        const float Farewell = 0.7f, Sinks = 0.6f, Turns = 0.45f, Rises = 1.1f, Look = 1.2f;
        IsChangingLand = true;
        var (old, pictures) = (Land, land.LayerSprites);
        World.Current.Assets.PreloadSheets(pictures);
        World.Current.Store.Set(GardenLand.StoreKey, land.Number);
        World.Current.Store.TrySave();
        yield return Wait.Seconds(Farewell);
        Audio.Play("star_whoosh");
        yield return this.Animate(Sinks, share => LowerLayers(Eases.InCubic(share), Eases.InQuad(share)));
        var dawn = new BackgroundImage("dawn", pictures[0]) { Alpha = 0 };
        Add(dawn).SiblingIndex = skyLayer.SiblingIndex + 1;
        farLayer.Picture = pictures[1];
        nearLayer.Picture = pictures[2];
        yield return this.Animate(Turns, share =>
        {
            dawn.Alpha = share;
            TintSky(old, land, share);
        });
        skyLayer.Picture = pictures[0];
        dawn.Destroy();
        World.Current.Assets.DropSheets(old.LayerSprites);
        Land = land;
        Audio.Play("reward");
        yield return this.Animate(Rises, share => LowerLayers(1 - Eases.OutCubic(share), 1 - Eases.OutBack(share)));
        arrived();
        yield return Wait.Seconds(Look);
        IsChangingLand = false;
    }

    /// <summary>By shares of the window's height.</summary>
    private void LowerLayers(float back, float front)
    {
        farLayer.Position = new Vector2(0, MathF.Round(-back * Height));
        nearLayer.Position = new Vector2(0, MathF.Round(-front * Height));
    }

    private void TintSky(GardenLand from, GardenLand to, float share)
    {
        var tint = Color.Lerp(Color.Hex(from.CloudColor), Color.Hex(to.CloudColor), share);
        foreach (var cloud in clouds)
        {
            cloud.Color = tint;
            cloud.Active = tint.A > 0;
        }
        sideBorders.SkyColor = Color.Lerp(Color.Hex(from.SideSkyColor), Color.Hex(to.SideSkyColor), share);
    }

    /// <param name="feet">Where it rests, in the picture of 720 x 1280.</param>
    private static Image Cloud(string picture, float x, float feet, float scale, float speed) => new(picture, picture)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (x - 360, feet), Scale = new Vector2(scale), Components = [new CloudDrift(speed)],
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
            var edge = (BackgroundImage.ImageWidth + cloud.Width) / 2;
            offsetX -= speed * World.Current.Clock.RealDeltaTime;
            if (offsetX + cloud.Offset.X < -edge) offsetX += 2 * edge;
            cloud.Position = new Vector2(MathF.Round(offsetX / MinVisibleStep) * MinVisibleStep, 0);
        }
    }

    /// <summary>Flies about a place, with beating wings.</summary>
    private sealed class ButterflyFlight(Point home, float phase) : Component, IUpdate
    {
        public void Update()
        {
            var time = (float)World.Current.Clock.RealTime;
            var slow = time * 0.35f + phase * 3;
            var size = MathF.Abs(Object.Scale.Y);
            ((Element)Object).Offset = home;
            Object.Position = new Vector2(
                120 * MathF.Sin(slow) + 30 * MathF.Sin(slow * 3.1f),
                70 * MathF.Sin(slow * 1.7f) + 12 * MathF.Sin(time * 4));
            Object.Rotation = -25 * MathF.Cos(slow);
            Object.Scale = new Vector2(size * (0.7f + 0.3f * MathF.Cos(time * 13 + phase)), size);
        }
    }
}
