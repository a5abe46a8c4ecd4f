/*
 * Runs sounds in a World without real audio and checks what is started, how loud it is and from
 * which second. Tests that care about volume or order set a FakeSoundDevice, whose Voices list
 * grows by one with each Start; the others ask world.Sound itself. They move time on with Step,
 * one frame, and Run, a number of seconds, so a fade can be checked halfway. Each world is entered
 * before use and left before it is disposed, because using declarations end in reverse order.
 */
namespace Tarnvik.Engine.Tests;

public sealed class SoundTests
{
    private sealed class FakeSoundDevice : ISoundDevice
    {
        public List<FakeVoice> Voices { get; } = [];

        public ISoundVoice Start(SoundClip clip, bool loop, float volume, float pitch, float from)
        {
            var voice = new FakeVoice(clip.Name, from) { Volume = volume };
            Voices.Add(voice);
            return voice;
        }
    }

    private sealed class FakeVoice(string name, float from) : ISoundVoice
    {
        public float StartSeconds => from;
        public string Name => name;
        public float Volume { get; set; }
        public bool Stopped { get; private set; }
        /// <summary>
        /// Only the volume is kept, so a test cannot check the pitch on a voice.
        /// </summary>
        public void Set(float volume, float pitch) => Volume = volume;
        public void Stop() => Stopped = true;
    }

    private static SoundClip CreateClip(string name, float length) => new(name, length, 1, 44100, (_, _) => 0);

    /// <summary>
    /// A higher pitch shortens a sound: 0.5 / 1.25 = 0.4 seconds, which is 24 frames at 60 a
    /// second, against 30 at pitch 1.
    /// </summary>
    [Theory]
    [InlineData(1f, 30)]
    [InlineData(1.25f, 24)]
    public void A_silent_world_ends_sounds_on_time_and_loops_only_when_stopped(float pitch, int frames)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Clock.SetTimeFactor("pause", 0);
        world.Sound.Play(CreateClip("once", 0.5f), pitch: pitch);
        var loop = new SoundSource { Clip = CreateClip("loop", 0.1f), Loop = true };
        // No world is passed here; the source turns up in world.Sound because the world was
        // entered above.
        loop.Play();

        for (var i = 0; i < frames; i++) world.Step();
        Assert.Equal(2, world.Sound.Playing.Count());
        world.Step();
        Assert.Same(loop, Assert.Single(world.Sound.Playing));
        loop.Stop();
        world.Sound.Play(null);
        Assert.Empty(world.Sound.Playing);
    }

    [Fact]
    public void One_clip_is_heard_once_a_frame_and_softer_in_the_next()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ear = new FakeSoundDevice();
        world.Sound.Device = ear;
        var clip = CreateClip("pop", 1);
        for (var i = 0; i < 5; i++) world.Sound.Play(clip);
        world.Step();
        Assert.Single(ear.Voices);
        Assert.Equal(5, world.Sound.Playing.Count());
        world.Sound.Play(clip);
        world.Step();
        // The second pop starts while the first still sounds, and is turned down to 0.71.
        Assert.Equal([1, 0.71f], ear.Voices.Select(static voice => MathF.Round(voice.Volume, 2)));
    }

    [Fact]
    public void No_sound_is_cut_for_another_however_many_there_are()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ear = new FakeSoundDevice();
        world.Sound.Device = ear;
        // A new name each time makes each sound a different clip, so none of them counts as a
        // repeat.
        for (var i = 0; i < 40; i++)
        {
            world.Sound.Play(CreateClip($"{i}", 0.5f));
            world.Step();
        }
        world.Run(1);
        Assert.Equal(Enumerable.Range(0, 40).Select(static i => $"{i}"), ear.Voices.Select(static voice => voice.Name));
        Assert.DoesNotContain(ear.Voices, static voice => voice.Stopped);
    }

    [Fact]
    public void Music_fades_over_and_each_group_has_its_volume()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ear = new FakeSoundDevice();
        world.Sound.Device = ear;
        world.Sound.Music.Volume = 0.5f;
        world.Sound.Effects.Decibels = -80;

        world.Sound.PlayMusic(CreateClip("map", 10), volume: 0.8f, fadeSeconds: 0);
        world.Sound.Play(CreateClip("click", 1));
        world.Run(0.1f);
        // The map has 0.8 * 0.5 = 0.4. The click must have exactly 0, although -80 decibels taken
        // literally would leave a tiny rest.
        Assert.Equal([0.4f, 0], ear.Voices.Select(voice => voice.Volume));

        var level = CreateClip("level", 10);
        world.Sound.PlayMusic(level, volume: 0.8f, fadeSeconds: 1);
        world.Run(0.5f);
        Assert.InRange(ear.Voices[0].Volume, 0.15f, 0.25f);
        Assert.InRange(ear.Voices[2].Volume, 0.15f, 0.25f);
        world.Run(0.6f);
        // The fade of 1 second is over after 1.1 seconds. The old voice must then be stopped, not
        // just silent.
        Assert.True(ear.Voices[0].Stopped);
        Assert.Equal(0.4f, ear.Voices[2].Volume, 3);

        world.Sound.PlayMusic(level, volume: 0.8f);
        world.Run(0.1f);
        // The level is already playing, so no fourth voice may appear.
        Assert.Equal(3, ear.Voices.Count);
    }

    [Fact]
    public void The_music_steps_back_for_a_tune_and_goes_on_where_it_was_left()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ear = new FakeSoundDevice();
        world.Sound.Device = ear;
        var map = CreateClip("map", 10);
        world.Sound.PlayMusic(map, fadeSeconds: 0);
        world.Sound.Play(CreateClip("fanfare", 3));
        world.Run(1.5f);
        // Halfway through the fanfare, the music is down to a quarter while the fanfare keeps its
        // full volume.
        Assert.Equal([0.25f, 1], ear.Voices.Select(static voice => voice.Volume));
        // The end of a fanfare only rings out: were the music still away, there would be a hole.
        world.Run(1);
        Assert.Equal(1, ear.Voices[0].Volume);
        world.Run(0.5f);
        world.Sound.Effects.Volume = 0;
        world.Sound.Play(CreateClip("unheard", 2));
        world.Run(1);
        // With the effects group at 0 the new sound is silent, so the music has nothing to step
        // back for.
        Assert.Equal(1, ear.Voices[0].Volume);

        world.Sound.PlayMusic(CreateClip("level", 10), fadeSeconds: 0);
        world.Run(3);
        world.Sound.PlayMusic(map);
        world.Step();
        // The map was left after 1.5 + 1 + 0.5 + 1 = 4 seconds and must go on from there, compared
        // to one decimal place.
        Assert.Equal(4, ear.Voices[^1].StartSeconds, 1);
    }

    [Fact]
    public void Music_of_a_window_makes_way_for_what_was_on_but_not_for_a_new_scene()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (map, dance, level) = (CreateClip("map", 10), CreateClip("dance", 10), CreateClip("level", 10));
        world.Sound.PlayMusic(map);
        var window = world.Scenes.Add(new SceneObject("window") { Components = [new MusicWhileActive(dance, 0.5f)] });
        Assert.Same(dance, world.Sound.MusicClip);
        // No frame runs between this change and the check, so hiding the window must switch the
        // music at once.
        window.Active = false;
        Assert.Same(map, world.Sound.MusicClip);
        window.Active = true;
        world.Sound.PlayMusic(level);
        // The level was chosen after the window's music, so the end of the window must leave it
        // alone.
        window.Destroy();
        Assert.Same(level, world.Sound.MusicClip);
    }

    [Fact]
    public void A_sound_of_an_object_ends_when_the_object_is_hidden()
    {
        using var world = new World();
        using var _ = world.Enter();
        var thing = world.Scenes.Add(new SceneObject("crowd") { Active = false, Components = [new SoundWhileActive(CreateClip("crowd", 1), loop: true)] });
        Assert.Empty(world.Sound.Playing);
        thing.Active = true;
        world.Run(3);
        Assert.Single(world.Sound.Playing);
        // Destroying has the same effect as hiding: the loop ends without another frame.
        thing.Destroy();
        Assert.Empty(world.Sound.Playing);
    }
}
