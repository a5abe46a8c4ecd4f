using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Minigames;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik;

/// <summary>The scene in which levels are played: the board with its camera, what stands around it, and room for the windows.</summary>
internal static class LevelScene
{
    public const int Index = 2;
    public const string Name = "game";

    public static void Build(SceneObject root)
    {
        var world = World.Current;
        ReferenceRestorer.ClearCache();
        Lessons.Register();
        var ground = LevelGround.Choose(world.Store.Int(LevelGround.Key));
        world.Assets.Keep(["board", "ui", "prizes", ground]);
        if (world.Store.Int(LevelManager.LevelTestKey) == 0) MapLands.ReadAhead();

        var level = new SceneObject("Level");
        var boards = level.Add(new SceneObject("Boards"));
        var scores = new Canvas("CanvasScore", Layers.Effects, 100) { Touchable = false };
        var manager = new LevelManager
        {
            Level = level, FieldsParent = boards, showPopupScores = true, CanvasScore = scores,
            Attempts = new AttemptRecords(), ResolveInitialMoves = BrenmarRemoteMoves.ResolveInitialMoves,
        };
        var wallet = new InitScript();
        var view = new OrientationGameCameraHandle();
        var levels = new Main_marhaleHA();
        root.Add(new SceneObject("Total") { Tag = total_script.Tag, Components = [new total_script(), levels] });
        root.Add(new SceneObject("services") { Components = [wallet, new SoundBase(), new MusicBase(), new ObjectPooler(), new ClickSound()] });
        root.Add(new SceneObject("board camera") { Components = [new Camera { Leads = true }, manager, view, new AI(), new Counter_()] });
        root.Add(new Canvas("CanvasBack", Layers.Ground, still: true) { Children = [new Image("bg_gamPlay", ground) { Anchor = Anchor.Window, Covers = true }] });
        root.Add(level);
        manager.orientationGameCameraHandle = view;

        var top = LevelPanel.Build(manager);
        var bottom = BoosterBar.Build(manager);
        (view.topPanel, view.bottomPanel) = (top, bottom);
        var hanging = new Element("hanging") { Anchor = Anchor.Stretch };
        level.Add(new Canvas("Canvas", Layers.LevelPanel) { Children = [hanging, top, bottom], Components = [artSakhti_darvel.Build(hanging, top)] });
        level.Add(scores);
        level.Add(LevelWords.Build(manager));
        var menus = root.Add(LevelMenus.Build(manager, levels.Reload_scene)).Get<MenuReference>()!;
        var stage = new LevelStage(root, manager, menus, levels.Reload_scene);
        MapScene.Build(stage);
        AddFeatures(stage);
        manager.Winning.Add(_ => wallet.ReturnLife());
        manager.StoringNewWin.Add(NewStars.Add);
        root.Add(new Canvas("CanvasCurtain", Layers.Windows, 100) { Children = [Curtain.Over(levels)] });
    }

    /// <summary>One line for each feature of the map and of the level.</summary>
    private static void AddFeatures(LevelStage stage)
    {
        BrenmarSweetFestival.Join(stage);
        BrenmarMiniGameHub.Join(stage);
    }
}

/// <summary>The picture behind the board.</summary>
internal static class LevelGround
{
    /// <summary>Drawn anew after each win.</summary>
    public const string Key = "number_bgGP";

    private const int Count = 10;

    public static string Choose(int number) => $"level_bg_{(number is >= 0 and < Count ? number : 0)}";
}

/// <summary>Every button of the scene clicks, and its windows are heard as they come and go.</summary>
internal sealed class ClickSound : Component
{
    protected override void OnEnabled()
    {
        Button.Clicked.Add(Play);
        Window.Turned.Add(Play);
    }

    protected override void OnDisabled()
    {
        Button.Clicked.Remove(Play);
        Window.Turned.Remove(Play);
    }

    private static void Play(Button button) => SoundBase.Instance.PlayOneShot(SoundBase.Instance.click);

    private static void Play(bool opens) => World.Current.Sound.Play(opens ? "panel_open" : "panel_close", 0.5f);
}
