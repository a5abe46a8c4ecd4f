namespace Tarnvik.Minigames;

/// <summary>
/// Converts the festival's progress to JSON and back. A missing festival or gift is stored as an empty record, because the file format doesn't allow null.
/// </summary>
public static class FestivalSaveCodec
{
    internal sealed record Envelope(int format, bool hasDefinition, bool hasPending, FestivalState? state);

    private static readonly FestivalDefinition EmptyDefinition = new() { claimGraceSeconds = 0, unlockLevel = 0, goals = [], rewards = [] };
    private static readonly FestivalPendingClaim EmptyClaim = new(0, "", []);

    public static string Encode(FestivalState state) => Json.Write(
        new Envelope(
            format: 1,
            hasDefinition: state.definition != null,
            hasPending: state.pending != null,
            state with { definition = state.definition ?? EmptyDefinition, pending = state.pending ?? EmptyClaim }),
        MinigameJsonContext.Default.Envelope);

    public static FestivalState Decode(string text)
    {
        if (Json.Read(text, MinigameJsonContext.Default.Envelope) is not { format: 1, state: { } state } envelope)
        {
            throw new FormatException("Invalid event save envelope.");
        }
        if (!envelope.hasDefinition) state.definition = null;
        if (!envelope.hasPending) state.pending = null;
        return state;
    }
}
