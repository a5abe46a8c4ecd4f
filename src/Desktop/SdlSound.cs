/*
 * Plays sound clips through SDL audio streams, each owned by a voice and bound to the current
 * sound card. Start only lists a voice, whose samples are read on another thread unless the clip
 * is read already. Advance then opens the stream, fades the volume, refills loops and drops voices
 * that have finished. When the card is gone, loops lose their streams but keep their position,
 * while other sounds are dropped.
 */
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>One stream for each sound.</summary>
internal sealed unsafe class SdlSound(LogBook log) : ISoundDevice, IDisposable
{
    /// <summary>So much lies ready in the stream of a loop, in seconds: a change of scene must not make it stutter.</summary>
    private const float Ahead = 1;

    private readonly List<Voice> voices = [];
    private readonly SoundCard card = new();

    public ISoundVoice Start(SoundClip clip, bool loop, float volume, float pitch, float from)
    {
        var voice = new Voice(log, clip, loop, volume, pitch, from);
        voices.Add(voice);
        return voice;
    }

    /// <summary>Once for each picture.</summary>
    public void Advance()
    {
        if (card.IsGone()) LeaveCard();
        if (card.Device == 0) return;
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            if (voices[i].Advance(card.Device)) continue;
            voices[i].Dispose();
            voices.RemoveAt(i);
        }
    }

    /// <summary>Silence while the game stands still; sounds then go on where they were.</summary>
    public void Hush(bool hush) => card.Hush(hush);

    public void Dispose()
    {
        card.Hush(true);
        foreach (var voice in voices) voice.Dispose();
        voices.Clear();
        card.Close();
    }

    /// <summary>Loops go on from where they are as soon as another card is there.</summary>
    private void LeaveCard()
    {
        foreach (var voice in voices) voice.Dispose();
        // A loop without a stream opens a new one in a later Advance. Another sound would begin
        // again at its first position, so it is removed.
        voices.RemoveAll(static voice => !voice.IsLoop);
        card.Replace();
    }

    private sealed class Voice : ISoundVoice, IDisposable
    {
        private readonly LogBook log;
        private readonly SoundClip clip;

        /// <summary>Room for the next part of a loop.</summary>
        private readonly short[]? part;

        /// <summary>The whole clip or the next part of a loop, read beside the game.</summary>
        private Task<ReadOnlyMemory<short>> reading;

        private SDL_AudioStream* stream;
        private float volume, pitch, gain;
        private int next;
        private bool stopped;

        public Voice(LogBook log, SoundClip clip, bool loop, float volume, float pitch, float from)
        {
            this.log = log;
            this.clip = clip;
            this.volume = volume;
            this.pitch = pitch;
            // Rounded to a whole frame before multiplying by the channels, so that left and right
            // aren't swapped: 0.25 s at 22050 Hz in stereo gives 5512 frames, so sample 11024 and
            // not 11025.
            next = (int)(from * clip.Rate) * clip.Channels;
            if (loop) part = new short[(int)(clip.Rate * Ahead) * clip.Channels];
            reading = Read();
        }

        public bool IsLoop => part != null;

        public void Set(float newVolume, float newPitch)
        {
            volume = newVolume;
            if (newPitch == pitch) return;
            pitch = newPitch;
            if (stream != null) SDL_SetAudioStreamFrequencyRatio(stream, pitch);
        }

        public void Stop() => stopped = true;

        /// <summary>False when nothing is left to hear.</summary>
        public bool Advance(SDL_AudioDeviceID device)
        {
            if (reading.Exception is { } error)
            {
                log.Write(LogLevel.Warning, $"The sound {clip} can't be read: {error.InnerException?.Message}");
                return false;
            }
            if (stream == null)
            {
                // The game doesn't wait for samples that are still being read. A voice stopped
                // before that is done is dropped unheard.
                if (!reading.IsCompleted) return !stopped;
                if (stopped || !Begin(device)) return false;
            }
            // A stopped voice fades to 0 in steps of at most Slope and is dropped only by a call
            // that finds the gain already at 0.
            var target = stopped ? 0 : volume;
            if (gain != target)
            {
                gain += Math.Clamp(target - gain, -ISoundDevice.Slope, ISoundDevice.Slope);
                SDL_SetAudioStreamGain(stream, gain);
            }
            else if (stopped) return false;
            if (part == null) return SDL_GetAudioStreamQueued(stream) > 0;
            Refill(part.Length);
            return true;
        }

        public void Dispose()
        {
            if (stream != null) SDL_DestroyAudioStream(stream);
            stream = null;
        }

        private Task<ReadOnlyMemory<short>> Read()
        {
            // Uses next and part on another thread, so neither may change until the task has
            // completed.
            if (part != null) return Task.Run(() => (ReadOnlyMemory<short>)part.AsMemory(0, clip.Read(next, part)));
            return clip.IsRead ? Task.FromResult<ReadOnlyMemory<short>>(clip.Samples) : Task.Run(() => (ReadOnlyMemory<short>)clip.Samples);
        }

        private bool Begin(SDL_AudioDeviceID device)
        {
            if (reading.Result.IsEmpty) return false;
            var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = clip.Channels, freq = clip.Rate };
            stream = SDL_CreateAudioStream(&format, null);
            if (stream == null || !SDL_BindAudioStream(device, stream)) return false;
            gain = volume;
            SDL_SetAudioStreamGain(stream, gain);
            SDL_SetAudioStreamFrequencyRatio(stream, pitch);
            if (part != null) return true;
            // A start beyond the end leaves nothing to put, so the voice ends in the same Advance.
            Put(reading.Result.Span[Math.Min(next, reading.Result.Length)..]);
            SDL_FlushAudioStream(stream);
            return true;
        }

        private void Refill(int full)
        {
            // The queue counts bytes before the pitch is applied. At pitch 2 they are used up
            // twice as fast, so one second of 44100 Hz mono needs 176400 bytes instead of 88200.
            if (!reading.IsCompleted || SDL_GetAudioStreamQueued(stream) >= full * pitch * sizeof(short)) return;
            var samples = reading.Result.Span;
            Put(samples);
            // SDL has copied the samples by now, so Read may overwrite part. A part that isn't
            // full means that the clip has ended, and the loop begins again at 0.
            next = samples.Length < full ? 0 : next + full;
            reading = Read();
        }

        private void Put(ReadOnlySpan<short> samples)
        {
            fixed (short* first = samples) SDL_PutAudioStreamData(stream, (nint)first, samples.Length * sizeof(short));
        }
    }
}
