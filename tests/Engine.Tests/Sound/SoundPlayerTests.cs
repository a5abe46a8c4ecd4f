/*
 * Drives a World frame by frame and checks which sounds its SoundPlayer starts, how loud they are
 * and when they end. Some tests set no device and look at PlayingSources or CurrentMusic; in the
 * others, FakeSoundDevice records each start, and the player's later calls change the recorded
 * FakePlayingSound. StartedSounds keeps the order of starts, so the index 2 means the third sound
 * that reached the device. Tests run at least one frame after Play before they look at the device.
 */
namespace Tarnvik.Engine.Tests;

public sealed class SoundPlayerTests
{
    private sealed class FakeSoundDevice : ISoundDevice
    {
        public List<FakePlayingSound> StartedSounds { get; } = [];

        public IPlayingSound Start(SoundClip clip, bool loop, float volume, float pitch, float startSeconds)
        {
            // The start volume counts until SetVolumeAndPitch replaces it, so a test reads the
            // latest volume either way.
            var voice = new FakePlayingSound(clip.Name, startSeconds) { Volume = volume };
            StartedSounds.Add(voice);
            return voice;
        }
    }

    private sealed class FakePlayingSound(string name, float startSeconds) : IPlayingSound
    {
        public float StartSeconds => startSeconds;
        public string Name => name;
        public float Volume { get; set; }
        public bool IsStopped { get; private set; }
        public void SetVolumeAndPitch(float volume, float pitch) => Volume = volume;
        public void Stop() => IsStopped = true;
    }

    /// <summary>
    /// The callback just returns 0, as the tests need only the name and the length of a clip.
    /// </summary>
    private static SoundClip CreateClip(string name, float durationSeconds) => new(name, durationSeconds, 1, 44100, (_, _) => 0);

    /// <summary>
    /// The frame counts follow from 60 frames a second: 0.5 seconds take 30 frames, and at pitch
    /// 1.25 only 0.4 seconds, or 24 frames.
    /// </summary>
    [Theory]
    [InlineData(1f, 30)]
    [InlineData(1.25f, 24)]
    public void Without_a_sound_device_sounds_end_on_time_and_loops_continue_until_stopped(float pitch, int frames)
    {
        using var world = new World();
        using var _ = world.Enter();
        // A time scale of 0 must not hold up the sounds: they still have to end on time below.
        world.Clock.SetTimeScaleFactor("pause", 0);
        world.SoundPlayer.Play(CreateClip("once", 0.5f), pitch: pitch);
        var loop = new SoundSource { Clip = CreateClip("loop", 0.1f), IsLooping = true };
        loop.Play();

        for (var i = 0; i < frames; i++) world.RunFrame();
        // After the exact length of the clip both sounds still count as playing; the next frame
        // removes the one that does not loop. The loop of 0.1 seconds has passed its own length
        // several times by then.
        Assert.Equal(2, world.SoundPlayer.PlayingSources.Count());
        world.RunFrame();
        Assert.Same(loop, Assert.Single(world.SoundPlayer.PlayingSources));
        loop.Stop();
        // Play accepts null and adds no source.
        world.SoundPlayer.Play(null);
        Assert.Empty(world.SoundPlayer.PlayingSources);
    }

    [Fact]
    public void Clip_starts_at_most_once_per_frame_and_is_quieter_when_repeated()
    {
        using var world = new World();
        using var _ = world.Enter();
        var soundDevice = new FakeSoundDevice();
        world.SoundPlayer.Device = soundDevice;
        var clip = CreateClip("pop", 1);
        for (var i = 0; i < 5; i++) world.SoundPlayer.Play(clip);
        world.RunFrame();
        Assert.Single(soundDevice.StartedSounds);
        // The device got one start for the five calls, yet each call keeps its own source.
        Assert.Equal(5, world.SoundPlayer.PlayingSources.Count());
        world.SoundPlayer.Play(clip);
        world.RunFrame();
        Assert.Equal([1, 0.71f], soundDevice.StartedSounds.Select(static voice => MathF.Round(voice.Volume, 2)));
    }

    /// <summary>
    /// One sound of half a second starts in each frame, so about 30 of them overlap. Their names
    /// differ, which keeps the rule for repeated clips out of this test.
    /// </summary>
    [Fact]
    public void New_sound_never_stops_the_sounds_that_are_playing()
    {
        using var world = new World();
        using var _ = world.Enter();
        var soundDevice = new FakeSoundDevice();
        world.SoundPlayer.Device = soundDevice;
        for (var i = 0; i < 40; i++)
        {
            world.SoundPlayer.Play(CreateClip($"{i}", 0.5f));
            world.RunFrame();
        }
        world.RunForSeconds(1);
        Assert.Equal(Enumerable.Range(0, 40).Select(static i => $"{i}"), soundDevice.StartedSounds.Select(static voice => voice.Name));
        // The sounds have run out by now, and that must not lead to a Stop either.
        Assert.DoesNotContain(soundDevice.StartedSounds, static voice => voice.IsStopped);
    }

    [Fact]
    public void Music_cross_fades_and_each_sound_group_has_its_own_volume()
    {
        using var world = new World();
        using var _ = world.Enter();
        var soundDevice = new FakeSoundDevice();
        world.SoundPlayer.Device = soundDevice;
        world.SoundPlayer.MusicGroup.Volume = 0.5f;
        world.SoundPlayer.EffectsGroup.Decibels = -80;

        world.SoundPlayer.PlayMusic(CreateClip("map", 10), volume: 0.8f, fadeSeconds: 0);
        world.SoundPlayer.Play(CreateClip("click", 1));
        world.RunForSeconds(0.1f);
        // The volume of the clip is multiplied by that of its group: 0.8 * 0.5 = 0.4. At -80
        // decibels, the effects must be exactly 0 and not just very quiet.
        Assert.Equal([0.4f, 0], soundDevice.StartedSounds.Select(voice => voice.Volume));

        var level = CreateClip("level", 10);
        world.SoundPlayer.PlayMusic(level, volume: 0.8f, fadeSeconds: 1);
        world.RunForSeconds(0.5f);
        // Halfway through the fade, both pieces should be near half of 0.4, which is 0.2.
        Assert.InRange(soundDevice.StartedSounds[0].Volume, 0.15f, 0.25f);
        Assert.InRange(soundDevice.StartedSounds[2].Volume, 0.15f, 0.25f);
        world.RunForSeconds(0.6f);
        Assert.True(soundDevice.StartedSounds[0].IsStopped);
        Assert.Equal(0.4f, soundDevice.StartedSounds[2].Volume, 3);

        world.SoundPlayer.PlayMusic(level, volume: 0.8f);
        world.RunForSeconds(0.1f);
        // Asking for the music that is already playing must not start it again.
        Assert.Equal(3, soundDevice.StartedSounds.Count);
    }

    [Fact]
    public void Music_is_quieter_during_a_jingle_and_resumes_where_it_stopped()
    {
        using var world = new World();
        using var _ = world.Enter();
        var soundDevice = new FakeSoundDevice();
        world.SoundPlayer.Device = soundDevice;
        var map = CreateClip("map", 10);
        world.SoundPlayer.PlayMusic(map, fadeSeconds: 0);
        world.SoundPlayer.Play(CreateClip("fanfare", 3));
        world.RunForSeconds(1.5f);
        Assert.Equal([0.25f, 1], soundDevice.StartedSounds.Select(static voice => voice.Volume));
        // The fanfare is still fading out, but the music must already have its full volume again. Otherwise, the game would be too quiet for a moment.
        world.RunForSeconds(1);
        Assert.Equal(1, soundDevice.StartedSounds[0].Volume);
        world.RunForSeconds(0.5f);
        world.SoundPlayer.EffectsGroup.Volume = 0;
        world.SoundPlayer.Play(CreateClip("unheard", 2));
        world.RunForSeconds(1);
        // An effect that cannot be heard must not lower the music, even while it is playing.
        Assert.Equal(1, soundDevice.StartedSounds[0].Volume);

        world.SoundPlayer.PlayMusic(CreateClip("level", 10), fadeSeconds: 0);
        world.RunForSeconds(3);
        world.SoundPlayer.PlayMusic(map);
        world.RunFrame();
        // The map played for 1.5 + 1 + 0.5 + 1 = 4 seconds before the level replaced it. The 3
        // seconds of the level do not count.
        Assert.Equal(4, soundDevice.StartedSounds[^1].StartSeconds, 1);

        world.RunForSeconds(1);
        world.SoundPlayer.PlayMusic(CreateClip("festival", 10));
        world.RunForSeconds(0.5f);
        world.SoundPlayer.PlayMusic(map);
        world.RunForSeconds(1.1f);
        // The map is asked for again while it is still fading out, so it keeps its running sound:
        // there is no seventh start, and the fifth sound is back at 1 while the festival is at 0.
        Assert.Equal(["map", "fanfare", "unheard", "level", "map", "festival"], soundDevice.StartedSounds.Select(static voice => voice.Name));
        Assert.Equal([1, 0], soundDevice.StartedSounds[^2..].Select(static voice => MathF.Round(voice.Volume, 2)));
    }

    [Fact]
    public void Previous_music_resumes_when_a_window_with_its_own_music_is_hidden()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (map, dance, level) = (CreateClip("map", 10), CreateClip("dance", 10), CreateClip("level", 10));
        world.SoundPlayer.PlayMusic(map);
        var window = world.Scenes.Add(new SceneObject("window") { Components = [new MusicWhileObjectActive(dance, 0.5f)] });
        Assert.Same(dance, world.SoundPlayer.CurrentMusic);
        window.Active = false;
        Assert.Same(map, world.SoundPlayer.CurrentMusic);
        window.Active = true;
        // Music chosen while the window is open replaces the window's own, so closing the window
        // must not bring back the map.
        world.SoundPlayer.PlayMusic(level);
        window.Destroy();
        Assert.Same(level, world.SoundPlayer.CurrentMusic);
    }

    [Fact]
    public void Sound_of_an_object_ends_when_the_object_is_hidden()
    {
        using var world = new World();
        using var _ = world.Enter();
        var sceneObject = world.Scenes.Add(
            new SceneObject("crowd") { Active = false, Components = [new SoundWhileObjectActive(CreateClip("crowd", 1), loop: true)] });
        Assert.Empty(world.SoundPlayer.PlayingSources);
        sceneObject.Active = true;
        // Three seconds are longer than the clip, so only a loop can still be playing.
        world.RunForSeconds(3);
        Assert.Single(world.SoundPlayer.PlayingSources);
        sceneObject.Destroy();
        Assert.Empty(world.SoundPlayer.PlayingSources);
    }
}
