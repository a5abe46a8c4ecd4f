using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Plays the mascot's animations by their names. After the last one, the mascot returns to <see cref="Idle"/>, unless that animation loops.</summary>
public sealed class MascotStatePlayer(MascotFlipbook mascot) : Component, ILateUpdate
{
    /// <summary>The name of the idle animation, in which the mascot breathes, blinks and looks around.</summary>
    public const string Idle = "thinking";

    private readonly Queue<(string State, bool Loop)> queuedAnimations = [];
    private bool isCurrentLooping;

    public string State { get; private set; } = Idle;

    /// <summary>Plays an animation at once. If the name is unknown, the current animation continues.</summary>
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

    /// <summary>Queues an animation, which starts after all earlier ones. A looping animation ends after its current run if another one is queued.</summary>
    public void AddAnimation(string state, bool loop) => queuedAnimations.Enqueue((state, loop));

    public void LateUpdate()
    {
        if (mascot.IsCheering) return;
        if (queuedAnimations.TryDequeue(out var next)) (State, isCurrentLooping) = next;
        else if (!isCurrentLooping) State = Idle;
        if (State != Idle && !mascot.PlaySequenceOnce(State)) State = Idle;
    }
}

/// <summary>Makes the mascot greet the player with a random movement when the main page opens.</summary>
public sealed class selectAnim(Animator anim, int numberActiveAnim) : Component
{
    protected override void OnStart()
    {
        var clipNumber = World.Current.EffectsRandom.NextInRange(1, Math.Max(1, numberActiveAnim) + 1);
        anim.PlayClip($"{(clipNumber <= 6 ? clipNumber : 1)}");
    }
}
