using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.LevelUi;

/// <summary>A line below the board with advice about objects and pieces that are new to the player.</summary>
public sealed class LevelAdviceBar : Component, IUpdate
{
    private const float SecondsPerTopic = 6;

    private readonly LevelManager manager;
    private readonly Image icon = new("picture") { Size = (54, 54), KeepsAspectRatio = true };
    private readonly Label adviceLabel = new("txt_advice", "", TextStyles.BodyText with { FontSize = 27 })
    {
        Anchor = Anchor.Stretch, Margin = new(86, 5, 90, 12), WrapsLines = true, MinFontSize = 20,
    };

    private readonly Image adviceCard, newTopicBadge;

    /// <summary>The topics that have been shown as advice since the level began.</summary>
    private readonly HashSet<GameplayAdviceTopic> shownTopics = [];

    /// <summary>The board for which the list <see cref="newTopics"/> was created. A new board needs a new list.</summary>
    private FieldBoard? currentBoard;

    private GameplayAdviceTopic[] newTopics = [];
    private GameplayAdviceTopic? currentTopic;
    private int nextTopicIndex;
    private float topicSecondsLeft;

    private LevelAdviceBar(LevelManager manager)
    {
        this.manager = manager;
        newTopicBadge = new Image("seal", "seal_red")
        {
            Anchor = Anchor.Left, Offset = (2, -4), Size = (74, 74), Rotation = 10,
            Children = [new Label("تازه", TextStyles.TitleOnPink with { FontSize = 23, OutlineWidth = 3 })],
            Components = [new PulseAnimation { MaxScale = 1.12f }],
        };
        // Put a dark background behind the icon, because some icons, such as sugar and wire, would be invisible on the yellow card.
        var cell = new Image("cell", Skin.GoalBackground.SpriteName) { Anchor = Anchor.Right, Offset = (-8, -3), Size = (74, 66), Children = [icon] };
        adviceCard = new Image("Guide", Skin.HighlightedRow.SpriteName)
        {
            Active = false, Anchor = Anchor.Bottom, Offset = (0, -1), Size = (708, 78), Children = [cell, adviceLabel, newTopicBadge],
        };
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>False if the game shows another text at this position, or if the advice would distract the player, for example during a lesson.</summary>
    private bool CanShowAdvice =>
        manager is { AllowedPlayerActions: { State: GameState.Playing, IsBoosterArmed: false }, IsBoardStuck: false, chalesh_fararZur_Active: false }
        && manager.field?.Get<SwipeLesson>() == null;

    public static void Build(LevelMapUi levelMapUi)
    {
        var adviceBar = new LevelAdviceBar(levelMapUi.Manager);
        levelMapUi.Manager.WinStarted.Add(_ => adviceBar.SaveShownTopics());
        levelMapUi.Manager.Level!.Add(new Canvas("CanvasGuide", Layers.LevelPanel, 1)
        {
            IsTouchable = false, Children = [adviceBar.adviceCard], Components = [adviceBar],
        });
    }

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += ResetForNewLevel;
        LevelManager.OnTurnEnd += UpdateTopicsAfterMove;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= ResetForNewLevel;
        LevelManager.OnTurnEnd -= UpdateTopicsAfterMove;
    }

    public void Update()
    {
        if (manager.field is { } board && board != currentBoard) FindNewTopics(board);
        adviceCard.Active = newTopics.Length > 0 && CanShowAdvice && TryShowNextTopic();
    }

    private bool TryShowNextTopic()
    {
        if ((topicSecondsLeft -= World.Current.Clock.DeltaTime) > 0) return currentTopic != null;
        topicSecondsLeft = SecondsPerTopic;
        var last = currentTopic;
        currentTopic = FindNextTopic();
        if (currentTopic != null && currentTopic != last) ShowTopic(currentTopic);
        return currentTopic != null;
    }

    private void ShowTopic(GameplayAdviceTopic topic)
    {
        shownTopics.Add(topic);
        icon.Sprite = World.Current.Assets.GetSprite(topic.SpriteName);
        adviceLabel.Text = topic.Advice;
        newTopicBadge.Active = !IsKnown(topic);
        adviceCard.Pulse(0.02f, 0.3f);
    }

    private GameplayAdviceTopic? FindNextTopic()
    {
        for (var tries = 0; tries < newTopics.Length; tries++)
        {
            var next = newTopics[nextTopicIndex++ % newTopics.Length];
            if (!IsTopicIrrelevant(next)) return next;
        }
        return null;
    }

    /// <summary>True if the advice isn't useful now, for example because the object that it explains is covered or has left the board.</summary>
    private bool IsTopicIrrelevant(GameplayAdviceTopic topic)
    {
        if (GameplayAdviceTopics.IsSpecialPieceTopic(topic)) return !IsSpecialPieceOnBoard(topic);
        if (topic.IsStillRelevant is { } isStillRelevant) return !isStillRelevant(manager);
        if (!currentBoard.Exists() || currentBoard.Get<MechanicBoard>() is not { } objects) return false;
        var wasOnBoard = false;
        foreach (var placed in currentBoard.fieldData.mechanics)
        {
            if (!GameplayAdviceTopics.IsTopicForObject(placed, topic)) continue;
            // Birds outside a cage must still reach the exit, so keep showing the advice about birds and cages.
            if (placed.definition!.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling && objects.Birds.Count > 0) return false;
            wasOnBoard = true;
        }
        for (var i = 0; i < objects.Instances.Count; i++)
        {
            var owner = objects.Instances[i];
            if (GameplayAdviceTopics.IsTopicForObject(owner.Placement, topic) && !owner.ProtectedByCover && (!owner.IsComplete || owner.NeedsBottomExit))
                return false;
        }
        return wasOnBoard;
    }

    private bool IsSpecialPieceOnBoard(GameplayAdviceTopic specialPieceTopic)
    {
        if (!currentBoard.Exists()) return false;
        foreach (var cell in currentBoard.squaresArray)
        {
            if (cell.Item is { } piece && GameplayAdviceTopics.GetTopic(piece) == specialPieceTopic) return true;
        }
        return false;
    }

    private void ResetForNewLevel()
    {
        shownTopics.Clear();
        currentBoard = null;
    }

    private void FindNewTopics(FieldBoard board)
    {
        currentBoard = board;
        var level = manager.levelData!;
        var owned = Boosters.BoostersUsableDuringLevel.Where(booster => booster.Kind != level.UselessBooster && Boosters.Count(booster.Kind) > 0)
            .Select(GameplayAdviceTopics.GetTopic);
        newTopics = [.. GameplayAdviceTopics.FindTopics(level, board.fieldData).Concat(owned).Where(IsTopicNew)];
        ShowTopicInNextFrame(0);
    }

    private static bool IsKnown(GameplayAdviceTopic topic) => Storage.HasKey(topic.Key);

    private bool IsTopicNew(GameplayAdviceTopic topic) => (topic.IsAlwaysShown || !IsKnown(topic)) && !shownTopics.Contains(topic);

    private void ShowTopicInNextFrame(int topicIndex)
    {
        currentTopic = null;
        nextTopicIndex = topicIndex;
        topicSecondsLeft = 0;
    }

    private void UpdateTopicsAfterMove()
    {
        if (currentTopic != null && IsTopicIrrelevant(currentTopic)) topicSecondsLeft = 0;
        FindNewSpecialPieces();
    }

    /// <summary>Looks for special pieces that are new to the player. Explains them at once, because the next move may remove them.</summary>
    private void FindNewSpecialPieces()
    {
        if (HandTutorial.AreLessonsCompleted || !currentBoard.Exists()) return;
        foreach (var cell in currentBoard.squaresArray)
        {
            if (cell.Item is not { } piece || GameplayAdviceTopics.GetTopic(piece) is not { } topic || newTopics.Contains(topic) || !IsTopicNew(topic))
                continue;
            newTopics = [.. newTopics, topic];
            ShowTopicInNextFrame(newTopics.Length - 1);
        }
    }

    /// <summary>
    /// Marks the advice that was shown in this level as known, so that it no longer counts as new. Called after a win. The caller saves the change.
    /// </summary>
    private void SaveShownTopics()
    {
        foreach (var topic in shownTopics) Storage.Set(topic.Key, 1);
    }
}
