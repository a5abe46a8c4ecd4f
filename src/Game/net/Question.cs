namespace Tarnvik.Net;

/// <summary>Something asked of the server, and what is to happen then.</summary>
/// <param name="Values">What the request says besides what everybody knows about the player.</param>
public sealed record Question(Endpoint Endpoint, params (string Name, object Value)[] Values)
{
    /// <summary>
    /// Takes the answer. It reads all of it before it changes anything: a <see cref="FormatException"/> is named in the log, and
    /// counts as no answer.
    /// </summary>
    public Action<string>? Answered { get; init; }

    /// <summary>The same for a list.</summary>
    public Action<Record[]>? Listed { get; init; }

    /// <summary>Nothing came, or nothing of use.</summary>
    public Action? Failed { get; init; }

    /// <summary>Can't be pressed until the answer is there. A failure gives it back; after a success that is up to the answer.</summary>
    public Button? Control { get; init; }

    /// <summary>The player sees that the game waits.</summary>
    public bool Waits { get; init; }

    /// <summary>Not asked again after an answer, until the scene is left or the list is forgotten.</summary>
    public bool Once { get; init; }

    /// <summary>Nobody is told of a failure but the log.</summary>
    public bool Quiet { get; init; }
}
