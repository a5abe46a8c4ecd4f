/*
 * Shows one group in a window: emblem, name, description and five figures above the list of
 * members. The constructor draws the header from the record alone, so the window is usable before
 * the members are loaded. startSearchUsersOfGroup then fills the list and redraws the header with
 * the score worked out from the members. ShowRecord may swap the record at another time; as
 * DrawHeader reads only fields, a redraw by one keeps what the other brought.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window that tells of a group: what it says of itself, its figures and its members.</summary>
public sealed class userList_in_GRPList
{
    private const int MaxDescriptionLength = 100;

    private readonly ServerList list = new("userList_in_GRPList", "این گروه عضوی ندارد.", "group");
    private readonly Element header = new("head") { Anchor = Anchor.Stretch, Touchable = false };
    private GroupRecord group;
    /// <summary>
    /// Null until a member list has come, which the score card shows as "…". A score of 0 is a real
    /// figure and is printed.
    /// </summary>
    private long? Emtiaz_sum;
    /// <summary>
    /// Null means that the card takes the member count from the record.
    /// </summary>
    private int? loadedMemberCount;

    public userList_in_GRPList(string name, GroupRecord group)
    {
        this.group = group;
        Window = Panels.Window(name, "دربارهٔ گروه", (688, 1060),
            MenuParts.Rays((228, 140), 220, Color.White.WithAlpha(0.3f)),
            header,
            Panels.Field(380, 70, list));
        Window.Offset = (0, 14);
        DrawHeader();
    }

    public Window Window { get; }

    /// <summary>A newer record has come while the window is open.</summary>
    public void ShowRecord(GroupRecord record)
    {
        // An equal record changes nothing on screen, so the header is not rebuilt for it.
        if (record == group) return;
        group = record;
        DrawHeader();
    }

    /// <param name="came">Hears who they are; the window then shows their number in the place of the record's.</param>
    public void startSearchUsersOfGroup(group_mgr server, Action<List<MemberRecord>>? came = null) =>
        list.LoadRows(server, new(Endpoints.searchUsersOfGroupURL, ("code_GRP", group.Code)), (ServerRecord[] records) =>
        {
            // Score, count and rows all come from this one parsed list, so they agree with each
            // other even where the record's figures are older.
            var members = records.ParseValid(MemberRecord.Of);
            Emtiaz_sum = MemberRecord.GroupScore(members);
            // The count is taken over only for a caller that passed a callback. With 28 loaded
            // members and 30 in the record, the card shows 28 for such a caller and 30 for others.
            if (came != null) loadedMemberCount = members.Count;
            // The answer can arrive after the window is gone, so only the drawing is skipped then;
            // the callback still runs.
            if (Window.Exists()) DrawHeader();
            came?.Invoke(members);
            return members.Select(set_radifha_USERS_in_GRPinfo);
        });

    private static ListRow set_radifha_USERS_in_GRPinfo(MemberRecord member, int index) => member.ToRow(index).ToListRow();

    private void DrawHeader()
    {
        // The header is rebuilt in full at each call, so without this the new elements would lie
        // on top of the old ones.
        header.ClearChildren();
        header.Add(RowParts.GroupEmblem(group.EmblemNumber, 144).TopRight(44, 68));
        header.Add(UntrustedText.Line("txt_GrpName", group.Name, TextStyles.Heading with { Size = 40 }, 440).TopRight(204, 68));
        // The limit of 100 is wider than the 80 characters that the group form sets for its field.
        header.Add(new Label("txt_GrpDisc", UntrustedText.Sanitize(group.Description, MaxDescriptionLength), TextStyles.Pale)
        {
            Size = (450, 84), Wraps = true, MinFontSize = 12, Align = TextAlign.Right, VerticalAlign = 0,
        }.TopRight(204, 130));
        header.Add(FigureCards());
    }

    private Row FigureCards() => new("cards")
    {
        Anchor = Anchor.Top, Offset = (0, 244), FromRight = true, Gap = 6,
        Children =
        [
            FigureCard("star", "امتیاز", FigureLabel("txt_GrpEmtiaz", Emtiaz_sum is { } score ? NumberFormat.Grouped(score) : "…")),
            FigureCard("group", "اعضا", FigureLabel("number_of_member2", $"{loadedMemberCount ?? group.MemberCount}")),
            FigureCard("heart_life", "کمکها", FigureLabel("txt_GrpHelp_counter", NumberFormat.Grouped(group.HelpCount))),
            FigureCard("flag", "از مرحله", FigureLabel("txt_GrpLevelNeed", $"{group.MinLevel}")),
            FigureCard(group.IsPrivate ? "lock" : "unlock", "نوع", FigureLabel("txt_GrpType", GroupUi.TypeText(group.IsPrivate))),
        ],
    };

    private static Image FigureCard(string icon, string what, Label figure) => new("card", Skin.Card.SpriteName)
    {
        Size = (120, 124),
        Children =
        [
            new Image("icon", icon) { Size = (58, 58), Offset = (0, -56), KeepAspect = true },
            new Label(what, TextStyles.Secondary with { Size = 22 }) { Offset = (0, -10) },
            figure,
        ],
    };

    /// <summary>
    /// The label is narrower than its card, 98 against 120 units, and the low minimum font size
    /// leaves room for long figures.
    /// </summary>
    private static Label FigureLabel(string name, string text) => new(name, text, TextStyles.Body) { Size = (98, 40), Offset = (0, 25), MinFontSize = 10 };
}
