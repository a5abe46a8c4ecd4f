using System.Collections;

namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>Plays the current level automatically. The argument is the number of moves, or null to play to the end. Set by the game.</summary>
    public Func<int?, IEnumerator>? PlayMovesAutomatically { get; set; }

    /// <summary>
    /// Further ways to play automatically, added by the game. The key is the word that follows "play" in a script, as in "play win".
    /// </summary>
    public Dictionary<string, Func<IEnumerator>> AutoPlayModesByName { get; } = [];
}
