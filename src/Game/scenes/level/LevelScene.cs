/*
 * Creates the objects of a level scene, connects them to one LevelManager, and places them under
 * the root. The order follows the references: banners, counter, settings button and camera handle
 * come first because the manager's initializer takes them, and the panels and menus come after
 * because they need the manager. LevelMapUi then bundles root, manager, menus and the reload
 * method for the map and for AddFeatures. Last, win events are connected to the wallet and the
 * star count.
 */
using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Minigames;
using Tarnvik.Minigames.BrenmarPuzzleTrio;
using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>Builds the scene in which levels are played: the board, the panels around it, the map of all levels, and the windows.</summary>
internal static class LevelScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        ReferenceRestorer.ClearCache();
        LevelLessons.Register();
        world.Assets.ReplaceLoadedSpriteSheets(
            ["board", "ui", "prizes", "chests", "mascot", bg_gamPlay_morv.BackgroundSpriteSheetName, .. SideDecorations.RequiredSpriteSheets]);
        // When a test level is requested, the stored number is not 0 and the map's sprite sheets
        // are not preloaded.
        if (world.Storage.GetInt(LevelManager.StartTestLevelKey) == 0) MapLandscape.PreloadSpriteSheets();

        var level = new SceneObject("Level");
        var boards = level.Add(new SceneObject("Boards"));
        var scores = new ScorePopups { Anchor = Anchor.Stretch };
        var banners = new LevelBanners();
        var medallion = new MovesOrTimeCounter();
        // Created apart from the bottom panel because the manager needs the button now, while
        // LevelBottomPanel.Build needs the finished manager.
        var settingsButton = LevelBottomPanel.CreateSettingsButton();
        var view = new OrientationGameCameraHandle();
        var sides = new SideDecorations(SideDecorations.WidthBetweenPillarsInLevel);
        // Most of the objects assigned here are not in the scene tree yet. They are the same
        // instances that are added to it further down, so they must not be created a second time
        // there.
        var manager = new LevelManager
        {
            Level = level, FieldsParent = boards, orientationGameCameraHandle = view,
            movesTransform = medallion, btn_setting_gamPlay = settingsButton, showPopupScores = true, ScorePopups = scores,
            panel_start_level_car = banners.Start, gratzWords = banners.PraiseBanners, NoMoreMatches = banners.NoMoreMatches,
            CompleteWord = banners.Complete, preCompleteBanner = banners.LevelCompletedBanner, FailedWord = banners.Failed,
            AttemptRecorder = new LevelAttemptRecorder(), ResolveInitialMoves = BrenmarRemoteMoves.ResolveInitialMoves,
            GetLevelForCupRound = cup_select_level.GetNormalStage,
        };
        var wallet = new InitScript();
        // Supplies the reload method for the menus and the map, and the panel that is added to the
        // root at the end.
        var levels = new Main_marhaleHA();
        root.Add(new SceneObject("Total") { Components = [levels] });
        root.Add(new SceneObject("services") { Components = [wallet, new SoundBase(), new MusicBase(), new ObjectPooler(), new InterfaceSounds()] });
        root.Add(new SceneObject("board camera") { Components = [new Camera { IsPreferredMainCamera = true }, manager, view, new AI(), new Counter_()] });
        root.Add(new SceneObject("bg_gamPlay") { Components = [new bg_gamPlay_morv(sides)] });
        root.Add(level);

        var top = LevelTopPanel.Build(medallion);
        var bottom = LevelBottomPanel.Build(manager, settingsButton);
        // The camera handle was created before the panels, since the manager needed it, so it
        // receives them only now.
        view.SetPanels(top, bottom);
        var hangingDecorations = new Element("hanging") { Anchor = Anchor.Stretch };
        // The hanging decorations are drawn behind the board, so that they don't hide a part of a tall board.
        level.Add(new Canvas("CanvasHanging", Layers.Background, 1)
        {
            IsTouchable = false, MaxWidth = BackgroundImage.ImageWidth, Children = [hangingDecorations]
        });
        level.Add(new Canvas("Canvas", Layers.LevelPanel)
        {
            MaxWidth = BackgroundImage.ImageWidth, Children = [top, bottom], Components = [artSakhti_darvel.Build(hangingDecorations, top)],
        });
        // Draw the side borders in front of the board. If a level has several boards, the borders hide those that aren't being played.
        level.Add(new Canvas("CanvasSides", Layers.Effects, 99) { IsTouchable = false, Children = [sides] });
        // Uses the same layer as the side borders but an order of 100 instead of 99, so that the
        // borders don't cover the score popups.
        level.Add(new Canvas("CanvasScore", Layers.Effects, 100) { IsTouchable = false, Children = [scores] });
        level.Add(banners.Build());
        // The built menus must carry a MenuReference component, because the map UI and its
        // features reach the menus through it.
        var menus = root.Add(LevelMenus.Build(manager, levels.Reload_scene)).Get<MenuReference>()!;
        var levelMapUi = new LevelMapUi(root, manager, menus, levels.Reload_scene);
        LevelMapBuilder.Build(levelMapUi);
        AddFeatures(levelMapUi);
        manager.WinStarted.Add(_ => wallet.RefundLife());
        // The lambda reads winRewardAmount when the win starts. Passing the value here would fix
        // it at what it is while the scene is being built.
        manager.WinStarted.Add(_ => wallet.AddGems(manager.winRewardAmount));
        // Counts the stars that this win adds, as reported by AddedStarCount, when a new win is
        // being saved.
        manager.SavingNewWin.Add(static gain => NewlyWonStars.Add(gain.AddedStarCount));
        root.Add(levels.Panel_relodScene);
    }

    /// <summary>
    /// Gives each feature the same LevelMapUi. It is called after LevelMapBuilder.Build, so the
    /// features are added to a map that has already been built.
    /// </summary>
    private static void AddFeatures(LevelMapUi levelMapUi)
    {
        BrenmarStartGift.Build(levelMapUi);
        Mascot.Build(levelMapUi);
        farar_zur.Build(levelMapUi);
        AnimatedMapScenery.Build(levelMapUi);
        RollingMapController.Build(levelMapUi);
        StaticMapPlay.Build(levelMapUi);
        LevelAdviceBar.Build(levelMapUi);
        ruzane_chalesh.SubscribeToWins(levelMapUi);
        ClubMemberProgress.StartCountingWins(levelMapUi);
        TenStepChallengeProgress.StartCountingProgressFromWins(levelMapUi);
        sandughBordZD.SubscribeToWins(levelMapUi);
        RatingPrompt.AddToLevel(levelMapUi);
        BrenmarSweetFestival.AddToMap(levelMapUi);
        BrenmarMiniGameHub.AddToMap(levelMapUi);
        CindralPinGame.AddToMap(levelMapUi);
        MapPuzzlesController.AddToMap(levelMapUi);
        ContestScoring.StartCountingStarsFromWins(levelMapUi);
    }
}
