using Tarnvik.Feedback;
using Tarnvik.MainPage;
using Tarnvik.Pieces;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>Builds the loading screen with the garden, the game's name, a tip, and a butterfly that follows the pointer.</summary>
internal static class LoadingScene
{
    // These images are in a small texture of their own, "first", so that the loading screen can appear before the large textures are loaded.
    private static readonly PanelStyle loadingTextBoxStyle = Skin.CounterBackground with { SpriteName = "first/counter_pill" };
    private static readonly ProgressBarStyle progressBarStyle = Skin.PinkBar with
    {
        BackgroundSpriteName = "first/progress_back",
        FillSpriteName = "first/progress_fill_pink"
    };

    public static void Build(SceneObject root)
    {
        World.Current.Assets.ReplaceLoadedSpriteSheets(["loading", "logo", "first", .. SideDecorations.RequiredSpriteSheets]);
        VolumeSetting.Music.Apply();
        VolumeSetting.Sounds.Apply();
        Audio.PlayMusic("music_map");
        HapticsManagerMe.EnsureInstance();
        ClearOldLevelEffects();
        var tip = new Label("", TextStyles.Heading with { FontSize = 27 })
        {
            Anchor = Anchor.Stretch, Margin = new(20, 2, 20, 6), WrapsLines = true, MinFontSize = 18,
        };
        var bar = new ProgressBar("bar", progressBarStyle) { Anchor = Anchor.Stretch, Margin = new(9, 8, 9, 8) };
        root.Add(new Canvas("Canvas_loading")
        {
            Components = [new LoadingBarScript(tip, bar, SocialDefaults.SaveDefaultsForNewPlayer)],
            Children =
            [
                new BackgroundImage("loading", "loading"),
                new SideDecorations(),
                new Image("logo", "logo") { Anchor = Anchor.Top, Offset = (0, 214) },
                UiFactory.CreatePanelImage(loadingTextBoxStyle, 330, 56, "word").WithCentreAt(Anchor.At(0.5f, 1098 / 1280f), (0, 0))
                    .WithChildren(new Label("txt_loading", "در حال آماده شدن…", TextStyles.Heading with { FontSize = 27 }) { Offset = (0, -2) }),
                new Image("frame", "first/title_plaque")
                {
                    Anchor = Anchor.At(0.5f, 1163 / 1280f),
                    Pivot = (0.5f, 0.5f),
                    Size = (498, 66),
                    ScalesBordersWithHeight = true,
                    Children = [bar],
                },
                new Image("tip", "first/tooltip") { Anchor = Anchor.Bottom, Offset = (0, -14), Size = (620, 66), Children = [tip] },
                new Image("butterfly", "first/butterfly_1") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Components = [new ButterflyAnimation()] },
            ],
        });
        // When the game starts, the loading screen appears at once. When it is opened again later, it appears with a scene transition.
        root.Add(SceneTransition.Build(startsCovered: World.Current.Clock.FrameNumber > 0));
    }

    private static void ClearOldLevelEffects()
    {
        PowerUpTrial.Reset();
        DestructionJuice.ResetStatics();
        JuiceCombo24.ResetRegistry();
        JuiceImpact24.ResetStripeDiagnostics();
        SplashParticles.ResetBudget();
        MarmaladeFly.ResetLaunchWindow();
    }

    /// <summary>Moves the butterfly towards the pointer. Until the pointer's position is known, the butterfly sits on the game's logo.</summary>
    private sealed class ButterflyAnimation : Component, IUpdate
    {
        private Element ButterflyImage => (Element)Object;

        private Point RestPosition => (((Element)Object.Parent!).Width / 2 + 26, 252);

        protected override void OnStart() => ButterflyImage.Offset = RestPosition;

        public void Update()
        {
            var world = World.Current;
            var goal = world.Input.PointerPosition == default ? RestPosition : ((Element)Object.Parent!).FromScreen(world.Input.PointerPosition);
            ButterflyImage.Offset = Point.Lerp(ButterflyImage.Offset, goal, 0.08f);
            Object.Scale = new Vector2(0.75f + 0.25f * MathF.Cos((float)world.Clock.GameTime * 14), 1);
            if (!world.Input.WasPointerPressed()) return;
            Audio.Play("star_1");
            Object.Rotation = 0;
            Object.RotateTo(360, 0.6f);
        }
    }
}
