using System.Collections;

namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>Plays by itself for a number of moves, or to the end when there is none. Set by the game.</summary>
    public Func<int?, IEnumerator>? AutoPlayer { get; set; }

    /// <summary>What the step "play" does when a word follows it: "play win". Filled by the game.</summary>
    public Dictionary<string, Func<IEnumerator>> AutoPlayModes { get; } = [];
}
