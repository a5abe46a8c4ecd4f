using System.Globalization;
using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>
/// The time bomb: a sweet that counts down the player's moves. If the countdown reaches 0, the level is lost, unless the player accepts an offer to continue.
/// </summary>
public sealed class itemTimeBomb : Item, IItemInterface
{
    private const int MinTurnsUntilExplosion = 10;
    private const int DefaultTurnsUntilExplosion = 15;
    private const float WarningPulseSeconds = 0.3f;

    /// <summary>Two digits are wider than the plate behind them, so a white outline keeps the number readable.</summary>
    private static readonly TextStyle timerTextStyle = new() { FontSize = 50, OutlineWidth = 4, OutlineColor = Color.White };
    private static readonly Color normalTimerColor = new(73 / 255f, 73 / 255f, 73 / 255f);
    private static readonly Color warningTimerColor = new(1, 0, 0);

    private TextRenderer? timerLabel;
    private bool initialized;

    /// <summary>The number of turns until the bomb explodes.</summary>
    public int timer { get; set; }
    public int startTimer { get; private set; }

    public static SceneObject CreateTimerLabel(SpriteRenderer bombRenderer)
    {
        var label = new TextRenderer { Style = timerTextStyle, Color = normalTimerColor };
        return new SceneObject("timer")
        {
            Position = new Vector2(-0.02f, -0.055f),
            Components = [label, new BindSortingOrder(bombRenderer, label, 1)],
        };
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        timerLabel = Object.FindComponentInSelfOrDescendants<TextRenderer>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LevelManager.OnTurnEnd += OnTurnEnd;
        if (initialized) return;
        var board = LevelManager.THIS.NullIfDestroyed()?.field;
        SetFreshTimer77(board == null ? DefaultTurnsUntilExplosion : board.fieldData.bombTimer);
    }

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= OnTurnEnd;
        base.OnDisabled();
    }

    public override void InitItem()
    {
        base.InitItem();
        RefreshTimer77();
    }

    public void SetFreshTimer77(int turns)
    {
        timer = startTimer = Math.Max(turns, MinTurnsUntilExplosion);
        initialized = true;
        RefreshTimer77();
    }

    public void SetTurnsLeft(int turns)
    {
        timer = turns;
        RefreshTimer77();
    }

    /// <summary>
    /// Shows the number of turns that are left. Also shows the label again, because an earlier explosion of this pooled bomb may have hidden it.
    /// </summary>
    public void RefreshTimer77()
    {
        if (timerLabel == null) return;
        timerLabel.Object.Active = true;
        timerLabel.Color = timer <= 1 ? warningTimerColor : normalTimerColor;
        UpdateTimer();
    }

    public void OnTurnEnd()
    {
        // A level can have several boards. Bombs on boards that aren't played yet don't count down.
        if (LevelManager.THIS is not { GameStatus: not GameState.RegenLevel } manager || manager.field != field) return;
        timer = Math.Max(timer - 1, 0);
        if (timer == 1) ShowLastTurnWarning();
        UpdateTimer();
    }

    private void ShowLastTurnWarning()
    {
        if (timerLabel is { } label)
        {
            label.Color = warningTimerColor;
            World.Current.Tweens.Start(WarningPulseSeconds, progress => label.Object.Scale = new Vector2(1 + 0.2f * progress), label.Object)
                .Repeat(4, reversesEverySecondRun: true);
        }
        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.timeOut);
    }

    private void UpdateTimer()
    {
        if (timerLabel != null) timerLabel.Text = timer.ToString(CultureInfo.InvariantCulture);
    }

    public void Destroy(Item? piece, Item? swapPartner)
    {
        var cell = square;
        cell?.DestroyBlock(false, MechanicImpact);
        if (cell is { type: SquareTypes.WireBlock }) StopDestroy();
        Audio.Play("explosion");
        BoardParticleEffects.Blast(Object.WorldPosition, 0, BoardParticleEffects.GetPieceColor(color));
        DestroyBehaviour();
    }

    /// <summary>Called when the level is lost because the countdown of this bomb has ended. Plays the explosion.</summary>
    public void ExlodeAnimation(bool flag, Action? onCompleted)
    {
        LevelManager.THIS.SetMovesOrSecondsLeft(0);
        if (anim != null) anim.Enabled = false;
        if (timerLabel != null) timerLabel.Object.Active = false;
        // Run the animation on the board, so that it ends when the player leaves the level. The bomb can't run it, because it becomes inactive too early.
        LevelManager.THIS.field!.RunCoroutine(new BombFailedAnimation(this).BombFailed(onCompleted));
    }
}
