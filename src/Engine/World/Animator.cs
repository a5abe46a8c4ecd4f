namespace Tarnvik.Engine;

/// <summary>
/// An animation whose poses are set by code: <paramref name="ApplyPose"/> is called in every frame with the object and the clip's current time in seconds.
/// </summary>
public sealed record AnimationClip(float DurationSeconds, Action<SceneObject, float> ApplyPose)
{
    public bool IsLooping { get; init; }

    /// <summary>The clip's events, sorted by time. When the clip reaches an event, <see cref="Animator.OnClipEvent"/> is called with its name.</summary>
    public (float Seconds, string Name)[] Events { get; init; } = [];
}

/// <summary>Plays animation clips on its object. Game logic may rely on clip events, but not on poses, which are purely visual.</summary>
public sealed class Animator : Component, ILateUpdate
{
    private readonly Dictionary<string, AnimationClip> clips = [];
    private readonly HashSet<string> enabledIdleClips = [];
    private readonly Dictionary<string, float> parameters = [];
    private AnimationClip? currentClip;
    private float secondsSinceClipStart;
    private int nextEventIndex;

    public string CurrentClipName { get; private set; } = "";

    /// <summary>Called with the name of each <see cref="AnimationClip.Events">clip event</see>, even if the game runs without rendering.</summary>
    public Action<string>? OnClipEvent { get; set; }

    public Animator AddClip(string name, AnimationClip clip)
    {
        clips[name] = clip;
        return this;
    }

    public void PlayClip(string name)
    {
        if (clips.TryGetValue(name, out var clip)) Play(name, clip);
    }

    /// <summary>Turns an idle clip on or off. Idle clips play when no other clip is playing.</summary>
    public void SetIdleClipEnabled(string name, bool isEnabled)
    {
        if (isEnabled ? !enabledIdleClips.Add(name) : !enabledIdleClips.Remove(name)) return;
        if (currentClip == null || CurrentClipName == name) PlayIdleClip();
    }

    public void SetParameter(string name, float value) => parameters[name] = value;

    public float GetParameter(string name) => parameters.GetValueOrDefault(name);

    /// <summary>
    /// Resets the object to the first pose of the current clip and stops all clips. As no idle clip is enabled any more, <see cref="PlayIdleClip"/> ends the
    /// current clip without starting another.
    /// </summary>
    public void StopClipsAndResetPose()
    {
        currentClip?.ApplyPose(Object, 0);
        enabledIdleClips.Clear();
        PlayIdleClip();
    }

    private void PlayIdleClip()
    {
        currentClip = null;
        CurrentClipName = "";
        foreach (var clipName in enabledIdleClips)
        {
            if (!clips.TryGetValue(clipName, out var clip)) continue;
            Play(clipName, clip);
            return;
        }
    }

    private void Play(string name, AnimationClip clip)
    {
        currentClip = clip;
        CurrentClipName = name;
        secondsSinceClipStart = 0;
        nextEventIndex = 0;
        clip.ApplyPose(Object, 0);
    }

    public void LateUpdate()
    {
        if (currentClip is not { } clip) return;
        secondsSinceClipStart += World.Current.Clock.DeltaTime;
        var isOver = secondsSinceClipStart >= clip.DurationSeconds;
        clip.ApplyPose(Object, isOver && !clip.IsLooping ? clip.DurationSeconds : clip.DurationSeconds > 0 ? secondsSinceClipStart % clip.DurationSeconds : 0);
        while (nextEventIndex < clip.Events.Length && clip.Events[nextEventIndex].Seconds <= secondsSinceClipStart)
        {
            OnClipEvent?.Invoke(clip.Events[nextEventIndex++].Name);
            if (currentClip != clip) return;
        }
        if (!isOver) return;
        if (!clip.IsLooping)
        {
            PlayIdleClip();
            return;
        }
        secondsSinceClipStart %= Math.Max(clip.DurationSeconds, 0.001f);
        nextEventIndex = 0;
    }
}
