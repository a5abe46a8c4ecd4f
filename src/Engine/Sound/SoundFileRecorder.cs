using System.Buffers.Binary;

namespace Tarnvik.Engine;

/// <summary>
/// Records the sound of a running game to a WAV file, to measure its loudness. Records frame by frame, because the game may run faster than real time.
/// </summary>
public sealed class SoundFileRecorder(Stream file) : ISoundDevice, IDisposable
{
    private const int SampleRate = 44100, ChannelCount = 2;

    private readonly List<PlayingSound> playingSounds = [];
    private readonly PeakLimiter limiter = new();
    private readonly float[] frameSamples = new float[(int)(SampleRate * Clock.FrameSeconds) * ChannelCount];
    private readonly byte[] frameBytes = new byte[(int)(SampleRate * Clock.FrameSeconds) * ChannelCount * sizeof(short)];
    private int writtenBytes;

    /// <summary>Called for each sound that starts. The arguments are its start time in the recording (in seconds), the clip and the volume.</summary>
    public Action<double, SoundClip, float>? OnSoundStarted { get; init; }

    public IPlayingSound Start(SoundClip clip, bool loop, float volume, float pitch, float startSeconds)
    {
        OnSoundStarted?.Invoke((double)writtenBytes / (SampleRate * ChannelCount * sizeof(short)), clip, volume);
        var voice = new PlayingSound(clip, loop, startSeconds) { Pitch = pitch, TargetVolume = volume, CurrentVolume = volume };
        playingSounds.Add(voice);
        return voice;
    }

    /// <summary>Call this before the game is restarted. Otherwise, its old sounds would continue in the recording.</summary>
    public void StopAllSounds() => playingSounds.ForEach(static voice => voice.Stop());

    /// <summary>Mixes and writes the sound of one frame. Call this after each frame of the game.</summary>
    public void RecordFrameSound()
    {
        if (writtenBytes == 0) file.Write(new byte[WaveFile.HeaderLength]);
        Array.Clear(frameSamples);
        playingSounds.RemoveAll(voice => !voice.AddSamplesTo(frameSamples));
        limiter.LimitPeaks(frameSamples, ChannelCount, SampleRate);
        for (var i = 0; i < frameSamples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(frameBytes.AsSpan(i * sizeof(short)), (short)(frameSamples[i] * short.MaxValue));
        file.Write(frameBytes);
        writtenBytes += frameBytes.Length;
    }

    public void Dispose()
    {
        file.Position = 0;
        file.Write(WaveFile.CreateHeader(ChannelCount, SampleRate, writtenBytes));
        file.Dispose();
    }

    private sealed class PlayingSound(SoundClip clip, bool loop, float startSeconds) : IPlayingSound
    {
        private readonly short[] samples = clip.Samples;
        private double samplePosition = startSeconds * clip.SampleRate;
        private bool isStopping;

        public float TargetVolume { get; set; }
        public float Pitch { get; set; }

        /// <summary>The volume at the moment, which moves towards <see cref="TargetVolume"/> in small steps.</summary>
        public float CurrentVolume { get; set; }

        public void SetVolumeAndPitch(float volume, float pitch) => (TargetVolume, Pitch) = (volume, pitch);

        public void Stop() => isStopping = true;

        /// <summary>Mixes this sound into the samples of one frame of the game. Returns false when the sound has ended.</summary>
        public bool AddSamplesTo(float[] frameSamples)
        {
            var samplesPerChannel = samples.Length / clip.ChannelCount;
            var startVolume = CurrentVolume;
            CurrentVolume += Math.Clamp(
                (isStopping ? 0 : TargetVolume) - CurrentVolume, -ISoundDevice.MaxVolumeChangePerFrame, ISoundDevice.MaxVolumeChangePerFrame);
            for (var i = 0; i < frameSamples.Length; i += ChannelCount, samplePosition += (double)Pitch * clip.SampleRate / SampleRate)
            {
                if (loop && samplePosition >= samplesPerChannel) samplePosition -= samplesPerChannel;
                if (samplePosition >= samplesPerChannel) return false;
                var gain = (startVolume + (CurrentVolume - startVolume) * i / frameSamples.Length) / short.MaxValue;
                for (var channel = 0; channel < ChannelCount; channel++)
                    frameSamples[i + channel] += GetCurrentSample(samplesPerChannel, channel % clip.ChannelCount) * gain;
            }
            return !isStopping || CurrentVolume > 0;
        }

        private float GetCurrentSample(int samplesPerChannel, int channel)
        {
            var first = (int)samplePosition;
            var next = first + 1 < samplesPerChannel ? first + 1 : loop ? 0 : first;
            float a = samples[first * clip.ChannelCount + channel], b = samples[next * clip.ChannelCount + channel];
            return a + (b - a) * (float)(samplePosition - first);
        }
    }
}
