using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The data for a group's row in a list of groups that the player can join.</summary>
/// <param name="CreateLeftEndElement">Creates the element at the left end of the row, such as a button. It can be up to 200 units wide and must be positioned
/// with <see cref="ListRowParts.AlignLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action OnTouch, Func<Element> CreateLeftEndElement)
{
    public ListRow ToListRow() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == OwnGroup.Code;
        return ListRowParts.CreateRowPanel($"group_{Group.Code}", isMine, 108, OnTouch,
            ListRowParts.AlignRight(54, ListRowParts.CreateGroupEmblem(Group.EmblemNumber, 86)),
            ListRowParts.CreateTextLines(110,
                [UntrustedText.CreateSingleLineLabel("txt_group", Group.Name, ListRowParts.GetNameStyle(isMine), 250),
                    Group.IsPrivate ? ListRowParts.CreateInlineIcon("lock", 34) : null],
                ListRowParts.CreateInlineIcon("group", 36),
                new Label("txt_tedadOzv", $"{Group.MemberCount}/{GroupRecord.MaxMembers}", ListRowParts.GetSecondLineStyle(isMine) with { FontSize = 24 })),
            CreateLeftEndElement());
    }
}
