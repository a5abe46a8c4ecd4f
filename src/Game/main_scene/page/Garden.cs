namespace Tarnvik.MainPage;

/// <summary>The garden behind the main page: clouds pass, and butterflies visit the flowers.</summary>
internal sealed class Garden : Element
{
    /// <summary>Pictures that have to be in memory for it.</summary>
    public static readonly string[] Sheets = ["main_sky", "main_far", "main_near", "map"];

    public Garden() : base("Garden")
    {
        Anchor = Anchor.Window;
        Touchable = false;
        var far = new Scenery("far", "main_far");
        var near = new Scenery("near", "main_near");
        Pose = Add(new motion_navarPaiin(far, near));
        this.With(
            new Scenery("sky", "main_sky"),
            Cloud("cloud_1", 120, 250, 0.95f, 5), Cloud("cloud_2", 590, 200, 0.8f, 8), Cloud("cloud_3", 430, 380, 0.7f, 3),
            far, near,
            new Image("butterfly_1", "butterfly_1") { Anchor = Anchor.Top, Components = [new Fluttering((-190, 800), 1)] },
            new Image("butterfly_2", "butterfly_2")
            {
                Anchor = Anchor.Top, Scale = new Vector2(0.8f), Components = [new Fluttering((210, 620), 2.4f)],
            },
            new Sides());
    }

    public motion_navarPaiin Pose { get; }

    /// <param name="feet">Where it rests, in the picture of 720 x 1280.</param>
    private static Image Cloud(string picture, float x, float feet, float scale, float speed) => new(picture, picture)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (x - 360, feet), Scale = new Vector2(scale), Components = [new Drifting(speed)],
    };

    /// <summary>Drifts to the left and comes back from the right.</summary>
    private sealed class Drifting(float speed) : Component, IUpdate
    {
        /// <summary>No eye sees a smaller step, and a cloud that hasn't moved needn't be drawn.</summary>
        private const float Step = 0.25f;

        private float x;

        public void Update()
        {
            var cloud = (Element)Object;
            var edge = (Scenery.Breadth + cloud.Width) / 2;
            x -= speed * World.Current.Clock.RealDeltaTime;
            if (x + cloud.Offset.X < -edge) x += 2 * edge;
            cloud.Position = new Vector2(MathF.Round(x / Step) * Step, 0);
        }
    }

    /// <summary>Flies about a place, with beating wings.</summary>
    private sealed class Fluttering(Point home, float phase) : Component, IUpdate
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
