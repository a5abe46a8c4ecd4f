using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The data for a player's row in a list: rank, name, icons, cups and level.</summary>
/// <param name="Rank">The best player has rank 1.</param>
public sealed record userClass(int Rank, string Code, string Name, int Level, int Cups)
{
    public int FootballAwardLevel { get; init; }
    public bool IsAdmin { get; init; }

    /// <summary>True if <see cref="Cups"/> holds the player's stars, not cups. The row then shows a star icon.</summary>
    public bool ShowsStarsInsteadOfCups { get; init; }

    /// <summary>The text below the name. Empty if there is none. <see cref="SecondLineIconName"/> adds an icon in front of it.</summary>
    public string SecondLine { get; init; } = "";
    public string? SecondLineIconName { get; init; }

    public Action? OnTouch { get; init; }

    private bool IsPlayer => Code == Player.Id;

    public ListRow ToListRow() => new(108, Build);

    public Element Build()
    {
        var maxTextWidth = Cups == 0 ? 366 : 250;
        var iconsWidth = (IsAdmin ? 44 : 0) + (FootballAwardLevel is >= 1 and <= 3 ? 58 : 0);
        var name = PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_USER", Name, RowElementFactory.GetNameStyle(IsPlayer), maxTextWidth - iconsWidth);
        var secondLineWidth = SecondLineIconName == null ? maxTextWidth : maxTextWidth - 34;
        var secondLine = SecondLine.Length == 0
            ? null
            : PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_second", SecondLine, RowElementFactory.GetSecondLineStyle(IsPlayer), secondLineWidth);
        return RowElementFactory.CreateRowPanel(IsPlayer ? "user_me" : $"user_{Rank}", IsPlayer, 104, OnTouch,
            RowElementFactory.CreateRankBadge(Rank, IsPlayer),
            RowElementFactory.CreateTextLines(RowElementFactory.RightTextMarginWhenRankShown,
                [name, IsAdmin ? RowElementFactory.CreateInlineIcon("admin_mark", 38) : null,
                    RowElementFactory.CreateFootballAwardIcon(FootballAwardLevel)],
                SecondLineIconName == null ? null : RowElementFactory.CreateInlineIcon(SecondLineIconName, 28), secondLine),
            RowElementFactory.CreateCupOrStarBadge(Cups, ShowsStarsInsteadOfCups),
            RowElementFactory.CreateLevelBadge(Level));
    }
}
