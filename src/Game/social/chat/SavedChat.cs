using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The last ten answers of the chat, kept on the device so that only what is newer has to be asked for.</summary>
public static class SavedChat
{
    private const int Slots = 10, LongestJoined = 20_000;
    private const string Free = "---";

    private static Store Store => World.Current.Store;

    /// <summary>The oldest first.</summary>
    public static List<string> Answers =>
        [.. Enumerable.Range(1, Slots).Select(static slot => Store.Text(Key(slot), Free)).Where(static text => text != Free)];

    /// <summary>The next answer pushes out the oldest.</summary>
    public static bool IsFull => Answers.Count == Slots;

    /// <summary>Those of all answers as if they had come in one: the newest first.</summary>
    public static Record[] Records =>
    [
        .. Enumerable.Reverse(Answers).SelectMany(static answer => answer.Split('~')[..^1]).Select(static (text, i) => new Record(text, i)),
    ];

    /// <param name="followsLast">It shares the slot of the last: a lively chat would else push all others out within minutes.</param>
    public static void save_chat(string answer, bool followsLast = false)
    {
        var answers = Answers;
        if (followsLast && answers is [.., { Length: < LongestJoined } last]) answers[^1] = answer + last;
        else answers.Add(answer);
        Write([.. answers.TakeLast(Slots)]);
        Store.TrySave();
    }

    public static void clear_chat_saveShode() => Write([]);

    private static void Write(string[] answers)
    {
        for (var slot = 1; slot <= Slots; slot++) Store.Set(Key(slot), answers.ElementAtOrDefault(slot - 1) ?? Free);
    }

    private static string Key(int slot) => $"chat{slot}";
}
