using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A group that can be joined, as a row of a list.</summary>
/// <param name="CreateEndElement">What stands at the left end, in 200 at most: see <see cref="RowParts.AtLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action Touched, Func<Element> CreateEndElement)
{
    public ListRow ToListRow() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == OwnGroup.Code;
        return RowParts.RowPanel($"group_{Group.Code}", isMine, 108, Touched,
            RowParts.AtRight(54, RowParts.GroupEmblem(Group.EmblemNumber, 86)),
            RowParts.TextRows(110,
                [UntrustedText.Line("txt_group", Group.Name, RowParts.NameStyle(isMine), 250), Group.IsPrivate ? RowParts.InlineIcon("lock", 34) : null],
                RowParts.InlineIcon("group", 36),
                new Label("txt_tedadOzv", $"{Group.MemberCount}/{GroupRecord.MaxMembers}", RowParts.SecondLineStyle(isMine) with { Size = 24 })),
            CreateEndElement());
    }
}
