using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A group that can be joined, as a row of a list.</summary>
/// <param name="CreateLeftEndElement">What stands at the left end, in 200 at most: see <see cref="ListRowParts.AlignLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action OnTouch, Func<Element> CreateLeftEndElement)
{
    public ListRow ToListRow() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == OwnGroup.Code;
        return ListRowParts.CreateRowPanel($"group_{Group.Code}", isMine, 108, OnTouch,
            ListRowParts.AlignRight(54, ListRowParts.CreateGroupEmblem(Group.EmblemNumber, 86)),
            ListRowParts.CreateTextLines(110,
                [UntrustedText.CreateSingleLineLabel("txt_group", Group.Name, ListRowParts.GetNameStyle(isMine), 250), Group.IsPrivate ? ListRowParts.CreateInlineIcon("lock", 34) : null],
                ListRowParts.CreateInlineIcon("group", 36),
                new Label("txt_tedadOzv", $"{Group.MemberCount}/{GroupRecord.MaxMembers}", ListRowParts.GetSecondLineStyle(isMine) with { FontSize = 24 })),
            CreateLeftEndElement());
    }
}
