using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Lets the mascot play its sequences by their names. After the last it goes back to <see cref="Idle"/>.</summary>
public sealed class MascotStatePlayer(MascotFlipbook mascot) : Component, ILateUpdate
{
    /// <summary>It breathes, blinks and looks about.</summary>
    public const string Idle = "thinking";

    private readonly Queue<(string State, bool Loop)> queuedAnimations = [];
    private bool isCurrentLooping;

    public string State { get; private set; } = Idle;

    /// <summary>With an unknown name, what plays goes on.</summary>
    public void Play(string state, bool loop)
    {
        if (!mascot.PlaySequenceOnce(state == Idle ? "idle_rest" : state))
        {
            Log.Warning("Unknown mascot animation: " + state);
            return;
        }
        queuedAnimations.Clear();
        State = state;
        isCurrentLooping = loop;
    }

    public void PlayThenIdle(string state)
    {
        Play(state, loop: false);
        AddAnimation(Idle, loop: true);
    }

    /// <summary>Plays when those before it are through; one that loops gives way at the end of its turn.</summary>
    public void AddAnimation(string state, bool loop) => queuedAnimations.Enqueue((state, loop));

    public void LateUpdate()
    {
        if (mascot.IsCheering) return;
        if (queuedAnimations.TryDequeue(out var next)) (State, isCurrentLooping) = next;
        else if (!isCurrentLooping) State = Idle;
        if (State != Idle && !mascot.PlaySequenceOnce(State)) State = Idle;
    }
}

/// <summary>Starts one of an animator's clips, which are named "1" to "6", by chance.</summary>
public sealed class selectAnim(Animator anim, int numberActiveAnim) : Component
{
    protected override void OnStart()
    {
        var clipNumber = World.Current.EffectsRandom.NextInRange(1, Math.Max(1, numberActiveAnim) + 1);
        anim.PlayClip($"{(clipNumber <= 6 ? clipNumber : 1)}");
    }
}
