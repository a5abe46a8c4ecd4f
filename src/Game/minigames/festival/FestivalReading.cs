using static Tarnvik.Minigames.FestivalStatus;

namespace Tarnvik.Minigames;

/// <summary>What the icon and the window say about a festival that has a definition.</summary>
public sealed class FestivalReading(BrenmarSweetFestival festival)
{
    public Wording Words { get; } = new(FestivalText.Labels, festival.Settings.usePersian);

    public FestivalState State => festival.Model!.State;
    public FestivalDefinition Definition => State.definition!;

    /// <summary>Also on the day of grace, when the status says something else.</summary>
    public bool IsLocked => Player.HighestLevel + 1 < Definition.unlockLevel;

    /// <summary>On the day of grace only who has a gift to take has any business here. The others come to the next festival.</summary>
    public bool HasPart => festival.Status switch
    {
        ClaimOnly => CanCollect,
        Expired => State.wins > 0,
        _ => true,
    };

    private bool CanCollect => festival.CanClaim(festival.Model!.NextStage);

    /// <summary>Every gift is taken: no time runs, and words stand in its place.</summary>
    public bool IsComplete => festival.ClockReady && festival.Status is Complete;

    public string StatusLine => festival.Status switch
    {
        _ when festival.LastError != null => Words.T("error"),
        _ when !festival.ClockReady => Words.T("connect"),
        Upcoming => Words.T("upcoming"),
        Locked => $"{Words.T("unlock")} {Words.N(Definition.unlockLevel)}",
        ClaimOnly when CanCollect => Words.T("claimOnly"),
        Complete => Words.T("complete"),
        Expired or ClaimOnly => Words.T("expired"),
        _ => Words.T("lossSafe"),
    };

    /// <summary>No win brings a sweet any more.</summary>
    private bool IsOver => festival.Status is Complete or Expired or ClaimOnly;

    private long SecondsLeft => Math.Max(0, festival.Status switch
    {
        Upcoming => Definition.startsUtc,
        ClaimOnly => Definition.GraceEndsUtc,
        _ => Definition.endsUtc,
    } - festival.NowUtc);

    /// <summary>A word when there is one to say, else the time that is left. This is written each second.</summary>
    public void WriteIconTime(Label label)
    {
        if (CanCollect) label.Text = Words.T("collect");
        else if (festival.Status is Complete) label.Text = Words.T("completeShort");
        else if (festival.Status is Expired) label.Text = Words.T("expiredShort");
        else if (!festival.ClockReady) label.Text = "--:--";
        else label.WriteHours(SecondsLeft, Words.T("days"));
    }

    public void WriteWindowTime(Label label)
    {
        if (!festival.ClockReady) label.Text = Words.T("connect");
        else if (IsComplete) label.Text = Words.T("complete");
        else if (festival.Status is Expired || !HasPart) label.Text = Words.T("expired");
        else label.WriteHours(SecondsLeft, Words.T("days"));
    }

    public string MainButton(int stage) =>
        Words.T(festival.CanClaim(stage) ? "collect" : IsOver ? "close" : "play");

    /// <summary>The wins on the way from the stage before to this one.</summary>
    public (int Done, int Span) Progress(int stage)
    {
        var from = Definition.GoalBefore(stage);
        var span = Definition.goals[stage] - from;
        return (Math.Clamp(State.wins - from, 0, span), span);
    }

    public string Share(int part, int whole) => $"{Words.N(part)} / {Words.N(whole)}";
}
