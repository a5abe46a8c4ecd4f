using static Tarnvik.Minigames.FestivalStatus;

namespace Tarnvik.Minigames;

/// <summary>Provides the texts and numbers that the festival's icon and window show. Most members can only be used after a festival has been started.</summary>
public sealed class FestivalViewModel(BrenmarSweetFestival festival)
{
    public LocalizedTexts Texts { get; } = new(FestivalText.Labels, festival.Settings.usePersian);

    public FestivalState State => festival.Model!.State;
    public FestivalDefinition Definition => State.definition!;

    public bool IsLocked => Player.HighestLevel + 1 < Definition.unlockLevel;

    /// <summary>True until the festival ends. Afterwards, true only if the player has a gift to collect or a result to see.</summary>
    public bool IsRelevantToPlayer => festival.Status switch
    {
        ClaimOnly => CanCollectGift,
        Expired => State.wins > 0,
        _ => true,
    };

    private bool CanCollectGift => festival.CanClaim(festival.Model!.NextStage);

    /// <summary>True if the player has collected all gifts. The window then shows a text instead of the remaining time.</summary>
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

    private bool HasStoppedCountingWins => festival.Status is Complete or Expired or ClaimOnly;

    private long SecondsUntilStartOrEnd => Math.Max(0, festival.Status switch
    {
        Upcoming => Definition.startsUtc,
        ClaimOnly => Definition.ClaimPeriodEndsUtc,
        _ => Definition.endsUtc,
    } - festival.NowUtc);

    /// <summary>Shows the festival's state below its icon: a short text such as "collect", or the remaining time. Called once a second.</summary>
    public void ShowStatusOrCountdownOnIcon(Label label)
    {
        if (CanCollectGift) label.Text = Texts.Get("collect");
        else if (festival.Status is Complete) label.Text = Texts.Get("completeShort");
        else if (festival.Status is Expired) label.Text = Texts.Get("expiredShort");
        else if (!festival.ClockReady) label.Text = "--:--";
        else label.ShowHoursOrDays(SecondsUntilStartOrEnd, Texts.Get("days"));
    }

    public void ShowStatusOrCountdownInWindow(Label label)
    {
        if (!festival.ClockReady) label.Text = Texts.Get("connect");
        else if (IsComplete) label.Text = Texts.Get("complete");
        else if (festival.Status is Expired || !IsRelevantToPlayer) label.Text = Texts.Get("expired");
        else label.ShowHoursOrDays(SecondsUntilStartOrEnd, Texts.Get("days"));
    }

    public string GetMainButtonText(int stageIndex) =>
        Texts.Get(festival.CanClaim(stageIndex) ? "collect" : HasStoppedCountingWins ? "close" : "play");

    /// <summary>Returns the progress towards one gift, counted from the previous gift. With goals of 3 and 8 wins, the second gift needs 5 more wins.</summary>
    public (int WinsInStage, int WinsNeeded) GetStageProgress(int stage)
    {
        var previousGoal = Definition.GetPreviousGoal(stage);
        var winsNeeded = Definition.goals[stage] - previousGoal;
        return (Math.Clamp(State.wins - previousGoal, 0, winsNeeded), winsNeeded);
    }

    public string FormatFraction(int part, int total) => $"{Texts.Number(part)} / {Texts.Number(total)}";
}
