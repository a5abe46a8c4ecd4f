using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Feedback;

public class HapticsTests
{
    /// <summary>Remembers what it was told to play.</summary>
    private sealed class HapticsRecorder : IHapticsMe
    {
        public List<HapticIdMe> PlayedHaptics { get; } = [];
        public int StopCount { get; private set; }
        public bool IsSupported => true;
        public void Play(HapticPresetMe preset, float strength) => PlayedHaptics.Add(preset.id);
        public void Stop() => StopCount++;
    }

    private static (World World, HapticsRecorder Hand) CreateWorld()
    {
        var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures | AssetMode.Strict) });
        using var _ = world.Enter();
        var hand = new HapticsRecorder();
        HapticsManagerMe.EnsureInstance().impl = hand;
        return (world, hand);
    }

    [Fact]
    public void Impacts_are_felt_even_when_nothing_else_of_the_layer_is_on()
    {
        var (world, hand) = CreateWorld();
        using (world)
        {
            using var _ = world.Enter();
            DestructionJuice.Settings = null;
            Assert.Equal(JuiceImpact.Neutral, DestructionJuice.Impact(null, false, JuiceImpactKind.Bomb, 1));
            DestructionJuice.Impact(null, true, JuiceImpactKind.Bomb, 1);
            Assert.Equal([HapticIdMe.PowerUp, HapticIdMe.Combo], hand.PlayedHaptics);

            PowerUpTrial.Settings = new PowerUpTrialSettings { enableHaptics = false };
            world.Run(1);
            HapticsGameplayMe.Pulse(HapticIdMe.Combo);
            Assert.Equal(2, hand.PlayedHaptics.Count);
        }
    }

    [Theory]
    [InlineData(HapticIdMe.Combo, 0.05, HapticIdMe.Combo, false, false)]
    [InlineData(HapticIdMe.Combo, 0.1, HapticIdMe.PowerUp, false, false)]
    [InlineData(HapticIdMe.Combo, 0.2, HapticIdMe.PowerUp, true, false)]
    [InlineData(HapticIdMe.Combo, 0.01, HapticIdMe.BigWin, true, true)]
    [InlineData(HapticIdMe.BigWin, 0.1, HapticIdMe.Fail, false, false)]
    public void Only_what_matters_more_cuts_in(HapticIdMe first, double later, HapticIdMe second, bool accepted, bool interrupts)
    {
        var gate = new HapticPlaybackGateMe();
        Assert.True(gate.TryAccept(first, 10, HapticsManagerMe.Priority(first), 150, 60, out _));
        Assert.Equal(accepted, gate.TryAccept(second, 10 + later, HapticsManagerMe.Priority(second), 150, 60, out var cuts));
        Assert.Equal(interrupts, cuts);
    }

    [Fact]
    public void Strength_is_rounded_but_never_to_nothing()
    {
        HapticStepMe[] steps = [new(100, 1, 50), new(80, 0.001f, 0)];
        Assert.Equal([new(100, 178), new(50, 0), new(80, 1)], HapticWaveformMe.Build(steps, 0.7f));
        Assert.Empty(HapticWaveformMe.Build([new(100, 0, 50), new(0, 1, 0)], 1));
        Assert.Equal(230, HapticWaveformMe.DurationMs(steps));
    }

    [Fact]
    public void The_switch_is_kept_and_stops_what_runs()
    {
        var (world, hand) = CreateWorld();
        using (world)
        {
            using var _ = world.Enter();
            var manager = HapticsManagerMe.I!;
            manager.SetEnabled(false);
            manager.Play(HapticIdMe.BigWin);
            Assert.Equal((0, 1, 0), (hand.PlayedHaptics.Count, hand.StopCount, world.Store.Int("haptics_enabled_me", 1)));

            manager.Object.Destroy();
            Assert.False(HapticsManagerMe.EnsureInstance().IsEnabled);
        }
    }

    private sealed class RumbleRecorder : Platform
    {
        public List<(float, float)> Rumbles { get; } = [];
        public override bool CanRumble => true;
        public override void Rumble(float strength, float seconds) => Rumbles.Add((strength, seconds));
    }

    [Fact]
    public void A_controller_gets_the_steps_one_after_another()
    {
        var (world, _) = CreateWorld();
        using (world)
        {
            using var inside = world.Enter();
            var pad = new RumbleRecorder();
            world.Platform = pad;
            HapticsManagerMe.I!.impl = HapticsManagerMe.I.Get<ControllerHapticsMe>();
            HapticsManagerMe.I.Play(HapticIdMe.Combo);
            Assert.Single(pad.Rumbles);
            world.Run(0.5f);
            Assert.Equal([0.05f, 0.03f, 0.06f], pad.Rumbles.Select(static shake => shake.Item2));
        }
    }

    [Fact]
    public void The_pause_offers_them_while_there_is_a_controller_and_has_room_for_just_that()
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.BoardText}\n").Start();
        game.Tap("btn_setting_gamPlay").World.Run(1);
        var (window, row) = game.Do(() => ((Window)game.World.Scenes.Find("Settings")!, (Element)game.World.Scenes.Find("Vibration")!));
        Assert.False(row.ActiveInHierarchy);
        var before = window.Height;
        game.World.Platform = new RumbleRecorder();
        game.World.Run(0.1f);
        Assert.True(row.ActiveInHierarchy);
        Assert.InRange(window.Height - before, row.Height, row.Height + 20);
    }
}
