namespace Tarnvik;

/// <summary>The first picture: the garden, the name of the game, and a butterfly that comes to the pointer.</summary>
internal static class LoadingScene
{
    public static void Build(SceneObject root)
    {
        World.Current.Assets.Keep("loading", "logo", "map");
        World.Current.Sound.PlayMusic("music_map", 0.5f);
        root.Add(new Canvas("Canvas_loading")
        {
            Components = [new GoOn()],
            Children =
            [
                new Image("loading", "loading") { Anchor = Anchor.Centre },
                new Image("logo", "logo") { Anchor = Anchor.Top, Offset = (0, 210) },
                new Label("txt_loading", "در حال آماده شدن…", Type.Heading) { Anchor = Anchor.Bottom, Offset = (0, -160) },
                new Image("butterfly", "butterfly_1") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Components = [new Butterfly()] },
            ],
        });
    }

    /// <summary>Leaves time to look at the picture, then leads into the game.</summary>
    private sealed class GoOn : Component
    {
        private const float Seconds = 2.5f;

        protected override void OnStart() => Later(Seconds, static () => World.Current.Scenes.Load(LevelScene.Index));
    }

    private sealed class Butterfly : Component, IUpdate
    {
        private static readonly Point Home = (386, 252);

        private Element Wings => (Element)Object;

        protected override void OnStart() => Wings.Offset = Home;

        public void Update()
        {
            var world = World.Current;
            var goal = Object.Parent is Element parent && world.Input.Pointer != default ? parent.FromScreen(world.Input.Pointer) : Home;
            Wings.Offset = Point.Lerp(Wings.Offset, goal, 0.08f);
            Object.Scale = new Vector2(0.75f + 0.25f * MathF.Cos((float)world.Clock.Time * 14), 1);
            if (!world.Input.Pressed()) return;
            world.Sound.Play("star_1");
            Object.Rotation = 0;
            Object.RotateTo(360, 0.6f);
        }
    }
}
