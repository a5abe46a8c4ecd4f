using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A group that can be joined, as a row of a list.</summary>
/// <param name="End">What stands at the left end, in 200 at most: see <see cref="RowParts.AtLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action Touched, Func<Element> End)
{
    public ListRow InList() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == OwnGroup.Code;
        return RowParts.Ground($"group_{Group.Code}", isMine, 108, Touched,
            RowParts.AtRight(54, RowParts.Emblem(Group.Avator, 86)),
            RowParts.Lines(110,
                [OthersText.Line("txt_group", Group.Name, RowParts.NameStyle(isMine), 250), Group.IsPrivate ? RowParts.Icon("lock", 34) : null],
                RowParts.Icon("group", 36),
                new Label("txt_tedadOzv", $"{Group.Members}/{GroupRecord.MostMembers}", RowParts.SecondStyle(isMine) with { Size = 24 })),
            End());
    }
}
