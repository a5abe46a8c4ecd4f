using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Lets the mascot play its sequences by their names. After the last it goes back to <see cref="Idle"/>.</summary>
public sealed class MascotStatePlayer(MascotFlipbook mascot) : Component, ILateUpdate
{
    /// <summary>It breathes, blinks and looks about.</summary>
    public const string Idle = "thinking";

    private readonly Queue<(string State, bool Loop)> queuedStates = [];
    private bool isLooping;

    public string State { get; private set; } = Idle;

    /// <summary>With an unknown name, what plays goes on.</summary>
    public void Play(string state, bool loop)
    {
        if (!mascot.PlaySequenceOnce(state == Idle ? "idle_rest" : state))
        {
            Log.Warning("Unknown mascot animation: " + state);
            return;
        }
        queuedStates.Clear();
        State = state;
        isLooping = loop;
    }

    public void PlayThenIdle(string state)
    {
        Play(state, loop: false);
        AddAnimation(Idle, loop: true);
    }

    /// <summary>Plays when those before it are through; one that loops gives way at the end of its turn.</summary>
    public void AddAnimation(string state, bool loop) => queuedStates.Enqueue((state, loop));

    public void LateUpdate()
    {
        if (mascot.IsCheering) return;
        if (queuedStates.TryDequeue(out var next)) (State, isLooping) = next;
        else if (!isLooping) State = Idle;
        if (State != Idle && !mascot.PlaySequenceOnce(State)) State = Idle;
    }
}

/// <summary>Starts one of an animator's clips, which are named "1" to "6", by chance.</summary>
public sealed class selectAnim(Animator anim, int numberActiveAnim) : Component
{
    protected override void OnStart()
    {
        var drawn = World.Current.CosmeticRandom.Range(1, Math.Max(1, numberActiveAnim) + 1);
        anim.Trigger($"{(drawn <= 6 ? drawn : 1)}");
    }
}
