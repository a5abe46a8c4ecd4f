using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.LevelUi;

/// <summary>
/// A line below the board says what to do with what is new on it. Several take turns. A thing is new until a level has
/// been won in which it was explained; special pieces are until their lessons are over. A riddle says each time that it is one.
/// </summary>
public sealed class AdviceBar : Component, IUpdate
{
    private const float SecondsPerTopic = 6;

    private readonly LevelManager manager;
    private readonly Image icon = new("picture") { Size = (54, 54), KeepAspect = true };
    private readonly Label adviceLabel = new("txt_advice", "", TextStyles.Body with { Size = 27 })
    {
        Anchor = Anchor.Stretch, Margin = new(86, 5, 90, 12), Wraps = true, MinFontSize = 20,
    };

    private readonly Image card, newBadge;

    /// <summary>What was explained in this level.</summary>
    private readonly HashSet<AdviceTopic> shownTopics = [];

    /// <summary>The board that was looked over, and what is new on it.</summary>
    private FieldBoard? checkedBoard;

    private AdviceTopic[] newTopics = [];
    private AdviceTopic? currentTopic;
    private int nextIndex;
    private float secondsLeft;

    private AdviceBar(LevelManager manager)
    {
        this.manager = manager;
        newBadge = new Image("seal", "seal_red")
        {
            Anchor = Anchor.Left, Offset = (2, -4), Size = (74, 74), Rotation = 10,
            Children = [new Label("تازه", TextStyles.PinkTitle with { Size = 23, Outline = 3 })],
            Components = [new PulseAnimation { MaxScale = 1.12f }],
        };
        // On a cell, as on the board: sugar and wire can't be seen on yellow.
        var cell = new Image("cell", Skin.Tray.SpriteName) { Anchor = Anchor.Right, Offset = (-8, -3), Size = (74, 66), Children = [icon] };
        card = new Image("Guide", Skin.MyRow.SpriteName)
        {
            Active = false, Anchor = Anchor.Bottom, Offset = (0, -1), Size = (708, 78), Children = [cell, adviceLabel, newBadge],
        };
    }

    private static Store Store => World.Current.Store;

    /// <summary>An armed booster and a stuck board have their own line in this place; a lesson or an escape needs no second voice.</summary>
    private bool CanShow =>
        manager is { PlayState: { State: GameState.Playing, IsBoosterArmed: false }, IsStuck: false, chalesh_fararZur_Active: false }
        && manager.field?.Get<SwipeLesson>() == null;

    public static void Build(LevelSceneContext stage)
    {
        var guide = new AdviceBar(stage.Manager);
        stage.Manager.WinStarted.Add(_ => guide.SaveShownTopics());
        stage.Manager.Level!.Add(new Canvas("CanvasGuide", Layers.LevelPanel, 1)
        {
            Touchable = false, Children = [guide.card], Components = [guide],
        });
    }

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += ResetForLevel;
        LevelManager.OnTurnEnd += OnTurnEnded;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= ResetForLevel;
        LevelManager.OnTurnEnd -= OnTurnEnded;
    }

    public void Update()
    {
        if (manager.field is { } played && played != checkedBoard) FindNewTopics(played);
        card.Active = newTopics.Length > 0 && CanShow && TryUpdateTopic();
    }

    private bool TryUpdateTopic()
    {
        if ((secondsLeft -= World.Current.Clock.DeltaTime) > 0) return currentTopic != null;
        secondsLeft = SecondsPerTopic;
        var last = currentTopic;
        currentTopic = NextTopic();
        if (currentTopic != null && currentTopic != last) ShowTopic(currentTopic);
        return currentTopic != null;
    }

    private void ShowTopic(AdviceTopic sight)
    {
        shownTopics.Add(sight);
        icon.Sprite = World.Current.Assets.Sprite(sight.SpriteName);
        adviceLabel.Text = sight.Advice;
        newBadge.Active = !IsKnown(sight);
        card.Pulse(0.02f, 0.3f);
    }

    private AdviceTopic? NextTopic()
    {
        for (var tries = 0; tries < newTopics.Length; tries++)
        {
            var next = newTopics[nextIndex++ % newTopics.Length];
            if (!IsHidden(next)) return next;
        }
        return null;
    }

    /// <summary>It lies below a cloth, has gone, or was said of what is over.</summary>
    private bool IsHidden(AdviceTopic sight)
    {
        if (AdviceTopics.IsSpecialPiece(sight)) return !IsOnBoard(sight);
        if (sight.IsStillRelevant is { } isLeft) return !isLeft(manager);
        if (!checkedBoard.Exists() || checkedBoard.Get<MechanicBoard>() is not { } objects) return false;
        var wasThere = false;
        foreach (var placed in checkedBoard.fieldData.mechanics)
        {
            if (!AdviceTopics.IsAbout(placed, sight)) continue;
            // Birds that are free still have to come to the exit, as the advice says, and so does a turtle.
            if (placed.definition!.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling && objects.Birds.Count > 0) return false;
            wasThere = true;
        }
        for (var i = 0; i < objects.Instances.Count; i++)
        {
            var one = objects.Instances[i];
            if (AdviceTopics.IsAbout(one.Placement, sight) && !one.ProtectedByCover && (!one.IsComplete || one.NeedsBottomExit)) return false;
        }
        return wasThere;
    }

    private bool IsOnBoard(AdviceTopic special)
    {
        if (!checkedBoard.Exists()) return false;
        foreach (var cell in checkedBoard.squaresArray)
        {
            if (cell.Item is { } piece && AdviceTopics.TopicFor(piece) == special) return true;
        }
        return false;
    }

    private void ResetForLevel()
    {
        shownTopics.Clear();
        checkedBoard = null;
    }

    private void FindNewTopics(FieldBoard played)
    {
        checkedBoard = played;
        var level = manager.levelData!;
        var owned = Boosters.InPlay.Where(booster => booster.Kind != level.UselessBooster && Boosters.Count(booster.Kind) > 0).Select(AdviceTopics.TopicFor);
        newTopics = [.. AdviceTopics.TopicsOn(level, played.fieldData).Concat(owned).Where(IsNew)];
        StartAtTopic(0);
    }

    private static bool IsKnown(AdviceTopic sight) => Store.Has(sight.Key);

    private bool IsNew(AdviceTopic sight) => (sight.IsAlwaysShown || !IsKnown(sight)) && !shownTopics.Contains(sight);

    /// <summary>Gives the word to one of the news at once.</summary>
    private void StartAtTopic(int first)
    {
        currentTopic = null;
        nextIndex = first;
        secondsLeft = 0;
    }

    private void OnTurnEnded()
    {
        if (currentTopic != null && IsHidden(currentTopic)) secondsLeft = 0;
        FindNewSpecialPieces();
    }

    /// <summary>The first of its kind has the word at once: the next move may take it away.</summary>
    private void FindNewSpecialPieces()
    {
        if (HandTutorial.IsCompleted || !checkedBoard.Exists()) return;
        foreach (var cell in checkedBoard.squaresArray)
        {
            if (cell.Item is not { } piece || AdviceTopics.TopicFor(piece) is not { } sight || newTopics.Contains(sight) || !IsNew(sight)) continue;
            newTopics = [.. newTopics, sight];
            StartAtTopic(newTopics.Length - 1);
        }
    }

    /// <summary>Saved with the win.</summary>
    private void SaveShownTopics()
    {
        foreach (var sight in shownTopics) Store.Set(sight.Key, 1);
    }
}
