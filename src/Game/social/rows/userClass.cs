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
    public string Second { get; init; } = "";
    public string? SecondIcon { get; init; }

    public Action? Touched { get; init; }

    private bool IsMine => Code == Player.Code;

    public ListRow InList() => new(108, Build);

    public Element Build()
    {
        var room = Cups == 0 ? 366 : 250;
        var marks = (IsAdmin ? 44 : 0) + (Shoe is >= 1 and <= 3 ? 58 : 0);
        var name = OthersText.Line("txt_USER", Name, RowParts.NameStyle(IsMine), room - marks);
        var secondRoom = SecondIcon == null ? room : room - 34;
        var second = Second.Length == 0 ? null : OthersText.Line("txt_second", Second, RowParts.SecondStyle(IsMine), secondRoom);
        return RowParts.Ground(IsMine ? "user_me" : $"user_{Place}", IsMine, 104, Touched,
            RowParts.Rank(Place, IsMine),
            RowParts.Lines(RowParts.AfterRank,
                [name, IsAdmin ? RowParts.Icon("admin_mark", 38) : null, RowParts.Shoe(Shoe)],
                SecondIcon == null ? null : RowParts.Icon(SecondIcon, 28), second),
            RowParts.Cups(Cups, CountsStars),
            RowParts.Level(Level));
    }
}
