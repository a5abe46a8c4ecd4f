using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>The icon and the number of one goal in the level's panel.</summary>
public sealed class TargetGUI : Component, IUpdate
{
    private const float CheckIntervalSeconds = 0.2f, IconPulseSeconds = 0.23f;

    private static readonly WorldLocal<List<TargetGUI>> all = new(() => []);

    private int lastDisplayedCount = int.MinValue;
    private Coroutine? pulseCoroutine;

    /// <summary>When something came home, while the icon still moves.</summary>
    private double? iconPulseStart;

    public static IReadOnlyList<TargetGUI> All => all.Value;

    public Image? image { get; init; }
    public Label? text { get; init; }

    /// <summary>Shown when the goal is met, and when it was missed.</summary>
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
        pulseCoroutine?.Stop();
        counter.BindGUI(this);
        ShowCount(counter.GetCount(false));
    }

    /// <summary>Shows elsewhere what the goal is about: that pulses now and then.</summary>
    public void PulseRegularly(SceneObject thing)
    {
        pulseCoroutine = RunCoroutine(Pulse(thing));

        static IEnumerator Pulse(SceneObject thing)
        {
            while (thing.Exists())
            {
                yield return Wait.Seconds(5);
                if (thing.Exists()) yield return thing.ScaleTo(1.2f, 0.4f).Repeat(4, pingPong: true);
            }
        }
    }

    /// <summary>The place of the goal with this icon; of any goal when there is none.</summary>
    public static Vector2 GetTargetGUIPosition(string name)
    {
        var gui = all.Value.FirstOrDefault(one => one.Object.ActiveInHierarchy && one.image?.Sprite?.Name == name) ?? all.Value.FirstOrDefault();
        return gui == null ? Vector2.Zero : MechanicTargetAnchor.Position(gui, Vector2.Zero);
    }

    /// <summary>Something has come home: the icon swells for a moment.</summary>
    public void StartIconPulse() => iconPulseStart = World.Current.Clock.Time;

    private void UpdateIconPulse()
    {
        if (image == null || iconPulseStart is not { } since) return;
        var share = MathF.Min((float)(World.Current.Clock.Time - since) / IconPulseSeconds, 1);
        image.Scale = new Vector2(1 + 0.18f * MathF.Sin(share * MathF.PI));
        if (share == 1) iconPulseStart = null;
    }

    protected override void OnCreated() => all.Value.Add(this);

    protected override void OnDestroyed() => all.Value.Remove(this);

    protected override void OnEnabled()
    {
        lastDisplayedCount = int.MinValue;
        ShowCheckMarks(met: false, missed: false);
        RunCoroutine(Check());
    }

    public void Update()
    {
        UpdateIconPulse();
        if (text == null || subTargetContainer is not { } counter) return;
        var count = CountToShow(counter);
        if (count == lastDisplayedCount) return;
        ShowCount(count);
        if (count < 1) ShowCheckMarks(met: true, missed: false);
    }

    /// <summary>The goal counts at once; its number waits until the picture has come home.</summary>
    private int CountToShow(TargetCounter counter) => counter.GetCount(true) + FlyToGoalEffects.CountFlyingTo(this);

    private void ShowCount(int count)
    {
        lastDisplayedCount = count;
        if (text == null) return;
        if (count > 0) text.SetText($"{count}");
        text.Active = count > 0;
    }

    private void ShowCheckMarks(bool met, bool missed)
    {
        var isNews = met && check is { Active: false } && LevelManager.GetGameStatus == GameState.Playing;
        if (check != null) check.Active = met;
        if (isNews) PlayGoalReached();
        if (uncheck != null) uncheck.Active = missed;
    }

    private void PlayGoalReached()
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
                var count = CountToShow(counter);
                if (count < 1) ShowCount(0);
                ShowCheckMarks(met: count < 1, missed: count >= 1 && LevelManager.GetGameStatus is GameState.PreFailed or GameState.GameOver);
            }
            yield return Wait.Seconds(CheckIntervalSeconds);
        }
    }
}
