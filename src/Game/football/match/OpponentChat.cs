namespace Tarnvik.Football;

/// <summary>Chooses what the simulated opponent says in the chat after a kick.</summary>
public static class OpponentChat
{
    public static readonly string[] Phrases =
    [
        "من بهترم!", "چه خوش میگذرد!", "آفرین، چه گلی!", "ای وای!", "عیبی ندارد!", "شانس آوردی!", "بعدی را میگیرم!", "بازی خوبی بود!",
    ];

    /// <summary>
    /// After an event, the opponent waits some seconds and says one of the listed phrases, or says nothing. A higher <c>RandomNumberLimit</c> makes silence
    /// more likely.
    /// </summary>
    private static readonly Dictionary<string, (int RandomNumberLimit, (int Phrase, int Seconds)[] Messages)> messagesByEventName = new()
    {
        ["QV_this_goal_shodan"] = (9, [(1, 2), (2, 2)]),
        ["QV_khordan_zamin"] = (9, [(4, 2), (6, 1)]),
        ["QV_this_goal_nashodan"] = (9, [(4, 2), (6, 1)]),
        ["karbar_this_goal_shodan"] = (9, [(3, 2), (7, 2)]),
        ["karbar_khordan_zamin"] = (12, [(1, 2), (2, 1), (5, 1)]),
        ["karbar_this_goal_nashodan"] = (12, [(1, 2), (2, 1), (5, 1)]),
    };

    public static string GetShotEventName(ShotResult shotResult, bool isOpponentShot) => (isOpponentShot ? "QV_" : "karbar_") + shotResult switch
    {
        ShotResult.Goal => "this_goal_shodan",
        ShotResult.KickerFell => "khordan_zamin",
        _ => "this_goal_nashodan",
    };

    /// <summary>Returns the number of a phrase, and the delay before it in seconds. Phrase 0 means that the opponent says nothing.</summary>
    public static (int Phrase, int Seconds) payam_hQevi_Gen(string eventName, RandomStream random)
    {
        var randomNumber = random.NextInRange(1, messagesByEventName[eventName].RandomNumberLimit);
        return messagesByEventName[eventName].Messages.FirstOrDefault(message => message.Phrase == randomNumber);
    }
}
