using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Plays a short, sharp sound when two combined colour bombs explode, in addition to the sound of the explosion.</summary>
public sealed class RainbowImpactAudio38 : BoardEffectComponent, IUpdate
{
    private const float DurationSeconds = 0.24f, HoldSeconds = 0.06f;
    private const double MinIntervalSeconds = 0.1;

    private SoundSource? voice;
    private LevelData? level;
    private GameState state;
    private float age;
    private double lastStart = double.NegativeInfinity;

    private static Clock Clock => World.Current.Clock;
    public bool IsPlaying => voice is { IsPlaying: true };

    public void Play(SoundClip? clip)
    {
        if (clip == null || IsGamePaused || Clock.RealTime - lastStart < MinIntervalSeconds) return;
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager) return;
        level = manager.levelData;
        state = manager.GameStatus;
        age = 0;
        lastStart = Clock.RealTime;
        voice ??= new SoundSource { Pitch = 1.08f };
        voice.Clip = clip;
        voice.Volume = GetVolume(0);
        voice.Play();
    }

    /// <summary>Fades the sound out. Uses real time, because sounds don't slow down together with game time.</summary>
    public void Update()
    {
        if (!IsPlaying) return;
        age += Clock.RealDeltaTime;
        if (age >= DurationSeconds || !IsGameStateUnchanged()) voice!.Stop();
        else voice!.Volume = GetVolume(age);
    }

    /// <summary>
    /// Returns the volume of a sound that started this many seconds ago. The volume stays constant for a moment, and then quickly falls to 0.
    /// </summary>
    private static float GetVolume(float age)
    {
        var left = 1 - Math.Clamp((age - HoldSeconds) / (DurationSeconds - HoldSeconds), 0, 1);
        return Audio.UsualSoundVolume * 0.65f * left * left;
    }

    private bool IsGameStateUnchanged() =>
        Clock.TimeScale > 0 && LevelManager.THIS.NullIfDestroyed() is { } manager
        && manager.field == Board && manager.levelData == level && manager.GameStatus == state;

    protected override void Clear()
    {
        voice?.Stop();
        lastStart = double.NegativeInfinity;
    }
}
