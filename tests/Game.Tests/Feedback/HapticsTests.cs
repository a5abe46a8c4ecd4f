/*
 * Checks vibration from the impact that asks for it to the device that plays it. Most tests swap
 * the manager's output for a recorder, so that requests can be counted without hardware; the gate
 * and the waveform are tested on their own as plain calculations. The manager belongs to a World,
 * which must be entered before the manager is used. The controller tests replace the world's
 * Platform instead, because that is where gamepad support is asked for.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Feedback;

public class HapticsTests
{
    private sealed class HapticsRecorder : IHapticsMe
    {
        public List<HapticIdMe> PlayedHaptics { get; } = [];
        public int StopCallCount { get; private set; }
        public bool IsSupported => true;
        public void Play(HapticPresetMe preset, float strength) => PlayedHaptics.Add(preset.id);
        public void Stop() => StopCallCount++;
    }

    /// <summary>
    /// The world is entered only while the recorder is installed, and that scope ends on return.
    /// The caller must enter the world again and is the one to dispose it.
    /// </summary>
    private static (World World, HapticsRecorder Recorder) CreateWorldWithRecorder()
    {
        var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages | AssetLoadingMode.ThrowIfMissing) });
        using var _ = world.Enter();
        var recorder = new HapticsRecorder();
        HapticsManagerMe.EnsureInstance().impl = recorder;
        return (world, recorder);
    }

    [Fact]
    public void Impacts_cause_vibration_even_when_the_visual_effects_are_off()
    {
        var (world, recorder) = CreateWorldWithRecorder();
        using (world)
        {
            using var _ = world.Enter();
            DestructionJuice.Settings = null;
            // Without settings the visual answer is Neutral, yet the vibration is requested all
            // the same. The second argument decides which: false gives PowerUp, true gives Combo.
            Assert.Equal(JuiceImpact.Neutral, DestructionJuice.Impact(null, false, JuiceImpactKind.Bomb, 1));
            DestructionJuice.Impact(null, true, JuiceImpactKind.Bomb, 1);
            Assert.Equal([HapticIdMe.PowerUp, HapticIdMe.Combo], recorder.PlayedHaptics);

            PowerUpTrial.Settings = new PowerUpTrialSettings { enableHaptics = false };
            // A second passes so that the next pulse can't be turned away merely for following the
            // last Combo too closely. The count staying at 2 is then due to enableHaptics.
            world.RunForSeconds(1);
            HapticsGameplayMe.Pulse(HapticIdMe.Combo);
            Assert.Equal(2, recorder.PlayedHaptics.Count);
        }
    }

    /// <summary>
    /// A PowerUp 0.1 seconds after a Combo is refused, while at 0.2 seconds it is accepted and
    /// there is nothing left to interrupt. BigWin gets through after 0.01 seconds because it ranks
    /// higher. An equal or lower rank has to wait, as the Combo and Fail cases show.
    /// </summary>
    [Theory]
    [InlineData(HapticIdMe.Combo, 0.05, HapticIdMe.Combo, false, false)]
    [InlineData(HapticIdMe.Combo, 0.1, HapticIdMe.PowerUp, false, false)]
    [InlineData(HapticIdMe.Combo, 0.2, HapticIdMe.PowerUp, true, false)]
    [InlineData(HapticIdMe.Combo, 0.01, HapticIdMe.BigWin, true, true)]
    [InlineData(HapticIdMe.BigWin, 0.1, HapticIdMe.Fail, false, false)]
    public void Only_a_more_important_vibration_interrupts_the_current_one(
        HapticIdMe first, double secondsLater, HapticIdMe second, bool isAccepted, bool isInterruptionExpected)
    {
        var gate = new HapticPlaybackGateMe();
        Assert.True(gate.TryAccept(first, 10, HapticsManagerMe.Priority(first), 150, 60, out _));
        Assert.Equal(isAccepted, gate.TryAccept(second, 10 + secondsLater, HapticsManagerMe.Priority(second), 150, 60, out var hasInterrupted));
        Assert.Equal(isInterruptionExpected, hasInterrupted);
    }

    [Fact]
    public void Vibration_strength_is_rounded_but_never_down_to_zero()
    {
        HapticStepMe[] steps = [new(100, 1, 50), new(80, 0.001f, 0)];
        // The pause of 50 becomes a step of its own with strength 0. A strength of 0.001 × 0.7
        // would round to nothing, but comes out as 1, so a step that was meant to be felt remains.
        Assert.Equal([new(100, 178), new(50, 0), new(80, 1)], HapticWaveformMe.Build(steps, 0.7f));
        // Steps without strength or without length leave nothing to play, and the result is empty
        // rather than a lone pause.
        Assert.Empty(HapticWaveformMe.Build([new(100, 0, 50), new(0, 1, 0)], 1));
        // The pauses count too: 100 + 50 + 80 + 0 = 230.
        Assert.Equal(230, HapticWaveformMe.DurationMs(steps));
    }

    [Fact]
    public void Turning_vibration_off_is_saved_and_stops_the_current_vibration()
    {
        var (world, recorder) = CreateWorldWithRecorder();
        using (world)
        {
            using var _ = world.Enter();
            var manager = HapticsManagerMe.I!;
            manager.SetEnabled(false);
            manager.Play(HapticIdMe.BigWin);
            // The default passed to GetInt is 1, so reading 0 proves that the choice was written
            // and not merely missing.
            Assert.Equal((0, 1, 0), (recorder.PlayedHaptics.Count, recorder.StopCallCount, world.Storage.GetInt("haptics_enabled_me", 1)));

            // The manager's object is destroyed so that EnsureInstance can't rely on its state:
            // the choice must come back from storage.
            manager.Object.Destroy();
            Assert.False(HapticsManagerMe.EnsureInstance().IsEnabled);
        }
    }

    private sealed class RumbleRecorder : Platform
    {
        public List<(float, float)> Rumbles { get; } = [];
        public override bool CanVibrateGamepad => true;
        public override void VibrateGamepad(float strength, float seconds) => Rumbles.Add((strength, seconds));
    }

    [Fact]
    public void A_controller_plays_the_steps_of_a_vibration_one_after_another()
    {
        var (world, _) = CreateWorldWithRecorder();
        using (world)
        {
            using var worldScope = world.Enter();
            var recorder = new RumbleRecorder();
            world.Platform = recorder;
            // Here the real controller output takes the recorder's place, and the platform below
            // it does the recording.
            HapticsManagerMe.I!.impl = HapticsManagerMe.I.Get<GameControllerVibration>();
            HapticsManagerMe.I.Play(HapticIdMe.Combo);
            // Play itself starts only the first step. The other two follow as the world's time
            // runs, so they appear only after RunForSeconds.
            Assert.Single(recorder.Rumbles);
            world.RunForSeconds(0.5f);
            Assert.Equal([0.05f, 0.03f, 0.06f], recorder.Rumbles.Select(static rumble => rumble.Item2));
        }
    }

    [Fact]
    public void The_pause_window_offers_vibration_only_while_a_controller_is_connected()
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}\n").Start();
        game.Tap("btn_setting_gamPlay").World.RunForSeconds(1);
        // Both objects are looked up before a controller exists, so the search must also find the
        // row while it is hidden.
        var (window, vibrationRow) = game.RunInWorld(
            () => ((Window)game.World.Scenes.FindObject("Settings")!, (Element)game.World.Scenes.FindObject("Vibration")!));
        Assert.False(vibrationRow.IsActiveInHierarchy);
        var heightBefore = window.Height;
        // The platform changes while the window is open: the row has to appear without reopening
        // it, and the window grows by the row's height plus at most 20 for spacing.
        game.World.Platform = new RumbleRecorder();
        game.World.RunForSeconds(0.1f);
        Assert.True(vibrationRow.IsActiveInHierarchy);
        Assert.InRange(window.Height - heightBefore, vibrationRow.Height, vibrationRow.Height + 20);
    }
}
