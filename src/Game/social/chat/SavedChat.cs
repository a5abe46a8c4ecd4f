using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The last ten answers of the chat, kept on the device so that only what is newer has to be asked for.</summary>
public static class SavedChat
{
    private const int SlotCount = 10, MaxMergedLength = 20_000;
    private const string EmptySlot = "---";

    private static Store Store => World.Current.Store;

    /// <summary>The oldest first.</summary>
    public static List<string> Answers =>
        [.. Enumerable.Range(1, SlotCount).Select(static slot => Store.Text(SlotKey(slot), EmptySlot)).Where(static text => text != EmptySlot)];

    /// <summary>The next answer pushes out the oldest.</summary>
    public static bool IsFull => Answers.Count == SlotCount;

    /// <summary>Those of all answers as if they had come in one: the newest first.</summary>
    public static ServerRecord[] Records =>
    [
        .. Enumerable.Reverse(Answers).SelectMany(static answer => answer.Split('~')[..^1]).Select(static (text, i) => new ServerRecord(text, i)),
    ];

    /// <param name="followsLast">It shares the slot of the last: a lively chat would else push all others out within minutes.</param>
    public static void save_chat(string answer, bool followsLast = false)
    {
        var answers = Answers;
        if (followsLast && answers is [.., { Length: < MaxMergedLength } last]) answers[^1] = answer + last;
        else answers.Add(answer);
        StoreAnswers([.. answers.TakeLast(SlotCount)]);
        Store.TrySave();
    }

    public static void clear_chat_saveShode() => StoreAnswers([]);

    private static void StoreAnswers(string[] answers)
    {
        for (var slot = 1; slot <= SlotCount; slot++) Store.Set(SlotKey(slot), answers.ElementAtOrDefault(slot - 1) ?? EmptySlot);
    }

    private static string SlotKey(int slot) => $"chat{slot}";
}
