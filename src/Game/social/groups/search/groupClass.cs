using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The data for a group's row in a list of groups that the player can join.</summary>
/// <param name="CreateLeftEndElement">Creates the element at the left end of the row, such as a button. It can be up to 200 units wide and must be positioned
/// with <see cref="RowElementFactory.AlignLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action OnTouch, Func<Element> CreateLeftEndElement)
{
    public ListRow ToListRow() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == JoinedGroup.Code;
        return RowElementFactory.CreateRowPanel($"group_{Group.Code}", isMine, 108, OnTouch,
            RowElementFactory.AlignRight(54, RowElementFactory.CreateGroupEmblem(Group.EmblemNumber, 86)),
            RowElementFactory.CreateTextLines(110,
                [PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_group", Group.Name, RowElementFactory.GetNameStyle(isMine), 250),
                    Group.IsPrivate ? RowElementFactory.CreateInlineIcon("lock", 34) : null],
                RowElementFactory.CreateInlineIcon("group", 36),
                new Label("txt_tedadOzv", $"{Group.MemberCount}/{GroupRecord.MaxMembers}",
                    RowElementFactory.GetSecondLineStyle(isMine) with { FontSize = 24 })),
            CreateLeftEndElement());
    }
}
