/*
 * Checks each requested vibration against the player's setting, the state of the app and the
 * priority gate, then hands it to the device. EnsureInstance creates the manager together with its
 * device under the persistent root, and OnCreated registers it, loads the setting and binds the
 * win and lose events. Whatever silences the game also resets the gate, so the device and the gate
 * stay in step.
 */
namespace Tarnvik.Feedback;

/// <summary>Plays all vibrations of the game. The same instance is used in all scenes.</summary>
public sealed class HapticsManagerMe : Component
{
    private const string PREF_KEY = "haptics_enabled_me";
    private const string LibrarySettingsPath = "BrenmarPowerTrial/HapticsLibrary";

    private static readonly PerWorldValue<HapticsManagerMe?> currentManager = new();

    private readonly HapticPlaybackGateMe gate = new();
    private readonly OptionalSettingsFile<HapticsLibraryMe> library = new(LibrarySettingsPath);
    private bool paused, unfocused;

    public static HapticsManagerMe? I => currentManager.Value.NullIfDestroyed();

    /// <summary>The device that vibrates, such as a game controller.</summary>
    public IHapticsMe? impl { get; set; }

    /// <summary>The overall strength of vibrations, from 0 to 1.</summary>
    public float strength { get; init; } = 0.7f;

    public bool IsEnabled { get; private set; }

    public static HapticsManagerMe EnsureInstance()
    {
        if (I is { } present) return present;
        var device = new GameControllerVibration();
        var manager = new HapticsManagerMe { impl = device };
        World.Current.Scenes.PersistentRoot.Add(new SceneObject("HapticsManagerMe") { Components = [device, manager] });
        return manager;
    }

    /// <summary>
    /// The choice is saved at once, and switching off also ends a running vibration.
    /// </summary>
    public void SetEnabled(bool isEnabled)
    {
        IsEnabled = isEnabled;
        World.Current.Storage.Set(PREF_KEY, isEnabled ? 1 : 0);
        World.Current.Storage.TrySave();
        if (!isEnabled) StopAllFeedback();
    }

    public void Play(HapticIdMe id)
    {
        if (!IsEnabled || paused || unfocused || !IsActive || strength <= 0 || impl is not { IsSupported: true } device) return;
        // Presets without any strength are dropped before the gate, which would otherwise start a
        // cooldown and block others for a silent vibration.
        if (library.Value?.Get(id) is not { } preset || HapticWaveformMe.Build(preset.steps, strength).Length == 0) return;
        var now = World.Current.Clock.RealTime;
        // Accepting records the time and priority, so this must be the last check before playing.
        if (!gate.TryAccept(id, now, Priority(id), HapticWaveformMe.DurationMs(preset.steps), library.Value.cooldownMs, out var interrupts)) return;
        if (interrupts) device.Stop();
        device.Play(preset, strength);
    }

    public void StopAllFeedback()
    {
        // Forgets cooldowns and priority too, so the next vibration isn't held back by one that
        // was cut off.
        impl?.Stop();
        gate.Reset();
    }

    /// <summary>
    /// The gate protects vibrations from 80 for at least 320 ms, from 50 for 180 ms, and others for
    /// 120 ms. Equal priority doesn't interrupt.
    /// </summary>
    public static int Priority(HapticIdMe id) => id switch
    {
        HapticIdMe.BigWin => 100,
        HapticIdMe.Fail => 80,
        HapticIdMe.Combo => 50,
        HapticIdMe.PowerUp => 30,
        HapticIdMe.Match => 20,
        _ => 10,
    };

    protected override void OnCreated()
    {
        currentManager.Value = this;
        // Vibrations are on until the player has stored a choice.
        IsEnabled = World.Current.Storage.GetInt(PREF_KEY, 1) == 1;
        HapticsGameplayMe.Bind();
    }

    protected override void OnDisabled() => StopAllFeedback();

    protected override void OnPause(bool paused)
    {
        // Play refuses requests while this is set, and a stopped vibration doesn't resume
        // afterwards.
        this.paused = paused;
        if (paused) StopAllFeedback();
    }

    protected override void OnFocus(bool focused)
    {
        unfocused = !focused;
        if (unfocused) StopAllFeedback();
    }
}
