using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Plays each sound through an SDL audio stream of its own.</summary>
internal sealed unsafe class SdlSoundDevice(LogBook log) : ISoundDevice, IDisposable
{
    /// <summary>How much of a loop is buffered ahead, so that it doesn't stutter while a new scene loads.</summary>
    private const float LoopBufferSeconds = 1;

    private readonly List<Voice> voices = [];
    private readonly SoundCard card = new();

    public ISoundVoice Start(SoundClip clip, bool loop, float volume, float pitch, float from)
    {
        var voice = new Voice(log, clip, loop, volume, pitch, from);
        voices.Add(voice);
        return voice;
    }

    /// <summary>Call this once per frame.</summary>
    public void Advance()
    {
        if (card.IsLost()) ReplaceCard();
        if (card.Device == 0) return;
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            if (voices[i].Advance(card.Device)) continue;
            voices[i].Dispose();
            voices.RemoveAt(i);
        }
    }

    /// <summary>Fades out and pauses all sounds, or lets them go on from where they were.</summary>
    public void SetPaused(bool hush) => card.SetPaused(hush);

    public void Dispose()
    {
        card.SetPaused(true);
        foreach (var voice in voices) voice.Dispose();
        voices.Clear();
        card.Close();
    }

    /// <summary>Loops continue on the new device from where they were. All other sounds end.</summary>
    private void ReplaceCard()
    {
        foreach (var voice in voices) voice.Dispose();
        voices.RemoveAll(static voice => !voice.IsLoop);
        card.Replace();
    }

    private sealed class Voice : ISoundVoice, IDisposable
    {
        private readonly LogBook log;
        private readonly SoundClip clip;

        /// <summary>Holds the next part of a loop. Null for a sound that is played once.</summary>
        private readonly short[]? loopBuffer;

        /// <summary>The whole clip, or the next part of a loop. Read on another thread.</summary>
        private Task<ReadOnlyMemory<short>> pendingSamples;

        private SDL_AudioStream* stream;
        private float volume, pitch, gain;
        private int nextSample;
        private bool stopped;

        public Voice(LogBook log, SoundClip clip, bool loop, float volume, float pitch, float from)
        {
            this.log = log;
            this.clip = clip;
            this.volume = volume;
            this.pitch = pitch;
            nextSample = (int)(from * clip.SampleRate) * clip.Channels;
            if (loop) loopBuffer = new short[(int)(clip.SampleRate * LoopBufferSeconds) * clip.Channels];
            pendingSamples = ReadNext();
        }

        public bool IsLoop => loopBuffer != null;

        public void Set(float newVolume, float newPitch)
        {
            volume = newVolume;
            if (newPitch == pitch) return;
            pitch = newPitch;
            if (stream != null) SDL_SetAudioStreamFrequencyRatio(stream, pitch);
        }

        public void Stop() => stopped = true;

        /// <summary>Call this once per frame. False when the sound has ended.</summary>
        public bool Advance(SDL_AudioDeviceID device)
        {
            if (pendingSamples.Exception is { } error)
            {
                log.Write(LogLevel.Warning, $"The sound {clip} can't be read: {error.InnerException?.Message}");
                return false;
            }
            if (stream == null)
            {
                if (!pendingSamples.IsCompleted) return !stopped;
                if (stopped || !Begin(device)) return false;
            }
            var target = stopped ? 0 : volume;
            if (gain != target)
            {
                gain += Math.Clamp(target - gain, -ISoundDevice.MaxVolumeStep, ISoundDevice.MaxVolumeStep);
                SDL_SetAudioStreamGain(stream, gain);
            }
            else if (stopped) return false;
            if (loopBuffer == null) return SDL_GetAudioStreamQueued(stream) > 0;
            Refill(loopBuffer.Length);
            return true;
        }

        public void Dispose()
        {
            if (stream != null) SDL_DestroyAudioStream(stream);
            stream = null;
        }

        private Task<ReadOnlyMemory<short>> ReadNext()
        {
            if (loopBuffer != null) return Task.Run(() => (ReadOnlyMemory<short>)loopBuffer.AsMemory(0, clip.Read(nextSample, loopBuffer)));
            return clip.IsLoaded ? Task.FromResult<ReadOnlyMemory<short>>(clip.Samples) : Task.Run(() => (ReadOnlyMemory<short>)clip.Samples);
        }

        private bool Begin(SDL_AudioDeviceID device)
        {
            if (pendingSamples.Result.IsEmpty) return false;
            var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = clip.Channels, freq = clip.SampleRate };
            stream = SDL_CreateAudioStream(&format, null);
            if (stream == null || !SDL_BindAudioStream(device, stream)) return false;
            gain = volume;
            SDL_SetAudioStreamGain(stream, gain);
            SDL_SetAudioStreamFrequencyRatio(stream, pitch);
            if (loopBuffer != null) return true;
            Put(pendingSamples.Result.Span[Math.Min(nextSample, pendingSamples.Result.Length)..]);
            SDL_FlushAudioStream(stream);
            return true;
        }

        private void Refill(int full)
        {
            if (!pendingSamples.IsCompleted || SDL_GetAudioStreamQueued(stream) >= full * pitch * sizeof(short)) return;
            var samples = pendingSamples.Result.Span;
            Put(samples);
            nextSample = samples.Length < full ? 0 : nextSample + full;
            pendingSamples = ReadNext();
        }

        private void Put(ReadOnlySpan<short> samples)
        {
            fixed (short* first = samples) SDL_PutAudioStreamData(stream, (nint)first, samples.Length * sizeof(short));
        }
    }
}
