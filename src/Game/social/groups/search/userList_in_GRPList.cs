/*
 * Shows a group's emblem, name, description, statistics and members in a window. The constructor
 * draws the header from the given record, so the window can open before the server has answered;
 * startSearchUsersOfGroup then loads the members and supplies the score. The header is always
 * redrawn whole from the fields, which keep the latest record and the results of loading.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window with details about a group: its description, some statistics and its members.</summary>
public sealed class userList_in_GRPList
{
    private const int MaxDescriptionLength = 100;

    private readonly LoadableListView list = new("userList_in_GRPList", "این گروه عضوی ندارد.", "group");
    private readonly Element header = new("head") { Anchor = Anchor.Stretch, IsTouchable = false };
    private GroupRecord group;
    /// <summary>
    /// Null until the members have loaded, when the card shows an ellipsis. A score of 0 is a real
    /// value and is shown as a number.
    /// </summary>
    private long? Emtiaz_sum;
    /// <summary>
    /// Set only for the player's own group. While null, the card shows the record's count; with 20
    /// in the record and 19 loaded, it shows 19.
    /// </summary>
    private int? loadedMemberCount;

    public userList_in_GRPList(string name, GroupRecord group)
    {
        // Must be set before RebuildHeader runs below, because the header is drawn from it.
        this.group = group;
        Window = WindowBuilder.CreateWindow(name, "دربارهٔ گروه", (688, 1060),
            WindowParts.CreateLightRays((228, 140), 220, Color.White.WithAlpha(0.3f)),
            header,
            WindowBuilder.CreateInnerPanel(380, 70, list));
        Window.Offset = (0, 14);
        RebuildHeader();
    }

    public Window Window { get; }

    /// <summary>Updates the open window after the server has sent a newer record of the group.</summary>
    public void ShowGroupRecord(GroupRecord record)
    {
        // myGroup also calls this when only the player's role has changed. The record is then the
        // same, and the header needs no redrawing.
        if (record == group) return;
        group = record;
        RebuildHeader();
    }

    /// <param name="onMembersReceived">Called with the group's members after they have been loaded. Null if this isn't the player's own group.</param>
    public void startSearchUsersOfGroup(group_mgr server, Action<List<MemberRecord>>? onMembersReceived = null) =>
        list.LoadRows(server, new(Endpoints.searchUsersOfGroupURL, ("code_GRP", group.Code)), (ServerResponseRecord[] records) =>
        {
            var members = records.ParseValidRecords(MemberRecord.Parse);
            Emtiaz_sum = MemberRecord.CalculateGroupScore(members);
            // A callback marks the player's own group. Other groups keep the count from their
            // record, even after their members have loaded.
            if (onMembersReceived != null) loadedMemberCount = members.Count;
            // The player may have closed the window before the answer came. The callback below
            // runs all the same, so myGroup can still update the player's role.
            if (Window.Exists()) RebuildHeader();
            onMembersReceived?.Invoke(members);
            // Select is lazy, so the rows are created only when the list reads them, after the
            // callback has run. Their index starts at 0.
            return members.Select(set_radifha_USERS_in_GRPinfo);
        });

    private static ListRow set_radifha_USERS_in_GRPinfo(MemberRecord member, int index) => member.ToListEntry(index).ToListRow();

    private void RebuildHeader()
    {
        // The header is refilled several times, and without clearing, the new elements would lie
        // over the old ones.
        header.ClearChildren();
        header.Add(RowElementFactory.CreateGroupEmblem(group.EmblemNumber, 144).WithTopRightAt(44, 68));
        header.Add(PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_GrpName", group.Name, TextStyles.Heading with { FontSize = 40 }, 440)
            .WithTopRightAt(204, 68));
        // Players write this text, so it goes through Sanitize with a limit of 100 before it has
        // to fit the box.
        header.Add(new Label("txt_GrpDisc", PlayerWrittenTextFormatter.Sanitize(group.Description, MaxDescriptionLength), TextStyles.TextOnViolet)
        {
            Size = (450, 84), WrapsLines = true, MinFontSize = 12, HorizontalAlign = TextAlign.Right, VerticalAlign = 0,
        }.WithTopRightAt(204, 130));
        header.Add(CreateStatisticCards());
    }

    /// <summary>
    /// Five cards of 120 units with four gaps of 6 take 624 of the window's 688 units. A sixth
    /// would need 750.
    /// </summary>
    private Row CreateStatisticCards() => new("cards")
    {
        Anchor = Anchor.Top, Offset = (0, 244), IsRightToLeft = true, ChildSpacing = 6,
        Children =
        [
            CreateStatisticCard("star", "امتیاز",
                CreateValueLabel("txt_GrpEmtiaz", Emtiaz_sum is { } score ? NumberAndTimeFormat.FormatThousands(score) : "…")),
            CreateStatisticCard("group", "اعضا", CreateValueLabel("number_of_member2", $"{loadedMemberCount ?? group.MemberCount}")),
            CreateStatisticCard("heart_life", "کمکها", CreateValueLabel("txt_GrpHelp_counter", NumberAndTimeFormat.FormatThousands(group.SentHeartCount))),
            CreateStatisticCard("flag", "از مرحله", CreateValueLabel("txt_GrpLevelNeed", $"{group.MinLevel}")),
            CreateStatisticCard(group.IsPrivate
                ? "lock"
                : "unlock", "نوع", CreateValueLabel("txt_GrpType", GroupWindowHelpers.GetPrivacyText(group.IsPrivate))),
        ],
    };

    private static Image CreateStatisticCard(string icon, string caption, Label valueLabel) => new("card", Skin.Card.SpriteName)
    {
        Size = (120, 124),
        Children =
        [
            new Image("icon", icon) { Size = (58, 58), Offset = (0, -56), KeepsAspectRatio = true },
            new Label(caption, TextStyles.SecondaryText with { FontSize = 22 }) { Offset = (0, -10) },
            valueLabel,
        ],
    };

    /// <summary>
    /// The label is 22 units narrower than its card, and a long value may shrink to font size 10 to
    /// fit.
    /// </summary>
    private static Label CreateValueLabel(string name, string text) =>
        new(name, text, TextStyles.BodyText) { Size = (98, 40), Offset = (0, 25), MinFontSize = 10 };
}
