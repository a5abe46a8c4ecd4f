namespace Tarnvik.Engine;

/// <summary>A code-driven animation. In every frame, <paramref name="Pose"/> gets the object and the clip's current time in seconds.</summary>
public sealed record AnimationClip(float Length, Action<SceneObject, float> Pose)
{
    public bool Loop { get; init; }

    /// <summary>Reported to <see cref="Animator.EventReached"/> when the clip reaches their time in seconds. Must be sorted by time.</summary>
    public (float At, string Name)[] Events { get; init; } = [];
}

/// <summary>
/// Plays animation clips on its object. <see cref="Trigger"/> starts a clip at once. When that ends, the clip of a flag that is set plays,
/// if there is one. Game logic may depend on clip events, which also come on time when nothing is drawn, but not on the poses.
/// </summary>
public sealed class Animator : Component, ILateUpdate
{
    private readonly Dictionary<string, AnimationClip> clips = [];
    private readonly HashSet<string> flags = [];
    private readonly Dictionary<string, float> numbers = [];
    private AnimationClip? playing;
    private float time;
    private int nextEvent;

    public string CurrentClipName { get; private set; } = "";

    /// <summary>Called with the name of each <see cref="AnimationClip.Events">clip event</see>.</summary>
    public Action<string>? EventReached { get; set; }

    public Animator Define(string name, AnimationClip clip)
    {
        clips[name] = clip;
        return this;
    }

    public void Trigger(string name)
    {
        if (clips.TryGetValue(name, out var clip)) Play(name, clip);
    }

    public void SetFlag(string name, bool on)
    {
        if (on ? !flags.Add(name) : !flags.Remove(name)) return;
        if (playing == null || CurrentClipName == name) PlayFlagClip();
    }

    public void SetNumber(string name, float value) => numbers[name] = value;

    public float Number(string name) => numbers.GetValueOrDefault(name);

    /// <summary>Stops the current clip in its first pose and clears all flags.</summary>
    public void Rebind()
    {
        playing?.Pose(Object, 0);
        flags.Clear();
        PlayFlagClip();
    }

    private void PlayFlagClip()
    {
        playing = null;
        CurrentClipName = "";
        foreach (var flag in flags)
        {
            if (!clips.TryGetValue(flag, out var clip)) continue;
            Play(flag, clip);
            return;
        }
    }

    private void Play(string name, AnimationClip clip)
    {
        playing = clip;
        CurrentClipName = name;
        time = 0;
        nextEvent = 0;
        clip.Pose(Object, 0);
    }

    public void LateUpdate()
    {
        if (playing is not { } clip) return;
        time += World.Current.Clock.DeltaTime;
        var over = time >= clip.Length;
        clip.Pose(Object, over && !clip.Loop ? clip.Length : clip.Length > 0 ? time % clip.Length : 0);
        while (nextEvent < clip.Events.Length && clip.Events[nextEvent].At <= time)
        {
            EventReached?.Invoke(clip.Events[nextEvent++].Name);
            if (playing != clip) return;
        }
        if (!over) return;
        if (!clip.Loop)
        {
            PlayFlagClip();
            return;
        }
        time %= Math.Max(clip.Length, 0.001f);
        nextEvent = 0;
    }
}
