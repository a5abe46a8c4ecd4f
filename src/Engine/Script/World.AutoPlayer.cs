using System.Collections;

namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>Set by the game. Plays the current level for this many moves, or to its end if null.</summary>
    public Func<int?, IEnumerator>? AutoPlayMoves { get; set; }

    /// <summary>Filled by the game. Special ways to play automatically. The key is the word after "play" in a script, as in "play win".</summary>
    public Dictionary<string, Func<IEnumerator>> AutoPlayersByScriptWord { get; } = [];
}
