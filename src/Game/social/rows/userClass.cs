using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A player in a list: rank, name, marks, cups and level.</summary>
/// <param name="Place">From 1.</param>
public sealed record userClass(int Place, string Code, string Name, int Level, int Cups)
{
    public int Shoe { get; init; }
    public bool IsAdmin { get; init; }

    /// <summary>The place depends on stars instead of cups.</summary>
    public bool CountsStars { get; init; }

    /// <summary>Under the name, after its small picture if it has one.</summary>
    public string SecondLine { get; init; } = "";
    public string? SecondIcon { get; init; }

    public Action? Touched { get; init; }

    private bool IsMine => Code == Player.Code;

    public ListRow ToListRow() => new(108, Build);

    public Element Build()
    {
        var room = Cups == 0 ? 366 : 250;
        var marks = (IsAdmin ? 44 : 0) + (Shoe is >= 1 and <= 3 ? 58 : 0);
        var name = UntrustedText.Line("txt_USER", Name, RowParts.NameStyle(IsMine), room - marks);
        var secondRoom = SecondIcon == null ? room : room - 34;
        var second = SecondLine.Length == 0 ? null : UntrustedText.Line("txt_second", SecondLine, RowParts.SecondLineStyle(IsMine), secondRoom);
        return RowParts.RowPanel(IsMine ? "user_me" : $"user_{Place}", IsMine, 104, Touched,
            RowParts.RankBadge(Place, IsMine),
            RowParts.TextRows(RowParts.TextInsetAfterRank,
                [name, IsAdmin ? RowParts.InlineIcon("admin_mark", 38) : null, RowParts.ShoeIcon(Shoe)],
                SecondIcon == null ? null : RowParts.InlineIcon(SecondIcon, 28), second),
            RowParts.CupsBadge(Cups, CountsStars),
            RowParts.LevelBadge(Level));
    }
}
