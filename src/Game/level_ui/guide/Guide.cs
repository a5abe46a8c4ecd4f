using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.LevelUi;

/// <summary>
/// A line below the board says what to do with what is new on it. Several take turns. A thing is new until a level has
/// been won in which it was explained; special pieces are until their lessons are over. A riddle says each time that it is one.
/// </summary>
public sealed class Guide : Component, IUpdate
{
    private const float SecondsEach = 6;

    private readonly LevelManager manager;
    private readonly Image picture = new("picture") { Size = (54, 54), KeepAspect = true };
    private readonly Label advice = new("txt_advice", "", Type.Body with { Size = 27 })
    {
        Anchor = Anchor.Stretch, Margin = new(86, 5, 90, 12), Wraps = true, SmallestSize = 20,
    };

    private readonly Image card, seal;

    /// <summary>What was explained in this level.</summary>
    private readonly HashSet<Sight> told = [];

    /// <summary>The board that was looked over, and what is new on it.</summary>
    private FieldBoard? board;

    private Sight[] news = [];
    private Sight? now;
    private int turn;
    private float secondsLeft;

    private Guide(LevelManager manager)
    {
        this.manager = manager;
        seal = new Image("seal", "seal_red")
        {
            Anchor = Anchor.Left, Offset = (2, -4), Size = (74, 74), Rotation = 10,
            Children = [new Label("تازه", Type.PinkTitle with { Size = 23, Outline = 3 })],
            Components = [new Breathing { To = 1.12f }],
        };
        // On a cell, as on the board: sugar and wire can't be seen on yellow.
        var cell = new Image("cell", Skin.Tray.Picture) { Anchor = Anchor.Right, Offset = (-8, -3), Size = (74, 66), Children = [picture] };
        card = new Image("Guide", Skin.MyRow.Picture)
        {
            Active = false, Anchor = Anchor.Bottom, Offset = (0, -1), Size = (708, 78), Children = [cell, advice, seal],
        };
    }

    private static Store Store => World.Current.Store;

    /// <summary>An armed booster and a stuck board have their own line in this place; a lesson or an escape needs no second voice.</summary>
    private bool HasTheWord =>
        manager is { Now: { State: GameState.Playing, IsArmed: false }, IsStuck: false, chalesh_fararZur_Active: false }
        && manager.field?.Get<SwipeLesson>() == null;

    public static void Join(LevelStage stage)
    {
        var guide = new Guide(stage.Manager);
        stage.Manager.Winning.Add(_ => guide.Remember());
        stage.Manager.Level!.Add(new Canvas("CanvasGuide", Layers.LevelPanel, 1)
        {
            Touchable = false, Children = [guide.card], Components = [guide],
        });
    }

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += Forget;
        LevelManager.OnTurnEnd += LookAgain;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= Forget;
        LevelManager.OnTurnEnd -= LookAgain;
    }

    public void Update()
    {
        if (manager.field is { } played && played != board) LookOver(played);
        card.Active = news.Length > 0 && HasTheWord && IsTelling();
    }

    private bool IsTelling()
    {
        if ((secondsLeft -= World.Current.Clock.DeltaTime) > 0) return now != null;
        secondsLeft = SecondsEach;
        var last = now;
        now = NextInSight();
        if (now != null && now != last) Tell(now);
        return now != null;
    }

    private void Tell(Sight sight)
    {
        told.Add(sight);
        picture.Sprite = World.Current.Assets.Sprite(sight.Picture);
        advice.Text = sight.Advice;
        seal.Active = !IsKnown(sight);
        card.Pulse(0.02f, 0.3f);
    }

    private Sight? NextInSight()
    {
        for (var tries = 0; tries < news.Length; tries++)
        {
            var next = news[turn++ % news.Length];
            if (!IsHidden(next)) return next;
        }
        return null;
    }

    /// <summary>It lies below a cloth, has gone, or was said of what is over.</summary>
    private bool IsHidden(Sight sight)
    {
        if (Sights.IsPiece(sight)) return !IsOnBoard(sight);
        if (sight.IsLeft is { } isLeft) return !isLeft(manager);
        if (!board.Exists() || board.Get<MechanicBoard>() is not { } objects) return false;
        var wasThere = false;
        foreach (var placed in board.fieldData.mechanics)
        {
            if (!Sights.Shows(placed, sight)) continue;
            // Birds that are free still have to come to the exit, as the advice says, and so does a turtle.
            if (placed.definition!.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling && objects.Birds.Count > 0) return false;
            wasThere = true;
        }
        for (var i = 0; i < objects.Instances.Count; i++)
        {
            var one = objects.Instances[i];
            if (Sights.Shows(one.Placement, sight) && !one.ProtectedByCover && (!one.IsComplete || one.NeedsBottomExit)) return false;
        }
        return wasThere;
    }

    private bool IsOnBoard(Sight special)
    {
        if (!board.Exists()) return false;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { } piece && Sights.Of(piece) == special) return true;
        }
        return false;
    }

    private void Forget()
    {
        told.Clear();
        board = null;
    }

    private void LookOver(FieldBoard played)
    {
        board = played;
        var level = manager.levelData!;
        var owned = Boosters.InPlay.Where(booster => booster.Kind != level.UselessBooster && Boosters.Count(booster.Kind) > 0).Select(Sights.Of);
        news = [.. Sights.On(level, played.fieldData).Concat(owned).Where(IsNew)];
        Begin(0);
    }

    private static bool IsKnown(Sight sight) => Store.Has(sight.Key);

    private bool IsNew(Sight sight) => (sight.IsToldAlways || !IsKnown(sight)) && !told.Contains(sight);

    /// <summary>Gives the word to one of the news at once.</summary>
    private void Begin(int first)
    {
        now = null;
        turn = first;
        secondsLeft = 0;
    }

    private void LookAgain()
    {
        if (now != null && IsHidden(now)) secondsLeft = 0;
        LookForSpecials();
    }

    /// <summary>The first of its kind has the word at once: the next move may take it away.</summary>
    private void LookForSpecials()
    {
        if (HandTutorial.AreOver || !board.Exists()) return;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || Sights.Of(piece) is not { } sight || news.Contains(sight) || !IsNew(sight)) continue;
            news = [.. news, sight];
            Begin(news.Length - 1);
        }
    }

    /// <summary>Saved with the win.</summary>
    private void Remember()
    {
        foreach (var sight in told) Store.Set(sight.Key, 1);
    }
}
