/*
 * Lets the player put together a new group and pay for it with coins. The emblem window writes the
 * chosen number into this tab, and the name and the GroupForm are read only on submit. A press on
 * the submit button checks the name, then the coins, then draws a new group code and sends the
 * request. The device enters the group and takes the coins only in the response handler, so a
 * failed request changes neither.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The tab in which the player creates a new group, which costs coins.</summary>
public sealed class groupCreate : Element
{
    private const string CreatedGroupCountKey = "MyGrp_counter";
    private const int MaxNameLength = 20;

    /// <summary>The server suggests groups with a higher rank first. A group with a rude name gets the low rank.</summary>
    private const int NormalNameRank = 20, RudeNameRank = 5;

    private readonly TextField name_GRP_Input = new("name_GRP_Input", Skin.Field, "یک نام خوب") { Size = (400, 72), MaxLength = MaxNameLength };
    private readonly Image grp_avator_img = RowElementFactory.CreateGroupEmblem(0, 124);
    private readonly MainPageController page;
    private readonly JoinedGroup group;
    private readonly GroupForm form;
    private readonly Button btn_CreateGroup_action;
    /// <summary>
    /// The chosen emblem's number, from 0 up to but not including GroupRecord.EmblemCount. It
    /// starts at 0, as does the image above, and both must change together.
    /// </summary>
    private int avator;

    public groupCreate(MainPageController page, JoinedGroup group) : base("Scrol_CreateGroup")
    {
        this.page = page;
        this.group = group;
        Anchor = Anchor.Stretch;
        form = new GroupForm(group: null) { Offset = (0, 204) };
        btn_CreateGroup_action = CreateSubmitButton();
        var emblemButton = new Button("btn_avatar", Skin.GoalBackground) { Size = (150, 150), OnClicked = { OpenEmblemWindow }, Children = [grp_avator_img] };
        this.WithChildren(
            emblemButton.WithTopRightAt(22, 34),
            UiFactory.CreateIconButton("btn_edit_avatar", Skin.RoundBlueButton, "edit", 62, OpenEmblemWindow, iconSize: 38).WithTopRightAt(134, 132),
            GroupForm.CreateHeading("نام گروه").WithTopRightAt(210, 36), name_GRP_Input.WithTopLeftAt(22, 82), form, btn_CreateGroup_action);
    }

    private static int GroupPriceCoins => GroupSettings.Current.coin_for_CreateGRP;

    private static KeyValueStorage Storage => World.Current.Storage;

    private Button CreateSubmitButton()
    {
        var button = WindowBuilder.CreateMainButton("btn_CreateGroup_action", "بساز", startCreateGroups_new);
        button.HasCost = true;
        button.Offset = (0, -96);
        button.Label.Offset = (84, -6);
        button.Add(new Row("price")
        {
            Offset = (-76, -5), IsRightToLeft = true, ChildSpacing = 8,
            Children = [new Image("coin", "coin") { Size = (56, 56) },
                new Label("txt_price", $"{GroupPriceCoins}", TextStyles.LargeAmount with { FontSize = 44 })],
        });
        return button;
    }

    private void OpenEmblemWindow()
    {
        const int EmblemsPerRow = 5;
        var rows = new Column("grp_avator_arr") { Offset = (0, 18), ChildSpacing = 14 };
        var window = WindowBuilder.CreateWindow("panel_select_GRPavator", "نشان گروه", (688, 520), rows);
        // The last row may be shorter: 12 emblems would give rows of 5, 5 and 2.
        foreach (var emblemNumbers in Enumerable.Range(0, GroupRecord.EmblemCount).Chunk(EmblemsPerRow))
        {
            rows.Add(new Row { IsRightToLeft = true, ChildSpacing = 6, Children = [.. emblemNumbers.Select(number => CreateEmblemButton(number, window))] });
        }
        page.Windows.Open(window);
    }

    /// <summary>
    /// A touch first stores the choice and then closes the window. The check mark is set only while
    /// the button is built, which is enough because the window is built anew on each opening.
    /// </summary>
    private Button CreateEmblemButton(int number, Window window) => new($"avatar_{number}", GroupRecord.GetEmblemSpriteName(number))
    {
        Size = (116, 116), OnClicked = { () => entekhab_GRP_avator(number), window.Close },
        Children = number == avator ? [new Image("chosen", "check") { Anchor = Anchor.BottomLeft, Size = (52, 52) }] : [],
    };

    private void entekhab_GRP_avator(int number)
    {
        avator = number;
        grp_avator_img.ShowSprite(GroupRecord.GetEmblemSpriteName(number));
    }

    private void startCreateGroups_new()
    {
        // Cleaned before the checks, so that they judge the same text that is sent and stored.
        var name = ServerResponseRecord.ReplaceReservedCharacters(name_GRP_Input.Text.Trim());
        // Refuses blank names and ones made of symbols only, and also the placeholder, which
        // JoinedGroup stores as the name when there is no group. The code is created only in the
        // last branch, so a refused attempt uses up no number.
        if (!ServerResponseRecord.HasLetterOrDigit(name) || name == Player.NoGroupPlaceholder)
            Toast.ShowShort("anim_text_no_name", "اول برای گروهت یک نام بنویس.");
        else if (Wallet.Coins.Amount < GroupPriceCoins) page.Navigation.show_panel_shop_coin_shenavar();
        else CreateGroup(CreateGroupCode(), name);
    }

    private static string CreateGroupCode()
    {
        // A missing or unreadable counter counts as 0, so the first group gets 1, and a stored "3"
        // gives 4.
        var number = (ServerResponseRecord.TryParseInt(Storage.GetText(CreatedGroupCountKey), out var last) ? last : 0) + 1;
        Storage.Set(CreatedGroupCountKey, $"{number}");
        // The server may create the group even if its response never arrives. Save the number before sending the request, so that no other group gets the same
        // code.
        Storage.TrySave();
        // The number is appended as text: device ID "abc" and number 4 give "abc4". The ID keeps
        // devices apart, the number keeps this device's groups apart.
        return World.Current.DeviceId + number;
    }

    /// <summary>
    /// The rank comes from comparing lengths: if filtering changes the name's length, the group
    /// gets RudeNameRank. The name itself is sent unfiltered in both cases.
    /// </summary>
    private void CreateGroup(string code, string name) => page.ServerClient.SendRequest(new(Endpoints.CreateGroups_2func,
    [
        ("code_GRP", code), ("name_GRP", name), ("avator", avator), .. form.SavePrivacyAndGetRequestValues(),
        ("ad_rank", BadWordFilter.FilterWords(name).Length == name.Length ? NormalNameRank : RudeNameRank),
    ])
    {
        // A second press while waiting would draw another number and ask for another group, hence
        // the blocked touches and the disabled button.
        ShowsWaitIndicator = true,
        ButtonToDisable = btn_CreateGroup_action,
        ResponseReceived = _ =>
        {
            // Keeps the membership and the payment in one save, so that a crash can't leave the
            // player with a group that wasn't paid for. Enter opens its own batch inside this one.
            using (Storage.BeginBatch())
            {
                group.Enter(code, name, GroupRole.Admin);
                pardakht_createGRP();
            }
            Audio.Play("reward");
            if (GroupSettings.Current.LogsSpending) page.ServerClient.start_Post_KharidEverything("Group", "create");
        },
    });

    private static void pardakht_createGRP() => Wallet.Coins.Amount -= GroupPriceCoins;
}
