using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Stores the last ten chat responses of the server on the device, so that only newer messages have to be fetched.</summary>
public static class SavedChatResponses
{
    private const int MaxSavedServerResponses = 10, MaxMergedResponseLength = 20_000;
    private const string EmptySlotMarker = "---";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The stored responses, oldest first.</summary>
    public static List<string> ServerResponsesWithMessages =>
        [.. Enumerable.Range(1, MaxSavedServerResponses).Select(static slot => Storage.GetText(GetServerResponseStorageKey(slot), EmptySlotMarker))
            .Where(static text => text != EmptySlotMarker)];

    /// <summary>If true, saving another response deletes the oldest one, unless the new response is merged with the last one.</summary>
    public static bool IsFull => ServerResponsesWithMessages.Count == MaxSavedServerResponses;

    /// <summary>The chat messages that are stored on the device, newest first.</summary>
    public static ServerResponseRecord[] MessageRecords =>
    [
        .. Enumerable.Reverse(ServerResponsesWithMessages).SelectMany(static response => response.Split('~')[..^1])
            .Select(static (text, i) => new ServerResponseRecord(text, i)),
    ];

    /// <param name="mergesWithLast">True to merge the response with the last stored one, unless the last one is already too long. Only ten responses can be
    /// stored, so merging keeps older messages longer.</param>
    public static void save_chat(string response, bool mergesWithLast = false)
    {
        var responses = ServerResponsesWithMessages;
        if (mergesWithLast && responses is [.., { Length: < MaxMergedResponseLength } lastResponse]) responses[^1] = response + lastResponse;
        else responses.Add(response);
        StoreServerResponses([.. responses.TakeLast(MaxSavedServerResponses)]);
        Storage.TrySave();
    }

    public static void clear_chat_saveShode() => StoreServerResponses([]);

    private static void StoreServerResponses(string[] responses)
    {
        for (var slot = 1; slot <= MaxSavedServerResponses; slot++)
            Storage.Set(GetServerResponseStorageKey(slot), responses.ElementAtOrDefault(slot - 1) ?? EmptySlotMarker);
    }

    private static string GetServerResponseStorageKey(int slotNumber) => $"chat{slotNumber}";
}
