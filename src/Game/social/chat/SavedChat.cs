using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The last ten answers of the chat, kept on the device so that only what is newer has to be asked for.</summary>
public static class SavedChat
{
    private const int SlotCount = 10, MaxMergedResponseLength = 20_000;
    private const string EmptySlotText = "---";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The oldest first.</summary>
    public static List<string> SavedResponses =>
        [.. Enumerable.Range(1, SlotCount).Select(static slot => Store.GetText(GetSlotKey(slot), EmptySlotText)).Where(static text => text != EmptySlotText)];

    /// <summary>The next answer pushes out the oldest.</summary>
    public static bool AreAllSlotsFull => SavedResponses.Count == SlotCount;

    /// <summary>Those of all answers as if they had come in one: the newest first.</summary>
    public static ServerRecord[] Records =>
    [
        .. Enumerable.Reverse(SavedResponses).SelectMany(static response => response.Split('~')[..^1]).Select(static (text, i) => new ServerRecord(text, i)),
    ];

    /// <param name="mergesWithLast">It shares the slot of the last: a lively chat would else push all others out within minutes.</param>
    public static void save_chat(string response, bool mergesWithLast = false)
    {
        var responses = SavedResponses;
        if (mergesWithLast && responses is [.., { Length: < MaxMergedResponseLength } lastResponse]) responses[^1] = response + lastResponse;
        else responses.Add(response);
        StoreResponses([.. responses.TakeLast(SlotCount)]);
        Store.TrySave();
    }

    public static void clear_chat_saveShode() => StoreResponses([]);

    private static void StoreResponses(string[] responses)
    {
        for (var slot = 1; slot <= SlotCount; slot++) Store.Set(GetSlotKey(slot), responses.ElementAtOrDefault(slot - 1) ?? EmptySlotText);
    }

    private static string GetSlotKey(int slot) => $"chat{slot}";
}
