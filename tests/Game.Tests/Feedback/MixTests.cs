/*
 * Records the game's sound output to memory and judges the samples, and checks which music plays
 * from level to level and whether muted volumes survive a scene change. The mix test steps the
 * game and the recorder in turn, so the start times of clips can be matched with positions in the
 * recording. It cuts the recording into moments of a fifth of a second and compares their
 * loudness.
 */
using System.Runtime.InteropServices;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Feedback;

/// <summary>What reaches the loudspeaker while a level is played and won.</summary>
public class MixTests
{
    /// <summary>
    /// Chunk counts samples, so a moment is 17640 of them: a fifth of a second at 44100 per second
    /// in two channels. The factor 5 that turns seconds into moment indexes depends on this.
    /// </summary>
    private const int HeaderSize = 44, BytesPerMoment = 2 * 44100 / 5;

    [Fact]
    public void The_win_stands_out_nothing_clips_and_nothing_falls_silent()
    {
        var begun = new List<(double At, string Clip)>();
        using var file = new MemoryStream();
        using var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(5)).Start();
        using var recorder = new MixRecorder(file) { SoundStarted = (at, clip, _) => begun.Add((at, clip.Name)) };
        game.World.Sound.Device = recorder;
        // The music was begun before anybody listened.
        game.Do(() => game.World.Sound.StopMusic(0));
        game.Do(() => game.World.Sound.PlayMusic("music_level_1", 0.8f, 0));
        Run(1);
        game.Do(() => game.Manager.RunCoroutine(game.World.AutoPlayModes["win"]()));
        // Waits at most 300 seconds of game time for the win; the ten seconds after it capture the
        // fanfare and the stars.
        for (var i = 0; i < 300 && game.State != GameState.Win; i++) Run(1);
        Run(10);

        var samples = MemoryMarshal.Cast<byte, short>(file.ToArray().AsSpan(HeaderSize)).ToArray();
        // The cast to int comes before Abs because Math.Abs throws for the lowest short. The lower
        // bound catches a recording that is almost silent.
        Assert.InRange(samples.Max(static sample => Math.Abs((int)sample)), 8000, 0.97 * short.MaxValue);
        // The root mean square of each moment, scaled to 0 to 1.
        double[] moments = [.. samples.Chunk(BytesPerMoment).Select(static part => Math.Sqrt(part.Average(static sample => (double)sample * sample)) / short.MaxValue)];
        Assert.All(moments.Skip(1), static moment => Assert.InRange(moment, 0.008, 1));

        // Single also demands that the fanfare starts exactly once. A start at 12.4 seconds would
        // give moment 62.
        var fanfare = 5 * begun.Single(static sound => sound.Clip == "complete_2").At;
        Assert.InRange(5 * begun.Last(static sound => sound.Clip == "star_1").At - fanfare, 0, 5);
        var match = 5 * begun.First(static sound => sound.Clip.StartsWith("destroy_", StringComparison.Ordinal)).At;
        // The loudest of 2.4 seconds of fanfare must exceed the loudest of 0.4 seconds around the
        // first match by a tenth.
        Assert.True(Loudest(fanfare, 12) > 1.1 * Loudest(match, 2), $"{Loudest(fanfare, 12):0.000} {Loudest(match, 2):0.000}");

        void Run(int seconds)
        {
            for (var frame = 0; frame < seconds * 60; frame++)
            {
                // One recorder advance per game step keeps both clocks together.
                game.World.Step();
                recorder.Advance();
            }
        }

        double Loudest(double from, int count) => moments.Skip((int)from).Take(count).Max();
    }

    [Fact]
    public void No_level_has_the_music_of_the_last()
    {
        using var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(5)).Start();
        var pieces = new List<string?>();
        for (var level = 0; level < 12; level++)
        {
            pieces.Add(game.World.Sound.MusicClip?.Name);
            game.Do(() => InitScript.Instance.AddLife(1));
            var last = game.Manager;
            game.Do(last.RestartLevel);
            // The restart brings a new manager, so the old one is kept for comparison. Without
            // that check the wait could end at once on the level being left.
            Assert.True(game.World.RunUntil(() => game.Manager != last && game.Manager.GameStatus == GameState.Playing));
        }
        Assert.All(pieces.Zip(pieces.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        // Different neighbours alone would allow two pieces to alternate; all four must turn up.
        Assert.Equal(4, pieces.Distinct().Count());
    }

    [Fact]
    public void What_was_silenced_stays_silent_in_the_next_scene()
    {
        using var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(5));
        // The values are stored before the scene loads, since loading is what has to apply them.
        game.World.Store.Set("Music", -80);
        game.World.Store.Set("Sound", -80);
        game.Do(() => game.World.Scenes.Load("game"));
        game.World.Run(0.1f);
        Assert.Equal((-80, -80), (game.World.Sound.Music.Decibels, game.World.Sound.Effects.Decibels));
    }
}
