using System.Buffers.Binary;

namespace Tarnvik.Engine;

/// <summary>Records a world's sound to a WAV file, to measure the mix. Follows the frames, which may run faster than real time.</summary>
public sealed class MixRecorder(Stream file) : ISoundDevice, IDisposable
{
    private const int Rate = 44100, Channels = 2;

    private readonly List<Voice> voices = [];
    private readonly PeakLimiter limiter = new();
    private readonly float[] frame = new float[(int)(Rate * Clock.FrameSeconds) * Channels];
    private readonly byte[] bytes = new byte[(int)(Rate * Clock.FrameSeconds) * Channels * sizeof(short)];
    private int size;

    /// <summary>Called for each sound that starts, with its time in the file in seconds, the clip and the volume.</summary>
    public Action<double, SoundClip, float>? SoundStarted { get; init; }

    public ISoundVoice Start(SoundClip clip, bool loop, float volume, float pitch, float from)
    {
        SoundStarted?.Invoke((double)size / (Rate * Channels * sizeof(short)), clip, volume);
        var voice = new Voice(clip, loop, from) { Pitch = pitch, Volume = volume, Gain = volume };
        voices.Add(voice);
        return voice;
    }

    /// <summary>Stops all sounds before another world is recorded to the same file.</summary>
    public void StopAll() => voices.ForEach(static voice => voice.Stop());

    /// <summary>Mixes and writes the sound of one frame. Must be called after each frame of the world.</summary>
    public void Advance()
    {
        if (size == 0) file.Write(new byte[WaveFile.HeaderLength]);
        Array.Clear(frame);
        voices.RemoveAll(voice => !voice.MixInto(frame));
        limiter.Process(frame, Channels, Rate);
        for (var i = 0; i < frame.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(i * sizeof(short)), (short)(frame[i] * short.MaxValue));
        file.Write(bytes);
        size += bytes.Length;
    }

    public void Dispose()
    {
        file.Position = 0;
        file.Write(WaveFile.Header(Channels, Rate, size));
        file.Dispose();
    }

    private sealed class Voice(SoundClip clip, bool loop, float from) : ISoundVoice
    {
        private readonly short[] samples = clip.Samples;
        private double position = from * clip.SampleRate;
        private bool stopped;

        public float Volume { get; set; }
        public float Pitch { get; set; }

        /// <summary>The volume at the moment, which moves towards <see cref="Volume"/> in small steps.</summary>
        public float Gain { get; set; }

        public void Set(float volume, float pitch) => (Volume, Pitch) = (volume, pitch);

        public void Stop() => stopped = true;

        /// <summary>Adds the samples of one frame. Returns false when the sound has ended.</summary>
        public bool MixInto(float[] frame)
        {
            var count = samples.Length / clip.Channels;
            var start = Gain;
            Gain += Math.Clamp((stopped ? 0 : Volume) - Gain, -ISoundDevice.MaxVolumeStep, ISoundDevice.MaxVolumeStep);
            for (var i = 0; i < frame.Length; i += Channels, position += (double)Pitch * clip.SampleRate / Rate)
            {
                if (loop && position >= count) position -= count;
                if (position >= count) return false;
                var gain = (start + (Gain - start) * i / frame.Length) / short.MaxValue;
                for (var channel = 0; channel < Channels; channel++) frame[i + channel] += At(count, channel % clip.Channels) * gain;
            }
            return !stopped || Gain > 0;
        }

        private float At(int count, int channel)
        {
            var first = (int)position;
            var next = first + 1 < count ? first + 1 : loop ? 0 : first;
            float a = samples[first * clip.Channels + channel], b = samples[next * clip.Channels + channel];
            return a + (b - a) * (float)(position - first);
        }
    }
}
