using static Tarnvik.Minigames.FestivalStatus;

namespace Tarnvik.Minigames;

/// <summary>What the icon and the window say about a festival that has a definition.</summary>
public sealed class FestivalViewModel(BrenmarSweetFestival festival)
{
    public LocalizedTexts Texts { get; } = new(FestivalText.Labels, festival.Settings.usePersian);

    public FestivalState State => festival.Model!.State;
    public FestivalDefinition Definition => State.definition!;

    /// <summary>Also on the day of grace, when the status says something else.</summary>
    public bool IsLocked => Player.HighestLevel + 1 < Definition.unlockLevel;

    /// <summary>On the day of grace only who has a gift to take has any business here. The others come to the next festival.</summary>
    public bool IsRelevantToPlayer => festival.Status switch
    {
        ClaimOnly => CanCollectGift,
        Expired => State.wins > 0,
        _ => true,
    };

    private bool CanCollectGift => festival.CanClaim(festival.Model!.NextStage);

    /// <summary>Every gift is taken: no time runs, and words stand in its place.</summary>
    public bool IsComplete => festival.ClockReady && festival.Status is Complete;

    public string StatusText => festival.Status switch
    {
        _ when festival.LastError != null => Texts.Get("error"),
        _ when !festival.ClockReady => Texts.Get("connect"),
        Upcoming => Texts.Get("upcoming"),
        Locked => $"{Texts.Get("unlock")} {Texts.Number(Definition.unlockLevel)}",
        ClaimOnly when CanCollectGift => Texts.Get("claimOnly"),
        Complete => Texts.Get("complete"),
        Expired or ClaimOnly => Texts.Get("expired"),
        _ => Texts.Get("lossSafe"),
    };

    /// <summary>No win brings a sweet any more.</summary>
    private bool HasWinCountingEnded => festival.Status is Complete or Expired or ClaimOnly;

    private long SecondsLeft => Math.Max(0, festival.Status switch
    {
        Upcoming => Definition.startsUtc,
        ClaimOnly => Definition.ClaimPeriodEndsUtc,
        _ => Definition.endsUtc,
    } - festival.NowUtc);

    /// <summary>A word when there is one to say, else the time that is left. This is written each second.</summary>
    public void ShowTimeOnIcon(Label label)
    {
        if (CanCollectGift) label.Text = Texts.Get("collect");
        else if (festival.Status is Complete) label.Text = Texts.Get("completeShort");
        else if (festival.Status is Expired) label.Text = Texts.Get("expiredShort");
        else if (!festival.ClockReady) label.Text = "--:--";
        else label.ShowHoursOrDays(SecondsLeft, Texts.Get("days"));
    }

    public void ShowTimeInWindow(Label label)
    {
        if (!festival.ClockReady) label.Text = Texts.Get("connect");
        else if (IsComplete) label.Text = Texts.Get("complete");
        else if (festival.Status is Expired || !IsRelevantToPlayer) label.Text = Texts.Get("expired");
        else label.ShowHoursOrDays(SecondsLeft, Texts.Get("days"));
    }

    public string GetMainButtonText(int stage) =>
        Texts.Get(festival.CanClaim(stage) ? "collect" : HasWinCountingEnded ? "close" : "play");

    /// <summary>The wins on the way from the stage before to this one.</summary>
    public (int WinsInStage, int WinsNeeded) GetStageProgress(int stage)
    {
        var previousGoal = Definition.GetPreviousGoal(stage);
        var winsNeeded = Definition.goals[stage] - previousGoal;
        return (Math.Clamp(State.wins - previousGoal, 0, winsNeeded), winsNeeded);
    }

    public string FormatFraction(int part, int total) => $"{Texts.Number(part)} / {Texts.Number(total)}";
}
