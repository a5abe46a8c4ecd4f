using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The data for a group's row in a list of groups that the player can join.</summary>
/// <param name="CreateLeftEndElement">Creates the element at the left end of the row, such as a button. It can be up to 200 units wide and must be positioned
/// with <see cref="PlayerOrGroupRowParts.AlignLeft"/>.</param>
public sealed record groupClass(GroupRecord Group, Action OnTouch, Func<Element> CreateLeftEndElement)
{
    public ListRow ToListRow() => new(112, Build);

    private Panel Build()
    {
        var isMine = Group.Code == JoinedGroup.Code;
        return PlayerOrGroupRowParts.CreateRowPanel($"group_{Group.Code}", isMine, 108, OnTouch,
            PlayerOrGroupRowParts.AlignRight(54, PlayerOrGroupRowParts.CreateGroupEmblem(Group.EmblemNumber, 86)),
            PlayerOrGroupRowParts.CreateTextLines(110,
                [PlayerTextFormatter.CreateSingleLineLabel("txt_group", Group.Name, PlayerOrGroupRowParts.GetNameStyle(isMine), 250),
                    Group.IsPrivate ? PlayerOrGroupRowParts.CreateInlineIcon("lock", 34) : null],
                PlayerOrGroupRowParts.CreateInlineIcon("group", 36),
                new Label("txt_tedadOzv", $"{Group.MemberCount}/{GroupRecord.MaxMembers}",
                    PlayerOrGroupRowParts.GetSecondLineStyle(isMine) with { FontSize = 24 })),
            CreateLeftEndElement());
    }
}
