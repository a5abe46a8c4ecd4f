using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Shows the icon of one goal during a level, and how much the goal still requires.</summary>
public sealed class TargetGUI : Component, IUpdate
{
    private const float CheckMarkUpdateSeconds = 0.2f, IconPulseSeconds = 0.23f;

    private static readonly PerWorldValue<List<TargetGUI>> allWidgets = new(() => []);

    private int lastDisplayedCount = int.MinValue;
    private Coroutine? goalObjectPulseCoroutine;

    /// <summary>The time at which the icon began to pulse because a piece arrived. Null if the icon isn't pulsing.</summary>
    private double? iconPulseStartTime;

    public static IReadOnlyList<TargetGUI> AllWidgets => allWidgets.Value;

    public Image? image { get; init; }
    public Label? text { get; init; }

    /// <summary>The mark for a goal that is met. <see cref="uncheck"/> is the mark for a goal that was missed.</summary>
    public SceneObject? check { get; init; }

    public SceneObject? uncheck { get; init; }
    public TargetCounter? subTargetContainer { get; private set; }

    public void SetSprite(Sprite? sprite)
    {
        if (image != null) image.Sprite = sprite;
    }

    public void BindTargetGUI(TargetCounter counter)
    {
        lastDisplayedCount = int.MinValue;
        subTargetContainer = counter;
        goalObjectPulseCoroutine?.Stop();
        counter.BindGUI(this);
        ShowRemainingCount(counter.GetCount(false));
    }

    /// <summary>Makes an object pulse every few seconds to show what the goal requires, for example a star in the score bar.</summary>
    public void PulseObjectRegularly(SceneObject goalObject)
    {
        goalObjectPulseCoroutine = RunCoroutine(Pulse(goalObject));

        static IEnumerator Pulse(SceneObject goalObject)
        {
            while (goalObject.Exists())
            {
                yield return Wait.Seconds(5);
                if (goalObject.Exists()) yield return goalObject.Pulse(0.2f, 0.8f).Repeat(2);
            }
        }
    }

    public static Vector2 GetTargetGUIPosition(string iconName)
    {
        var widget = allWidgets.Value.FirstOrDefault(icon => icon.Object.IsActiveInHierarchy && icon.image?.Sprite?.Name == iconName)
            ?? allWidgets.Value.FirstOrDefault();
        return widget == null ? Vector2.Zero : MechanicTargetAnchor.Position(widget, Vector2.Zero);
    }

    public void StartIconPulse() => iconPulseStartTime = World.Current.Clock.GameTime;

    private void UpdateIconPulse()
    {
        if (image == null || iconPulseStartTime is not { } startTime) return;
        var progress = MathF.Min((float)(World.Current.Clock.GameTime - startTime) / IconPulseSeconds, 1);
        image.Scale = new Vector2(1 + 0.18f * MathF.Sin(progress * MathF.PI));
        if (progress == 1) iconPulseStartTime = null;
    }

    protected override void OnCreated() => allWidgets.Value.Add(this);

    protected override void OnDestroyed() => allWidgets.Value.Remove(this);

    protected override void OnEnabled()
    {
        lastDisplayedCount = int.MinValue;
        ShowMetOrMissedMark(isMet: false, isMissed: false);
        RunCoroutine(Check());
    }

    public void Update()
    {
        UpdateIconPulse();
        if (text == null || subTargetContainer is not { } counter) return;
        var count = GetDisplayedCount(counter);
        if (count == lastDisplayedCount) return;
        ShowRemainingCount(count);
        if (count < 1) ShowMetOrMissedMark(isMet: true, isMissed: false);
    }

    /// <summary>Returns the number to display for the goal. Pieces that are flying to the icon are subtracted only when they arrive.</summary>
    private int GetDisplayedCount(TargetCounter counter) => counter.GetCount(true) + FlyToGoalEffects.CountSpritesFlyingTo(this);

    private void ShowRemainingCount(int count)
    {
        lastDisplayedCount = count;
        if (text == null) return;
        if (count > 0) text.SetText($"{count}");
        text.Active = count > 0;
    }

    private void ShowMetOrMissedMark(bool isMet, bool isMissed)
    {
        var hasJustBeenMet = isMet && check is { Active: false } && LevelManager.GetGameStatus == GameState.Playing;
        if (check != null) check.Active = isMet;
        if (hasJustBeenMet) PlayGoalReachedEffect();
        if (uncheck != null) uncheck.Active = isMissed;
    }

    private void PlayGoalReachedEffect()
    {
        check!.Pulse(0.9f, 0.4f);
        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.star.FirstOrDefault());
    }

    private IEnumerator Check()
    {
        while (true)
        {
            if (subTargetContainer is { } counter && LevelManager.THIS.Exists())
            {
                var count = GetDisplayedCount(counter);
                if (count < 1) ShowRemainingCount(0);
                ShowMetOrMissedMark(isMet: count < 1, isMissed: count >= 1 && LevelManager.GetGameStatus is GameState.PreFailed or GameState.GameOver);
            }
            yield return Wait.Seconds(CheckMarkUpdateSeconds);
        }
    }
}
