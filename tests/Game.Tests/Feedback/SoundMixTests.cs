using System.Runtime.InteropServices;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Feedback;

/// <summary>Tests the sound that players hear in a level: its volume, and the choice of music.</summary>
public class SoundMixTests
{
    private const int WavHeaderBytes = 44, SamplesPerFifthOfSecond = 2 * 44100 / 5;

    [Fact]
    public void The_win_fanfare_is_loudest_and_the_sound_never_clips_or_goes_silent()
    {
        var startedSounds = new List<(double Seconds, string Clip)>();
        using var file = new MemoryStream();
        using var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(5)).Start();
        using var recorder = new SoundFileRecorder(file) { OnSoundStarted = (startSeconds, clip, _) => startedSounds.Add((startSeconds, clip.Name)) };
        game.World.SoundPlayer.Device = recorder;
        // The music started before the recorder was connected, so start the music again to record it.
        game.RunInWorld(() => game.World.SoundPlayer.StopMusic(0));
        game.RunInWorld(() => game.World.SoundPlayer.PlayMusic("music_level_1", 0.8f, 0));
        RunAndRecord(1);
        game.RunInWorld(() => game.Manager.RunCoroutine(game.World.AutoPlayModesByName["win"]()));
        for (var i = 0; i < 300 && game.State != GameState.Win; i++) RunAndRecord(1);
        RunAndRecord(10);

        var samples = MemoryMarshal.Cast<byte, short>(file.ToArray().AsSpan(WavHeaderBytes)).ToArray();
        Assert.InRange(samples.Max(static sample => Math.Abs((int)sample)), 8000, 0.97 * short.MaxValue);
        double[] loudnessValues = [
            .. samples.Chunk(SamplesPerFifthOfSecond)
                .Select(static part => Math.Sqrt(part.Average(static sample => (double)sample * sample)) / short.MaxValue)];
        Assert.All(loudnessValues.Skip(1), static loudness => Assert.InRange(loudness, 0.008, 1));

        var fanfareIndex = 5 * startedSounds.Single(static sound => sound.Clip == "complete_2").Seconds;
        Assert.InRange(5 * startedSounds.Last(static sound => sound.Clip == "star_1").Seconds - fanfareIndex, 0, 5);
        var matchIndex = 5 * startedSounds.First(static sound => sound.Clip.StartsWith("destroy_", StringComparison.Ordinal)).Seconds;
        Assert.True(GetMaxLoudness(fanfareIndex, 12) > 1.1 * GetMaxLoudness(matchIndex, 2),
            $"{GetMaxLoudness(fanfareIndex, 12):0.000} {GetMaxLoudness(matchIndex, 2):0.000}");

        void RunAndRecord(int seconds)
        {
            for (var frame = 0; frame < seconds * 60; frame++)
            {
                game.World.RunFrame();
                recorder.RecordFrameSound();
            }
        }

        double GetMaxLoudness(double startIndex, int count) => loudnessValues.Skip((int)startIndex).Take(count).Max();
    }

    [Fact]
    public void Each_new_level_plays_different_music_from_the_previous_level()
    {
        using var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(5)).Start();
        var musicNames = new List<string?>();
        for (var level = 0; level < 12; level++)
        {
            musicNames.Add(game.World.SoundPlayer.CurrentMusic?.Name);
            game.RunInWorld(() => InitScript.Instance.AddLife(1));
            var previousManager = game.Manager;
            game.RunInWorld(previousManager.RestartLevel);
            Assert.True(game.World.RunUntil(() => game.Manager != previousManager && game.Manager.GameStatus == GameState.Playing));
        }
        Assert.All(musicNames.Zip(musicNames.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal(4, musicNames.Distinct().Count());
    }

    [Theory]
    [InlineData("loading")]
    [InlineData("game")]
    public void Muted_music_and_sound_effects_stay_muted_in_the_next_scene(string sceneName)
    {
        using var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(5));
        game.World.Storage.Set("Music", -80);
        game.World.Storage.Set("Sound", -80);
        game.RunInWorld(() => game.World.Scenes.LoadScene(sceneName));
        game.World.RunForSeconds(0.1f);
        Assert.Equal((-80, -80), (game.World.SoundPlayer.MusicGroup.Decibels, game.World.SoundPlayer.EffectsGroup.Decibels));
    }
}
