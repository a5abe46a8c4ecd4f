using System.Collections;

namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>Plays by itself for a number of moves, or to the end when there is none. Set by the game.</summary>
    public Func<int?, IEnumerator>? AutoPlayer { get; set; }
}
