using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window that tells of a group: what it says of itself, its figures and its members.</summary>
public sealed class userList_in_GRPList
{
    private const int LongestDescription = 100;

    private readonly ServerList list = new("userList_in_GRPList", "این گروه عضوی ندارد.", "group");
    private readonly Element head = new("head") { Anchor = Anchor.Stretch, Touchable = false };
    private GroupRecord group;
    private long? Emtiaz_sum;
    private int? counted;

    public userList_in_GRPList(string name, GroupRecord group)
    {
        this.group = group;
        Window = Panels.Window(name, "دربارهٔ گروه", (688, 1060),
            MenuParts.Rays((228, 140), 220, Color.White.WithAlpha(0.3f)),
            head,
            Panels.Field(380, 70, list));
        Window.Offset = (0, 14);
        Draw();
    }

    public Window Window { get; }

    /// <summary>A newer record has come while the window is open.</summary>
    public void Show(GroupRecord record)
    {
        if (record == group) return;
        group = record;
        Draw();
    }

    /// <param name="came">Hears who they are; the window then shows their number in the place of the record's.</param>
    public void startSearchUsersOfGroup(group_mgr server, Action<List<MemberRecord>>? came = null) =>
        list.Fill(server, new(Endpoints.searchUsersOfGroupURL, ("code_GRP", group.Code)), (Record[] records) =>
        {
            var members = records.Readable(MemberRecord.Of);
            Emtiaz_sum = MemberRecord.Score(members);
            if (came != null) counted = members.Count;
            if (Window.Exists()) Draw();
            came?.Invoke(members);
            return members.Select(set_radifha_USERS_in_GRPinfo);
        });

    private static ListRow set_radifha_USERS_in_GRPinfo(MemberRecord member, int index) => member.Row(index).InList();

    private void Draw()
    {
        head.Emptied();
        head.Add(RowParts.Emblem(group.Avator, 144).TopRight(44, 68));
        head.Add(OthersText.Line("txt_GrpName", group.Name, Type.Heading with { Size = 40 }, 440).TopRight(204, 68));
        head.Add(new Label("txt_GrpDisc", OthersText.Plain(group.Description, LongestDescription), Type.Pale)
        {
            Size = (450, 84), Wraps = true, SmallestSize = 12, Align = TextAlign.Right, Upright = 0,
        }.TopRight(204, 130));
        head.Add(Cards());
    }

    private Row Cards() => new("cards")
    {
        Anchor = Anchor.Top, Offset = (0, 244), FromRight = true, Gap = 6,
        Children =
        [
            Card("star", "امتیاز", Figure("txt_GrpEmtiaz", Emtiaz_sum is { } score ? Figures.Grouped(score) : "…")),
            Card("group", "اعضا", Figure("number_of_member2", $"{counted ?? group.Members}")),
            Card("heart_life", "کمکها", Figure("txt_GrpHelp_counter", Figures.Grouped(group.Helps))),
            Card("flag", "از مرحله", Figure("txt_GrpLevelNeed", $"{group.LevelNeed}")),
            Card(group.IsPrivate ? "lock" : "unlock", "نوع", Figure("txt_GrpType", GroupParts.TypeOf(group.IsPrivate))),
        ],
    };

    private static Image Card(string icon, string what, Label figure) => new("card", Skin.Card.Picture)
    {
        Size = (120, 124),
        Children =
        [
            new Image("icon", icon) { Size = (58, 58), Offset = (0, -56), KeepAspect = true },
            new Label(what, Type.Second with { Size = 22 }) { Offset = (0, -10) },
            figure,
        ],
    };

    private static Label Figure(string name, string text) => new(name, text, Type.Body) { Size = (98, 40), Offset = (0, 25), SmallestSize = 10 };
}
