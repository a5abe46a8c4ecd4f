namespace Tarnvik.Net;

/// <summary>
/// Everything that the game asks its server: the path, what comes back, whether a failure is shown, how the log names it,
/// the values in their order, and what of them is signed.
/// </summary>
public static class Endpoints
{
    private const string
        Posting = "There was an error posting the group: ",
        Score = "There was an error getting the high score: ",
        MyGroup = "There was an error getting the my group: ",
        Search = "There was an error getting the search name group: ",
        BlackList = "There was an error posting the blackList: ",
        Own = "There was an error getting the displayMyUser: ",
        Challenger = "code_user name_user code_GRP name_GRP cup level role coin_new code_Chalesh user_step_num user_step_value status mobile hash",
        Asker = "code_user name_user code_GRP help_Req_counter time_heart hash",
        Champion = "code_user name_user username1 round result1 hash",
        Visitor = "code_user code_GRP level teamUser=20 coin_new gem_new active";

    private static readonly List<Endpoint> all = [];

    public static IReadOnlyList<Endpoint> All => all;

    // ---- the player

    public static readonly Endpoint
        addUser = Add("/group/addUser.php&", Answer.Any, Notice.OnMap, Posting,
            "code_user name_user code_GRP=.... name_GRP=.... cup level role=-1 numberEftekhar coin_new gem_new hash",
            Joined("name_user", "cup")),
        updateUser = Add("/group/updateUser3.php&", Answer.Any, Notice.Never, "There was an error Post_updateUser: ",
            "code_user access_token cup level numberEftekhar coin_new gem_new hash", State("level", "cup", "coin_new", "gem_new")),
        MyUserURL = Add("/group/displayMyUser.php&", Answer.Records, Notice.Never, Own, "code_user"),
        addProfile = Add("/profile/addProfile5.php&", Answer.Text, Notice.Never, "Post_Profile failed: ",
            "code_user teamUser=20 this_vn timeSubmit ExtraMoves Stripes Bomb ExplodeArea FreeMove MulticolorCandy Marmalade Avatar hash",
            Joined("code_user", "timeSubmit")),
        displayProfile = Add("/profile/displayProfile3.php&", Answer.Records, Notice.OnMap, "There was an error display Profile: ",
            "code_user"),
        displayHonor = Add("/log_game/displayHonor.php&", Answer.Records, Notice.OnMap, "There was an error displayHonor: ", "code_user"),
        displayHonor_LeaderBoard = Add("/log_game/displayHonor_LeaderBoard.php&", Answer.Records, Notice.OnMap,
            "There was an error displayHonor: ",
            "code_user");

    // ---- commands that the server leaves for the player

    public static readonly Endpoint
        UserCtrlURL = Add("/log_game/displayUserCtrl6.php&", Answer.Records, Notice.Never, "UserCtrl settings could not be received. ",
            "code_user"),
        updateUserCtrlURL = Add("/log_game/updateUserCtrl4.php&", Answer.Any, Notice.Never, "There was an error Post_updateUserCtrl: ",
            "code_user name_user hash", Joined("code_user", "name_user")),
        updateUserCtrl6 = Add("/log_game/updateUserCtrl6.php&", Answer.Text, Notice.Never, "There was an error AcknowledgeUserCtrlAudit: ",
            "record applied already state_before state_after effective_code_user code_status name_user receipt_key hash",
            Barred("record", "applied", "already", "state_before", "state_after", "effective_code_user", "code_status", "name_user", "receipt_key")),
        updateUserCtrlCodeUser = Add("/log_game/updateUserCtrlCodeUser.php&", Answer.Text, Notice.Never,
            "There was an error AcknowledgeServerCodeUserChange: ",
            "code_user code_user_new purchaseTokenQev name_user hash", Barred("code_user", "code_user_new", "purchaseTokenQev", "name_user"));

    // ---- the game

    public static readonly Endpoint
        displayGameProperties = Add("/log_game/displayGameProperties7.php&", Answer.Text, Notice.Never, "There was an error GameProperties: ",
            "active=1 format=json_v1"),
        getCurrTime = Add("/log_game/getCurrTime.php&", Answer.Text, Notice.Never, Score, "id"),
        addLevelAttempt = Add("/log_game/addLevelAttempt.php", Answer.Text, Notice.Never, "",
            "payload signature", new Signature(Seal.Record, "payload"), form: true);

    // ---- purchases, reports and results

    public static readonly Endpoint
        addKharid_row = Add("/log_game/addKharid_row.php&", Answer.Any, Notice.Never, Posting,
            "code_user name_user code_GRP name_GRP kharid_type kharid_hour kharid_date level kharid_chandom "
            + "loction vn_game product_id cup role numberEftekhar coin_new gem_new hash",
            Joined("name_user", "kharid_date")),
        addKharidEverything = Add("/log_game/addKharidEverything.php&", Answer.Any, Notice.Never, Posting,
            "code_user name_user code_GRP name_GRP kharidCategory kharid_type hash", Joined("kharidCategory", "kharid_type")),
        addReport = Add("/log_game/addReport.php&", Answer.Any, Notice.OnMap, Posting,
            "code_user_Reported name_user_Reported code_GRP name_GRP payam code_user_Reporter name_user_Reporter hash",
            Joined("code_user_Reported", "code_user_Reporter")),
        addTur_Chalesh_Result = Add("/log_game/addTur_Chalesh_Result4.php&", Answer.Any, Notice.Always, Posting,
            "code_user name_user code_GRP name_GRP name_Tur_Chalesh rank_Tur_Chalesh total_Time_Tur numBazi=-1 numBakht=-1 "
            + "numSetare level numKharid sumKharidCoin=-1 coin_new rewardTurChalesh Statue_tedad this_vn timeSubmit hash "
            + "fc_event_id",
            Joined("name_user", "timeSubmit"));

    // ---- ranks

    public static readonly Endpoint
        myRankCupStep_ = Add("/group/myRankCupStep.php&", Answer.Records, Notice.Never, Own, "code_user"),
        myRank_ = Add("/group/myRank.php&", Answer.Records, Notice.Never, Score, "code_user"),
        myRankGRP_ = Add("/group/myRankGRP.php&", Answer.Records, Notice.Never, Score, "code_GRP"),
        displayUsersLeader = Add("/group/displayUsersLeader.php", Answer.Records, Notice.OnMap, Score, "", patience: 10),
        displayGroupsLeader = Add("/group/displayGroupsLeader.php&", Answer.Records, Notice.OnMap, Score, "");

    // ---- the big challenge, the club and the credit

    public static readonly Endpoint
        displayChalesh_Config = Add("/Chalesh_Step_mgr/displayChalesh_Config.php&", Answer.Records, Notice.Never,
            "There was an error display Chalesh Config: ",
            "code_Config"),
        displayChalesh_Ticket = Add("/Chalesh_Step_mgr/displayChalesh_Ticket.php&", Answer.Records, Notice.OnMap,
            "There was an error getting the displayChalesh_Ticket: ",
            "code_user"),
        addChalesh_users = Add("/Chalesh_Step_mgr/addChalesh_users.php&", Answer.Text, Notice.OnMap, Posting,
            Challenger, Joined("code_user", "user_step_num")),
        updateChalesh_users = Add("/Chalesh_Step_mgr/updateChalesh_users.php&", Answer.Any, Notice.Never,
            "There was an error Post_updateUser: ",
            Challenger, Joined("code_user", "user_step_num")),
        addChalesh_kharid = Add("/Chalesh_Step_mgr/addChalesh_kharid.php&", Answer.Any, Notice.Never, Posting,
            "code_user name_user code_GRP name_GRP code_Chalesh user_step_num user_step_value "
            + "code_Config step_param_kharid price product_id vn_game hash",
            Joined("code_user", "price")),
        updatepelvariClub = Add("/pelvariClub/updatepelvariClub.php&", Answer.Any, Notice.Never,
            "There was an error Post_updatepelvariClub: ",
            "code_user name_user tedad_win_inDay_curr neshan30win_inDay neshan50win_inDay neshan100win_inDay peyvastegi_Curr hash",
            State("code_user", "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr")),
        displaypelvariClub = Add("/pelvariClub/displaypelvariClub.php&", Answer.Records, Notice.Always,
            "There was an error getting the displaypelvariClub: ",
            "code_user"),
        creditView = Add("/pelvariCredit/creditView.php", Answer.Text, Notice.Never, "",
            "code_user action hash", State("code_user", "action"), form: true);

    // ---- groups

    public static readonly Endpoint
        searchGroup_pishnahadiURL = Add("/group/displayGroups_pishnahadi.php&", Answer.Dashed, Notice.OnMap, Search, "level_need"),
        searchGroupURL = Add("/group/displayGroups_search.php&", Answer.Dashed, Notice.OnMap, Search, "name_GRP"),
        searchUsersOfGroupURL = Add("/group/displayUsersOfGroup.php&", Answer.Dashed, Notice.OnMap, Search, "code_GRP"),
        myGroupURL = Add("/group/displayMyGroup.php&", Answer.Dashed, Notice.OnMap, MyGroup, "code_GRP"),
        CreateGroups_2func = Add("/group/CreateGroups_2func.php&", Answer.Any, Notice.OnMap, "There was an error posting the user: ",
            "code_user code_GRP name_GRP avator disc_GRP level_need type_GRP ad_rank hash", Joined("code_user", "code_GRP")),
        updateGroup_edit = Add("/group/updateGroup_edit.php&", Answer.Any, Notice.OnMap, "There was an error updateGroup_edit: ",
            "code_GRP disc_GRP level_need type_GRP hash", Joined("aux5", "code_GRP")),
        updateGroup_member = Add("/group/updateGroup_member.php&", Answer.Any, Notice.Never, "There was an error updateGroup_member: ",
            "code_GRP number_of_member hash", Joined("aux5", "code_GRP")),
        JoinGroup_2func = Add("/group/JoinGroup_2func.php&", Answer.Text, Notice.OnMap, Posting,
            "code_GRP name_GRP code_user role=0 hash", Joined("code_user", "name_GRP")),
        JoinGroup_2func_GRP_private = Add("/group/JoinGroup_2func_GRP_private.php&", Answer.Text, Notice.OnMap, Posting,
            "code_GRP name_GRP code_user role=9 hash", Joined("code_user", "name_GRP")),
        changeGroup_3func = Add("/group/changeGroup_3func.php&", Answer.Text, Notice.OnMap, Posting,
            "code_GRP_jadid name_GRP_jadid code_user role=0 code_GRP_ghabli code_user_jaaneshin_admin hash",
            Joined("code_user", "name_GRP_jadid")),
        UserLeaveGroup_2func = Add("/group/UserLeaveGroup_2func.php&", Answer.Any, Notice.OnMap, Posting,
            "code_user code_GRP code_user_jaaneshin_admin hash", Joined("code_user", "aux2")),
        ShootUser_from_Grp_3func = Add("/group/ShootUser_from_Grp_3func.php&", Answer.Any, Notice.OnMap, Posting,
            "code_user code_GRP name_user time_payam hash", Joined("code_user", "aux2")),
        addBlackList_row = Add("/group/addBlackList_row.php&&", Answer.Any, Notice.OnMap, BlackList,
            "code_user code_GRP hash", Joined("code_GRP", "aux1")),
        addBlackList_row_GRP_private = Add("/group/addBlackList_row_GRP_private.php&&", Answer.Any, Notice.OnMap, BlackList,
            "code_user code_GRP hash", Joined("code_GRP", "aux1"));

    // ---- what members send each other

    public static readonly Endpoint
        chatGroupURL2 = Add("/group/displayChatOfGroup3.php&", Answer.Records, Notice.OnMap, "There was an error search chat of group: ",
            "code_GRP code_user time_payam_akhar"),
        addChat_row = Add("/group/addChat_row.php&", Answer.Any, Notice.OnMap, Posting,
            "code_GRP code_user name_user payam time_payam hash", Joined("name_user", "time_payam")),
        heartGroupURL = Add("/group/displayHeartOfGroup.php&", Answer.Records, Notice.Never, "There was an error heartOfGroup: ", "code_GRP"),
        addHeart_Req_row = Add("/group/addHeart_Req_row.php&&", Answer.Any, Notice.Never, Posting, Asker, Joined("name_user", "code_GRP")),
        addHeart_Req_row_GRP_private = Add("/group/addHeart_Req_row_GRP_private.php&&", Answer.Text, Notice.OnMap, Posting,
            Asker, Joined("name_user", "code_GRP")),
        help_Req_4func = Add("/group/help_Req_4func.php&&", Answer.Any, Notice.OnMap, Posting,
            "code_user code_user_req_dahande name_user_helped heart_type=1 code_GRP week_num_help hash", Joined("code_user", "aux4")),
        displayInbox = Add("/group/displayInbox.php&", Answer.Records, Notice.OnMap, MyGroup, "code_user"),
        empty_Inbox = Add("/group/empty_Inbox.php&", Answer.Any, Notice.OnMap, Posting, "code_user hash", Joined("code_user", "aux3"));

    // ---- battles and cups

    public static readonly Endpoint
        displayUsersForTur = Add("/group/displayUsersForTur2.php&", Answer.Values, Notice.OnMap, Score, ""),
        myGrpBattle_ = Add("/Battle/displayMyGrpBattle.php&", Answer.Records, Notice.OnMap, MyGroup, "code_GRP"),
        updateUserInGrpBattle = Add("/Battle/updateUserInGrpBattle.php&", Answer.Any, Notice.OnMap,
            "There was an error Post_updateUserInGrpBattle: ",
            "id_Battle code_user metrix1 metrix2 metrix3 hash", Joined("code_user", "id_Battle")),
        displayResultMyGrpBattle = Add("/Battle/displayResultMyGrpBattle.php&", Answer.Records, Notice.OnMap, Score, "id_Battle"),
        displayUsersOfGrpBattle = Add("/Battle/displayUsersOfGrpBattle.php&", Answer.Records, Notice.OnMap, Search,
            "id_Battle code_GRP metrix"),
        addIranCup_users = Add("/didaDuzuzCup9/addIranCup_users.php&", Answer.Text, Notice.Never,
            "There was an error posting the IranCup_users: ",
            Champion, Joined("code_user", "result1")),
        updateIranCup_users = Add("/didaDuzuzCup9/updateIranCup_users.php&", Answer.Any, Notice.Never,
            "There was an error Post_updateIranCup_users: ",
            Champion, Joined("code_user", "result1")),
        displayIranCup_users = Add("/didaDuzuzCup9/displayIranCup_users.php&", Answer.Records, Notice.Never, Score, ""),
        displayIranCup_me = Add("/didaDuzuzCup9/displayIranCup_users.php&", Answer.Records, Notice.Never,
            "There was an error display Iran Cup users: ",
            "code_user"),
        myRank_IranCup = Add("/didaDuzuzCup9/myRank_IranCup.php&", Answer.Records, Notice.Never, Score, "code_user"),
        myTVKcup_ = Add("/TVK/displaymyTVKcup.php&", Answer.Records, Notice.OnMap, MyGroup, "code_user"),
        updateUserInTVKcup = Add("/TVK/updateUserInTVKcup.php&", Answer.Any, Notice.OnMap, "There was an error Post_updateUserInTVKcup: ",
            "id_TVK code_user metrix1_TVK metrix2_TVK metrix3_TVK hash", Joined("code_user", "id_TVK")),
        displayUsersOfTVKcup = Add("/TVK/displayUsersOfTVKcup.php&", Answer.Records, Notice.OnMap, Search, "id_TVK"),
        displayUsersForOnline = Add("/Online/displayUsersForOnline.php&", Answer.Records, Notice.OnMap, Score, "code_GRP"),
        addOnlineResult = Add("/Online/addOnlineResult.php&", Answer.Any, Notice.Never, Posting,
            "code_user1 name_user1 code_user2 name_user2 code_GRP1 name_GRP1 code_GRP2 name_GRP2 tedadGoal1 tedadGoal2 hash",
            Joined("tedadGoal1", "tedadGoal2"));

    // ---- news, of everybody and of the player's group

    public static readonly Endpoint
        displayTV_Total = Add("/tv/displayTV_Total.php&", Answer.Sections, Notice.Never, "There was an error display TV: ", ""),
        displayTopGrpBattle = Add("/tv/displayTopGrpBattle.php&", Answer.Records, Notice.OnMap, "There was an error display Top Grp Battle: ",
            ""),
        displayHonorLater = Add("/tv/displayHonorLater.php&", Answer.Records, Notice.OnMap, "There was an error display Honor Later: ", ""),
        displayKharidBazikonLater = Add("/tv/displayKharidBazikonLater.php&", Answer.Records, Notice.OnMap,
            "There was an error display Kharid Bazikon Later: ",
            ""),
        displayKharidPackLater = Add("/tv/displayKharidPackLater.php&", Answer.Records, Notice.OnMap,
            "There was an error display Kharid Pack Later: ",
            ""),
        displayDeclaration = Add("/tv/displayDeclaration2.php&", Answer.Records, Notice.Never, "There was an error display Declaration: ",
            Visitor + " this_vn"),
        displayTV_Total_Grp = Add("/tvGroup/displayTV_Total_Grp.php&", Answer.Sections, Notice.Never, "There was an error display TV Grp: ",
            "code_GRP"),
        displayMyGrpOnlineResult = Add("/tvGroup/displayMyGrpOnlineResult.php&", Answer.Records, Notice.OnMap,
            "There was an error display My Grp Online Result: ",
            "code_GRP"),
        displayHonorGrpLater = Add("/tvGroup/displayHonorGrpLater.php&", Answer.Records, Notice.OnMap,
            "There was an error display Honor Grp Later: ",
            "code_GRP"),
        displayKharidOptionGrpLater = Add("/tvGroup/displayKharidOptionGrpLater.php&", Answer.Records, Notice.OnMap,
            "There was an error display Kharid Option Grp Later: ",
            "code_GRP"),
        displayKharidPackGrpLater = Add("/tvGroup/displayKharidPackGrpLater.php&", Answer.Records, Notice.OnMap,
            "There was an error display Kharid Pack Grp Later: ",
            "code_GRP"),
        displayUserPackAndStatus = Add("/sal_mgr/displayUserPackAndStatus.php&", Answer.Text, Notice.Never,
            "There was an error display User Pack And Status: ",
            Visitor + " rank_Tur_Star_curr percent_Chalesh_progres_curr this_vn");

    private static Endpoint Add(
        string path, Answer answer, Notice notice, string complaint, string pairs,
        Signature? signature = null, bool form = false, int patience = group_mgr.ApiClient.DefaultTimeoutSec)
    {
        var endpoint = new Endpoint(path, pairs, signature ?? Signature.None, answer, notice, complaint) { IsForm = form, Patience = patience };
        all.Add(endpoint);
        return endpoint;
    }

    private static Signature Joined(params string[] parts) => new(Seal.Joined, parts);
    private static Signature Barred(params string[] parts) => new(Seal.Barred, parts);
    private static Signature State(params string[] parts) => new(Seal.State, parts);
}
