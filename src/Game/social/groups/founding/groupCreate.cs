using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Where a player founds a group, and pays for it.</summary>
public sealed class groupCreate : Element
{
    private const string CounterKey = "MyGrp_counter";
    private const int LongestName = 20;

    /// <summary>How readily the server suggests a group: one with a rude name far less.</summary>
    private const int UsualRank = 20, RudeRank = 5;

    private readonly TextField name_GRP_Input = new("name_GRP_Input", Skin.Field, "یک نام خوب") { Size = (400, 72), MaxLength = LongestName };
    private readonly Image grp_avator_img = RowParts.Emblem(0, 124);
    private readonly Page page;
    private readonly OwnGroup group;
    private readonly GroupForm form;
    private readonly Button btn_CreateGroup_action;
    private int avator;

    public groupCreate(Page page, OwnGroup group) : base("Scrol_CreateGroup")
    {
        this.page = page;
        this.group = group;
        Anchor = Anchor.Stretch;
        form = new GroupForm(group: null) { Offset = (0, 204) };
        btn_CreateGroup_action = CreateButton();
        var picture = new Button("btn_avatar", Skin.Tray) { Size = (150, 150), Click = { ChooseAvatar }, Children = [grp_avator_img] };
        this.With(
            picture.TopRight(22, 34), Parts.Round("btn_edit_avatar", Skin.RoundBlue, "edit", 62, ChooseAvatar, sign: 38).TopRight(134, 132),
            GroupForm.Heading("نام گروه").TopRight(210, 36), name_GRP_Input.TopLeft(22, 82), form, btn_CreateGroup_action);
    }

    private static int Price => GroupSettings.Current.coin_for_CreateGRP;

    private static Store Store => World.Current.Store;

    private Button CreateButton()
    {
        var button = Panels.Action("btn_CreateGroup_action", "بساز", startCreateGroups_new);
        button.TakesMoney = true;
        button.Offset = (0, -96);
        button.Label.Offset = (84, -6);
        button.Add(new Row("price")
        {
            Offset = (-76, -5), FromRight = true, Gap = 8,
            Children = [new Image("coin", "coin") { Size = (56, 56) }, new Label("txt_price", $"{Price}", Type.Amount with { Size = 44 })],
        });
        return button;
    }

    private void ChooseAvatar()
    {
        const int InRow = 5;
        var rows = new Column("grp_avator_arr") { Offset = (0, 18), Gap = 14 };
        var window = Panels.Window("panel_select_GRPavator", "نشان گروه", (688, 520), rows);
        foreach (var numbers in Enumerable.Range(0, GroupRecord.Emblems).Chunk(InRow))
        {
            rows.Add(new Row { FromRight = true, Gap = 6, Children = [.. numbers.Select(number => Choice(number, window))] });
        }
        page.Windows.Open(window);
    }

    private Button Choice(int number, Window window) => new($"avatar_{number}", GroupRecord.EmblemOf(number))
    {
        Size = (116, 116), Click = { () => entekhab_GRP_avator(number), window.Close },
        Children = number == avator ? [new Image("chosen", "check") { Anchor = Anchor.BottomLeft, Size = (52, 52) }] : [],
    };

    private void entekhab_GRP_avator(int number)
    {
        avator = number;
        grp_avator_img.Show(GroupRecord.EmblemOf(number));
    }

    private void startCreateGroups_new()
    {
        var name = Record.Clean(name_GRP_Input.Text.Trim());
        if (!Record.CanBeRead(name) || name == Player.NoGroup) Toast.Remark("anim_text_no_name", "اول برای گروهت یک نام بنویس.");
        else if (Wallet.Coins.Amount < Price) page.Hub.show_panel_shop_coin_shenavar();
        else Found(NewCode(), name);
    }

    /// <summary>On disk before it is sent: a code that the server may have taken is never used again.</summary>
    private static string NewCode()
    {
        var number = (Record.TryInt(Store.Text(CounterKey), out var last) ? last : 0) + 1;
        Store.Set(CounterKey, $"{number}");
        Store.TrySave();
        return World.Current.DeviceId + number;
    }

    private void Found(string code, string name) => page.Server.Ask(new(Endpoints.CreateGroups_2func,
    [
        ("code_GRP", code), ("name_GRP", name), ("avator", avator), .. form.Submit(),
        ("ad_rank", WordFilter.FilterWords(name).Length == name.Length ? UsualRank : RudeRank),
    ])
    {
        Waits = true,
        Control = btn_CreateGroup_action,
        Answered = _ =>
        {
            using (Store.Batch())
            {
                group.Enter(code, name, Role.Admin);
                pardakht_createGRP();
            }
            Audio.Play("reward");
            if (GroupSettings.Current.LogsSpending) page.Server.start_Post_KharidEverything("Group", "create");
        },
    });

    private static void pardakht_createGRP() => Wallet.Coins.Amount -= Price;
}
