using System.Globalization;

namespace Tarnvik.Account;

/// <summary>A small panel with three pages about the player's credit. Credit is a percentage bonus on cash prizes.</summary>
public sealed class EtebarPelvariPanel(EtebarPelvariPanel.ViewReferences views) : Component
{
    private const string Unknown = "--";
    private const float ProgressBarWidth = 420;

    private static readonly Color selectedTabTextColor = Color.FromHex("#FFF6E8"), otherTabTextColor = Color.FromHex("#6A3C12");

    private CreditValues? playerCreditValues;

    /// <summary>Example values until the player's own are known: a bonus of 23% on cash prizes, and 740 of the 900 points needed for 24%.</summary>
    public CreditValues Preview { get; init; } = new(23, 740, 900);

    /// <summary>
    /// If true, the panel shows the example values in <see cref="Preview"/> until the player's own values are known. If false, it shows "--".
    /// </summary>
    public bool useDemoDataInPlayMode { get; init; }

    public long exampleBasePrizeToman { get; init; } = 400_000_000;

    public bool HasLiveData => playerCreditValues != null;
    public int CurrentPage { get; private set; }
    public Signal OnClosed { get; } = new();

    /// <exception cref="ArgumentOutOfRangeException">A value is invalid. The panel still shows the old values.</exception>
    public void SetData(float bonusPercent, int points, int nextLevelPoints)
    {
        if (!float.IsFinite(bonusPercent) || bonusPercent < 0) throw new ArgumentOutOfRangeException(nameof(bonusPercent));
        ArgumentOutOfRangeException.ThrowIfNegative(points);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(nextLevelPoints);
        playerCreditValues = new(bonusPercent, points, nextLevelPoints);
        Refresh();
    }

    public void ClearData()
    {
        playerCreditValues = null;
        Refresh();
    }

    public void Close()
    {
        Object.Active = false;
        OnClosed.Raise();
    }

    public void SelectPage(int index)
    {
        CurrentPage = Math.Clamp(index, 0, views.pages.Length - 1);
        for (var i = 0; i < views.pages.Length; i++)
        {
            var isSelected = i == CurrentPage;
            views.pages[i].Active = isSelected;
            var spriteName = isSelected ? PrizeCreditWindowStyle.SelectedTabSpriteName : PrizeCreditWindowStyle.PalePanelSpriteName;
            views.tabs[i].ShowSprite(spriteName);
            views.tabLabels[i].Color = isSelected ? selectedTabTextColor : otherTabTextColor;
            views.tabLabels[i].Style = PrizeCreditWindowStyle.AddOutlineForBackground(spriteName, views.tabLabels[i].Style);
        }
    }

    protected override void OnEnabled()
    {
        SelectPage(0);
        Refresh();
    }

    private static string FormatThousands(decimal amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    private void Refresh()
    {
        var (percent, points, target) = playerCreditValues
            ?? new(MathF.Max(Preview.Percent, 0), Math.Max(Preview.Points, 0), Math.Max(Preview.TargetPoints, 1));
        var isWaitingForData = playerCreditValues == null && !useDemoDataInPlayMode;
        views.examplePercent.Text = percent.ToString("0.##", CultureInfo.InvariantCulture) + "٪";
        views.currentPercent.Text = views.benefitPercent.Text = isWaitingForData ? Unknown : views.examplePercent.Text;
        views.currentPoints.Text = isWaitingForData ? Unknown : $"{points}";
        views.targetPoints.Text = isWaitingForData ? Unknown : $"{target}";
        CreditText.Write(views.status, isWaitingForData ? "در انتظار اطلاعات حساب" : "امتیاز ویژهٔ حساب شما");

        var progress = isWaitingForData ? 0 : Math.Clamp((float)points / target, 0, 1);
        views.progressFill.Size = (progress * ProgressBarWidth, views.progressFill.Height);
        views.progressFill.Active = progress > 0;
        ShowExample(percent);
    }

    private void ShowExample(float percent)
    {
        decimal prize = Math.Max(0, exampleBasePrizeToman);
        views.basePrize.Text = FormatThousands(prize);
        try
        {
            var extra = Math.Round(prize * (decimal)percent / 100, MidpointRounding.AwayFromZero);
            views.totalPrize.Text = FormatThousands(prize + extra);
            views.extraPrize.Text = FormatThousands(extra);
        }
        catch (OverflowException)
        {
            views.extraPrize.Text = views.totalPrize.Text = Unknown;
        }
    }

    /// <param name="Percent">The player's credit, a bonus on cash prizes.</param>
    /// <param name="TargetPoints">The number of points at which <paramref name="Percent"/> grows by 1.</param>
    public sealed record CreditValues(float Percent, int Points, int TargetPoints);

    public sealed record ViewReferences(
        Element[] pages, Button[] tabs, Label[] tabLabels,
        Label currentPercent, Label benefitPercent, Label currentPoints, Label targetPoints, Label status, Element progressFill,
        Label examplePercent, Label basePrize, Label extraPrize, Label totalPrize);
}
