/*
 * Lets the player pick a name, an emblem and the group's settings, and founds the group for coins.
 * A press on the button checks the name, then the wallet, then takes a new group code from a
 * stored counter and sends the request. Only the answer makes the player the admin and takes the
 * coins. The emblem window writes the chosen number to avator, which the next request sends.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Where a player founds a group, and pays for it.</summary>
public sealed class groupCreate : Element
{
    private const string GroupCounterKey = "MyGrp_counter";
    private const int MaxNameLength = 20;

    /// <summary>How readily the server suggests a group: one with a rude name far less.</summary>
    private const int NormalNameRank = 20, RudeNameRank = 5;

    private readonly TextField name_GRP_Input = new("name_GRP_Input", Skin.Field, "یک نام خوب") { Size = (400, 72), MaxLength = MaxNameLength };
    private readonly Image grp_avator_img = RowParts.GroupEmblem(0, 124);
    private readonly Page page;
    private readonly OwnGroup group;
    private readonly GroupForm form;
    private readonly Button btn_CreateGroup_action;
    /// <summary>
    /// Starts at 0 like the picture above, and is changed together with it in entekhab_GRP_avator.
    /// </summary>
    private int avator;

    public groupCreate(Page page, OwnGroup group) : base("Scrol_CreateGroup")
    {
        this.page = page;
        this.group = group;
        Anchor = Anchor.Stretch;
        form = new GroupForm(group: null) { Offset = (0, 204) };
        btn_CreateGroup_action = CreateButton();
        var picture = new Button("btn_avatar", Skin.Tray) { Size = (150, 150), Clicked = { OpenAvatarWindow }, Children = [grp_avator_img] };
        this.With(
            picture.TopRight(22, 34), UiParts.IconButton("btn_edit_avatar", Skin.RoundBlueButton, "edit", 62, OpenAvatarWindow, sign: 38).TopRight(134, 132),
            GroupForm.Heading("نام گروه").TopRight(210, 36), name_GRP_Input.TopLeft(22, 82), form, btn_CreateGroup_action);
    }

    /// <summary>
    /// Read from the current settings at each use: for the button's label, for the check against
    /// the wallet and for the payment.
    /// </summary>
    private static int Price => GroupSettings.Current.coin_for_CreateGRP;

    private static Store Store => World.Current.Store;

    private Button CreateButton()
    {
        var button = Panels.MainButton("btn_CreateGroup_action", "بساز", startCreateGroups_new);
        button.TakesMoney = true;
        button.Offset = (0, -96);
        button.Label.Offset = (84, -6);
        button.Add(new Row("price")
        {
            Offset = (-76, -5), FromRight = true, Gap = 8,
            Children = [new Image("coin", "coin") { Size = (56, 56) }, new Label("txt_price", $"{Price}", TextStyles.Amount with { Size = 44 })],
        });
        return button;
    }

    private void OpenAvatarWindow()
    {
        const int InRow = 5;
        var rows = new Column("grp_avator_arr") { Offset = (0, 18), Gap = 14 };
        var window = Panels.Window("panel_select_GRPavator", "نشان گروه", (688, 520), rows);
        // Emblem numbers start at 0 and are cut into rows of five; twelve emblems would give rows
        // of 5, 5 and 2.
        foreach (var numbers in Enumerable.Range(0, GroupRecord.EmblemCount).Chunk(InRow))
        {
            rows.Add(new Row { FromRight = true, Gap = 6, Children = [.. numbers.Select(number => AvatarChoice(number, window))] });
        }
        page.Windows.Open(window);
    }

    /// <summary>
    /// The check mark is decided when the button is made. It follows the last choice because
    /// OpenAvatarWindow builds a new window each time.
    /// </summary>
    private Button AvatarChoice(int number, Window window) => new($"avatar_{number}", GroupRecord.EmblemSpriteName(number))
    {
        Size = (116, 116), Clicked = { () => entekhab_GRP_avator(number), window.Close },
        Children = number == avator ? [new Image("chosen", "check") { Anchor = Anchor.BottomLeft, Size = (52, 52) }] : [],
    };

    private void entekhab_GRP_avator(int number)
    {
        avator = number;
        grp_avator_img.Show(GroupRecord.EmblemSpriteName(number));
    }

    private void startCreateGroups_new()
    {
        // Trimmed and cleaned before the tests, so the name that is tested is the one that is
        // sent.
        var name = ServerRecord.ReplaceSeparators(name_GRP_Input.Text.Trim());
        // The name comes first, so a player is sent to the coin shop only with a usable name. A
        // code is used up only when both tests have passed.
        if (!ServerRecord.HasLetterOrDigit(name) || name == Player.NoGroup) Toast.ShowShort("anim_text_no_name", "اول برای گروهت یک نام بنویس.");
        else if (Wallet.Coins.Amount < Price) page.Navigation.show_panel_shop_coin_shenavar();
        else CreateGroup(NextGroupCode(), name);
    }

    /// <summary>On disk before it is sent: a code that the server may have taken is never used again.</summary>
    private static string NextGroupCode()
    {
        // A counter that cannot be read as a number counts as 0, so the first code is the device
        // id followed by 1. A stored 7 gives 8.
        var number = (ServerRecord.TryInt(Store.Text(GroupCounterKey), out var last) ? last : 0) + 1;
        Store.Set(GroupCounterKey, $"{number}");
        Store.TrySave();
        return World.Current.DeviceId + number;
    }

    /// <summary>
    /// The rank depends on whether the word filter changes the length of the name: if it leaves 6
    /// of 10 characters, the group is sent with rank 5, and with equal lengths with rank 20.
    /// </summary>
    private void CreateGroup(string code, string name) => page.Server.SendRequest(new(Endpoints.CreateGroups_2func,
    [
        ("code_GRP", code), ("name_GRP", name), ("avator", avator), .. form.SaveAndGetValues(),
        ("ad_rank", WordFilter.FilterWords(name).Length == name.Length ? NormalNameRank : RudeNameRank),
    ])
    {
        // Each press that passes the tests takes a new code, so two presses would ask for two
        // different groups; the button is therefore handed over to be disabled.
        ShowsWaiting = true,
        ButtonToDisable = btn_CreateGroup_action,
        Answered = _ =>
        {
            // Entering the group and paying for it belong together, so both run in one store
            // batch.
            using (Store.Batch())
            {
                group.Enter(code, name, GroupRole.Admin);
                pardakht_createGRP();
            }
            Audio.Play("reward");
            if (GroupSettings.Current.LogsSpending) page.Server.start_Post_KharidEverything("Group", "create");
        },
    });

    /// <summary>
    /// Makes no test of its own and relies on the one made before the request was sent.
    /// </summary>
    private static void pardakht_createGRP() => Wallet.Coins.Amount -= Price;
}
