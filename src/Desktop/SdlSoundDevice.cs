using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Plays each sound through an SDL audio stream of its own.</summary>
internal sealed unsafe class SdlSoundDevice(WorldLog log) : ISoundDevice, IDisposable
{
    /// <summary>How much of a looping sound is buffered ahead, so that the sound doesn't stutter while a new scene loads.</summary>
    private const float LoopBufferSeconds = 1;

    private readonly List<PlayingSound> playingSounds = [];
    private readonly AudioDeviceConnection deviceConnection = new();

    public IPlayingSound Start(SoundClip clip, bool loop, float volume, float pitch, float startSeconds)
    {
        var voice = new PlayingSound(log, clip, loop, volume, pitch, startSeconds);
        playingSounds.Add(voice);
        return voice;
    }

    /// <summary>Call this once per frame.</summary>
    public void UpdateSounds()
    {
        if (deviceConnection.IsDeviceMissing()) ReopenAudioDevice();
        if (deviceConnection.DeviceId == 0)
        {
            // Opening the device may take seconds. Only loops wait for it, because all other sounds of this time would then start at once.
            playingSounds.RemoveAll(static voice => !voice.IsLooping);
            return;
        }
        for (var i = playingSounds.Count - 1; i >= 0; i--)
        {
            if (playingSounds[i].UpdateStream(deviceConnection.DeviceId)) continue;
            playingSounds[i].Dispose();
            playingSounds.RemoveAt(i);
        }
    }

    /// <summary>Fades out and pauses all sounds, or resumes them.</summary>
    public void SetPaused(bool paused) => deviceConnection.SetPaused(paused);

    public void Dispose()
    {
        deviceConnection.SetPaused(true);
        foreach (var voice in playingSounds) voice.Dispose();
        playingSounds.Clear();
        deviceConnection.Close();
    }

    /// <summary>Opens a new audio device. Loops continue on this device.</summary>
    private void ReopenAudioDevice()
    {
        foreach (var voice in playingSounds) voice.Dispose();
        deviceConnection.ReopenDefaultDevice();
    }

    private sealed class PlayingSound : IPlayingSound, IDisposable
    {
        private readonly WorldLog log;
        private readonly SoundClip clip;

        /// <summary>The buffer for the next part of a looping sound. Null for a sound that is played once.</summary>
        private readonly short[]? loopBuffer;

        /// <summary>Reads the next samples in the background: the whole clip, or the next part of a loop.</summary>
        private Task<ReadOnlyMemory<short>> nextSamplesTask;

        private SDL_AudioStream* audioStream;
        private float requestedVolume, pitch, currentVolume;
        private int nextSampleIndex;
        private bool isStopping;

        public PlayingSound(WorldLog log, SoundClip clip, bool loop, float volume, float pitch, float startSeconds)
        {
            this.log = log;
            this.clip = clip;
            this.requestedVolume = volume;
            this.pitch = pitch;
            nextSampleIndex = (int)(startSeconds * clip.SampleRate) * clip.ChannelCount;
            if (loop) loopBuffer = new short[(int)(clip.SampleRate * LoopBufferSeconds) * clip.ChannelCount];
            nextSamplesTask = ReadNextSamples();
        }

        public bool IsLooping => loopBuffer != null;

        public void SetVolumeAndPitch(float newVolume, float newPitch)
        {
            requestedVolume = newVolume;
            if (newPitch == pitch) return;
            pitch = newPitch;
            if (audioStream != null) SDL_SetAudioStreamFrequencyRatio(audioStream, pitch);
        }

        public void Stop() => isStopping = true;

        /// <summary>Call this once per frame. Returns false when the sound has ended.</summary>
        public bool UpdateStream(SDL_AudioDeviceID device)
        {
            if (nextSamplesTask.Exception is { } error)
            {
                log.Write(LogLevel.Warning, $"Can't read the sound {clip}: {error.InnerException?.Message}");
                return false;
            }
            if (audioStream == null)
            {
                if (!nextSamplesTask.IsCompleted) return !isStopping;
                if (isStopping || !StartStream(device)) return false;
            }
            var targetVolume = isStopping ? 0 : requestedVolume;
            if (currentVolume != targetVolume)
            {
                currentVolume += Math.Clamp(targetVolume - currentVolume, -ISoundDevice.MaxVolumeChangePerFrame, ISoundDevice.MaxVolumeChangePerFrame);
                SDL_SetAudioStreamGain(audioStream, currentVolume);
            }
            else if (isStopping) return false;
            if (loopBuffer == null) return SDL_GetAudioStreamQueued(audioStream) > 0;
            QueueNextLoopSamples(loopBuffer.Length);
            return true;
        }

        public void Dispose()
        {
            if (audioStream != null) SDL_DestroyAudioStream(audioStream);
            audioStream = null;
        }

        private Task<ReadOnlyMemory<short>> ReadNextSamples()
        {
            if (loopBuffer != null) return Task.Run(() => (ReadOnlyMemory<short>)loopBuffer.AsMemory(0, clip.ReadSamples(nextSampleIndex, loopBuffer)));
            return clip.IsLoaded ? Task.FromResult<ReadOnlyMemory<short>>(clip.Samples) : Task.Run(() => (ReadOnlyMemory<short>)clip.Samples);
        }

        private bool StartStream(SDL_AudioDeviceID device)
        {
            var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = clip.ChannelCount, freq = clip.SampleRate };
            audioStream = SDL_CreateAudioStream(&format, null);
            if (audioStream == null || !SDL_BindAudioStream(device, audioStream)) return false;
            currentVolume = requestedVolume;
            SDL_SetAudioStreamGain(audioStream, currentVolume);
            SDL_SetAudioStreamFrequencyRatio(audioStream, pitch);
            if (loopBuffer != null) return true;
            QueueSamples(nextSamplesTask.Result.Span[Math.Min(nextSampleIndex, nextSamplesTask.Result.Length)..]);
            SDL_FlushAudioStream(audioStream);
            return true;
        }

        private void QueueNextLoopSamples(int bufferLength)
        {
            if (!nextSamplesTask.IsCompleted || SDL_GetAudioStreamQueued(audioStream) >= bufferLength * pitch * sizeof(short)) return;
            var samples = nextSamplesTask.Result.Span;
            QueueSamples(samples);
            nextSampleIndex = samples.Length < bufferLength ? 0 : nextSampleIndex + bufferLength;
            nextSamplesTask = ReadNextSamples();
        }

        private void QueueSamples(ReadOnlySpan<short> samples)
        {
            fixed (short* firstSample = samples) SDL_PutAudioStreamData(audioStream, (nint)firstSample, samples.Length * sizeof(short));
        }
    }
}
