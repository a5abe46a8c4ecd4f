using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Minigames;
using Tarnvik.Minigames.BrenmarPuzzleTrio;
using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>The scene in which levels are played: the board with its camera, what stands around it, and room for the windows.</summary>
internal static class LevelScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        ReferenceRestorer.ClearCache();
        LevelLessons.Register();
        world.Assets.KeepOnlySheets(["board", "ui", "prizes", "chests", "mascot", bg_gamPlay_morv.SheetName, .. SideBorders.Sheets]);
        if (world.Store.Int(LevelManager.TestLevelKey) == 0) MapLands.PreloadSheets();

        var level = new SceneObject("Level");
        var boards = level.Add(new SceneObject("Boards"));
        var scores = new ScorePopups { Anchor = Anchor.Stretch };
        var banners = new LevelBanners();
        var medallion = new MovesOrTimeMedallion();
        var gear = BoosterBar.SettingsButton();
        var view = new OrientationGameCameraHandle();
        var sides = new SideBorders(SideBorders.LevelOpeningWidth);
        var manager = new LevelManager
        {
            Level = level, FieldsParent = boards, orientationGameCameraHandle = view,
            movesTransform = medallion, btn_setting_gamPlay = gear, showPopupScores = true, ScorePopups = scores,
            panel_start_level_car = banners.Start, gratzWords = banners.Praise, NoMoreMatches = banners.NoMoreMatches,
            CompleteWord = banners.Complete, preCompleteBanner = banners.PreComplete, FailedWord = banners.Failed,
            AttemptRecorder = new AttemptRecorder(), ResolveInitialMoves = BrenmarRemoteMoves.ResolveInitialMoves,
            LevelForCupRound = cup_select_level.GetNormalStage,
        };
        var wallet = new InitScript();
        var levels = new Main_marhaleHA();
        root.Add(new SceneObject("Total") { Components = [levels] });
        root.Add(new SceneObject("services") { Components = [wallet, new SoundBase(), new MusicBase(), new ObjectPooler(), new InterfaceSounds()] });
        root.Add(new SceneObject("board camera") { Components = [new Camera { IsPreferredMain = true }, manager, view, new AI(), new Counter_()] });
        root.Add(new SceneObject("bg_gamPlay") { Components = [new bg_gamPlay_morv(sides)] });
        root.Add(level);

        var top = LevelPanel.Build(medallion);
        var bottom = BoosterBar.Build(manager, gear);
        view.SetPanels(top, bottom);
        var hanging = new Element("hanging") { Anchor = Anchor.Stretch };
        // A tall board reaches up to them.
        level.Add(new Canvas("CanvasHanging", Layers.Ground, 1) { Touchable = false, MaxWidth = BackgroundImage.ImageWidth, Children = [hanging] });
        level.Add(new Canvas("Canvas", Layers.LevelPanel)
        {
            MaxWidth = BackgroundImage.ImageWidth, Children = [top, bottom], Components = [artSakhti_darvel.Build(hanging, top)],
        });
        // The boards before and after this one lie behind them.
        level.Add(new Canvas("CanvasSides", Layers.Effects, 99) { Touchable = false, Children = [sides] });
        level.Add(new Canvas("CanvasScore", Layers.Effects, 100) { Touchable = false, Children = [scores] });
        level.Add(banners.Build());
        var menus = root.Add(LevelMenus.Build(manager, levels.Reload_scene)).Get<MenuReference>()!;
        var stage = new LevelSceneContext(root, manager, menus, levels.Reload_scene);
        MapBuilder.Build(stage);
        AddFeatures(stage);
        manager.WinStarted.Add(_ => wallet.RefundLife());
        manager.WinStarted.Add(_ => wallet.AddGems(manager.winRewardAmount));
        manager.SavingNewWin.Add(static gain => NewStars.Add(gain.NewStars));
        root.Add(levels.Panel_relodScene);
    }

    /// <summary>One line for each feature of the map and of the level.</summary>
    private static void AddFeatures(LevelSceneContext stage)
    {
        BrenmarStartGift.Build(stage);
        Mascot.Build(stage);
        farar_zur.Build(stage);
        LivingScenery.Build(stage);
        RollingLevelMap.Build(stage);
        StaticMapPlay.Build(stage);
        AdviceBar.Build(stage);
        ruzane_chalesh.CountProgressOf(stage);
        ClubProgress.CountWinsOf(stage);
        StepProgress.CountProgressOf(stage);
        sandughBordZD.CountWinsOf(stage);
        RatingPrompt.AddToLevel(stage);
        BrenmarSweetFestival.AddToLevel(stage);
        BrenmarMiniGameHub.AddToLevel(stage);
        CindralPinGame.AddToLevel(stage);
        PuzzleTrioController.AddToLevel(stage);
        Contests.ListenToWins(stage);
    }
}
