namespace Tarnvik.Net;

/// <summary>
/// Everything that the game asks its server: the path, what comes back, whether a failure is shown, how the log names it,
/// the values in their order, and what of them is signed.
/// </summary>
public static class Endpoints
{
    private const string
        PostError = "There was an error posting the group: ",
        ScoreError = "There was an error getting the high score: ",
        MyGroupError = "There was an error getting the my group: ",
        SearchError = "There was an error getting the search name group: ",
        BlackListError = "There was an error posting the blackList: ",
        PlayerRecordError = "There was an error getting the displayMyUser: ",
        ChallengeParameters = "code_user name_user code_GRP name_GRP cup level role coin_new code_Chalesh user_step_num user_step_value status mobile hash",
        HeartRequestParameters = "code_user name_user code_GRP help_Req_counter time_heart hash",
        NationalCupParameters = "code_user name_user username1 round result1 hash",
        NewsReaderParameters = "code_user code_GRP level teamUser=20 coin_new gem_new active";

    private static readonly List<Endpoint> all = [];

    public static IReadOnlyList<Endpoint> All => all;

    // ---- the player

    public static readonly Endpoint
        addUser = Add("/group/addUser.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_user name_user code_GRP=.... name_GRP=.... cup level role=-1 numberEftekhar coin_new gem_new hash",
            Md5SignatureOf("name_user", "cup")),
        updateUser = Add("/group/updateUser3.php&", AnswerFormat.Ignored, FailureNotice.Never, "There was an error Post_updateUser: ",
            "code_user access_token cup level numberEftekhar coin_new gem_new hash", Sha256SignatureOf("level", "cup", "coin_new", "gem_new")),
        MyUserURL = Add("/group/displayMyUser.php&", AnswerFormat.Records, FailureNotice.Never, PlayerRecordError, "code_user"),
        addProfile = Add("/profile/addProfile5.php&", AnswerFormat.Text, FailureNotice.Never, "Post_Profile failed: ",
            "code_user teamUser=20 this_vn timeSubmit ExtraMoves Stripes Bomb ExplodeArea FreeMove MulticolorCandy Marmalade Avatar hash",
            Md5SignatureOf("code_user", "timeSubmit")),
        displayProfile = Add("/profile/displayProfile3.php&", AnswerFormat.Records, FailureNotice.OnMap, "There was an error display Profile: ",
            "code_user"),
        displayHonor = Add("/log_game/displayHonor.php&", AnswerFormat.Records, FailureNotice.OnMap, "There was an error displayHonor: ", "code_user"),
        displayHonor_LeaderBoard = Add("/log_game/displayHonor_LeaderBoard.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error displayHonor: ",
            "code_user");

    // ---- commands that the server leaves for the player

    public static readonly Endpoint
        UserCtrlURL = Add("/log_game/displayUserCtrl6.php&", AnswerFormat.Records, FailureNotice.Never, "UserCtrl settings could not be received. ",
            "code_user"),
        updateUserCtrlURL = Add("/log_game/updateUserCtrl4.php&", AnswerFormat.Ignored, FailureNotice.Never, "There was an error Post_updateUserCtrl: ",
            "code_user name_user hash", Md5SignatureOf("code_user", "name_user")),
        updateUserCtrl6 = Add("/log_game/updateUserCtrl6.php&", AnswerFormat.Text, FailureNotice.Never, "There was an error AcknowledgeUserCtrlAudit: ",
            "record applied already state_before state_after effective_code_user code_status name_user receipt_key hash",
            Md5WithBarsSignatureOf("record", "applied", "already", "state_before", "state_after", "effective_code_user", "code_status", "name_user", "receipt_key")),
        updateUserCtrlCodeUser = Add("/log_game/updateUserCtrlCodeUser.php&", AnswerFormat.Text, FailureNotice.Never,
            "There was an error AcknowledgeServerCodeUserChange: ",
            "code_user code_user_new purchaseTokenQev name_user hash", Md5WithBarsSignatureOf("code_user", "code_user_new", "purchaseTokenQev", "name_user"));

    // ---- the game

    public static readonly Endpoint
        displayGameProperties = Add("/log_game/displayGameProperties7.php&", AnswerFormat.Text, FailureNotice.Never, "There was an error GameProperties: ",
            "active=1 format=json_v1"),
        getCurrTime = Add("/log_game/getCurrTime.php&", AnswerFormat.Text, FailureNotice.Never, ScoreError, "id"),
        addLevelAttempt = Add("/log_game/addLevelAttempt.php", AnswerFormat.Text, FailureNotice.Never, "",
            "payload signature", new Signature(SignatureMethod.HmacSha256, "payload"), form: true);

    // ---- purchases, reports and results

    public static readonly Endpoint
        addKharid_row = Add("/log_game/addKharid_row.php&", AnswerFormat.Ignored, FailureNotice.Never, PostError,
            "code_user name_user code_GRP name_GRP kharid_type kharid_hour kharid_date level kharid_chandom "
            + "loction vn_game product_id cup role numberEftekhar coin_new gem_new hash",
            Md5SignatureOf("name_user", "kharid_date")),
        addKharidEverything = Add("/log_game/addKharidEverything.php&", AnswerFormat.Ignored, FailureNotice.Never, PostError,
            "code_user name_user code_GRP name_GRP kharidCategory kharid_type hash", Md5SignatureOf("kharidCategory", "kharid_type")),
        addReport = Add("/log_game/addReport.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_user_Reported name_user_Reported code_GRP name_GRP payam code_user_Reporter name_user_Reporter hash",
            Md5SignatureOf("code_user_Reported", "code_user_Reporter")),
        addTur_Chalesh_Result = Add("/log_game/addTur_Chalesh_Result4.php&", AnswerFormat.Ignored, FailureNotice.Always, PostError,
            "code_user name_user code_GRP name_GRP name_Tur_Chalesh rank_Tur_Chalesh total_Time_Tur numBazi=-1 numBakht=-1 "
            + "numSetare level numKharid sumKharidCoin=-1 coin_new rewardTurChalesh Statue_tedad this_vn timeSubmit hash "
            + "fc_event_id",
            Md5SignatureOf("name_user", "timeSubmit"));

    // ---- ranks

    public static readonly Endpoint
        myRankCupStep_ = Add("/group/myRankCupStep.php&", AnswerFormat.Records, FailureNotice.Never, PlayerRecordError, "code_user"),
        myRank_ = Add("/group/myRank.php&", AnswerFormat.Records, FailureNotice.Never, ScoreError, "code_user"),
        myRankGRP_ = Add("/group/myRankGRP.php&", AnswerFormat.Records, FailureNotice.Never, ScoreError, "code_GRP"),
        displayUsersLeader = Add("/group/displayUsersLeader.php", AnswerFormat.Records, FailureNotice.OnMap, ScoreError, "", patience: 10),
        displayGroupsLeader = Add("/group/displayGroupsLeader.php&", AnswerFormat.Records, FailureNotice.OnMap, ScoreError, "");

    // ---- the big challenge, the club and the credit

    public static readonly Endpoint
        displayChalesh_Config = Add("/Chalesh_Step_mgr/displayChalesh_Config.php&", AnswerFormat.Records, FailureNotice.Never,
            "There was an error display Chalesh Config: ",
            "code_Config"),
        displayChalesh_Ticket = Add("/Chalesh_Step_mgr/displayChalesh_Ticket.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error getting the displayChalesh_Ticket: ",
            "code_user"),
        addChalesh_users = Add("/Chalesh_Step_mgr/addChalesh_users.php&", AnswerFormat.Text, FailureNotice.OnMap, PostError,
            ChallengeParameters, Md5SignatureOf("code_user", "user_step_num")),
        updateChalesh_users = Add("/Chalesh_Step_mgr/updateChalesh_users.php&", AnswerFormat.Ignored, FailureNotice.Never,
            "There was an error Post_updateUser: ",
            ChallengeParameters, Md5SignatureOf("code_user", "user_step_num")),
        addChalesh_kharid = Add("/Chalesh_Step_mgr/addChalesh_kharid.php&", AnswerFormat.Ignored, FailureNotice.Never, PostError,
            "code_user name_user code_GRP name_GRP code_Chalesh user_step_num user_step_value "
            + "code_Config step_param_kharid price product_id vn_game hash",
            Md5SignatureOf("code_user", "price")),
        updatepelvariClub = Add("/pelvariClub/updatepelvariClub.php&", AnswerFormat.Ignored, FailureNotice.Never,
            "There was an error Post_updatepelvariClub: ",
            "code_user name_user tedad_win_inDay_curr neshan30win_inDay neshan50win_inDay neshan100win_inDay peyvastegi_Curr hash",
            Sha256SignatureOf("code_user", "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr")),
        displaypelvariClub = Add("/pelvariClub/displaypelvariClub.php&", AnswerFormat.Records, FailureNotice.Always,
            "There was an error getting the displaypelvariClub: ",
            "code_user"),
        creditView = Add("/pelvariCredit/creditView.php", AnswerFormat.Text, FailureNotice.Never, "",
            "code_user action hash", Sha256SignatureOf("code_user", "action"), form: true);

    // ---- groups

    public static readonly Endpoint
        searchGroup_pishnahadiURL = Add("/group/displayGroups_pishnahadi.php&", AnswerFormat.DashedRecords, FailureNotice.OnMap, SearchError, "level_need"),
        searchGroupURL = Add("/group/displayGroups_search.php&", AnswerFormat.DashedRecords, FailureNotice.OnMap, SearchError, "name_GRP"),
        searchUsersOfGroupURL = Add("/group/displayUsersOfGroup.php&", AnswerFormat.DashedRecords, FailureNotice.OnMap, SearchError, "code_GRP"),
        myGroupURL = Add("/group/displayMyGroup.php&", AnswerFormat.DashedRecords, FailureNotice.OnMap, MyGroupError, "code_GRP"),
        CreateGroups_2func = Add("/group/CreateGroups_2func.php&", AnswerFormat.Ignored, FailureNotice.OnMap, "There was an error posting the user: ",
            "code_user code_GRP name_GRP avator disc_GRP level_need type_GRP ad_rank hash", Md5SignatureOf("code_user", "code_GRP")),
        updateGroup_edit = Add("/group/updateGroup_edit.php&", AnswerFormat.Ignored, FailureNotice.OnMap, "There was an error updateGroup_edit: ",
            "code_GRP disc_GRP level_need type_GRP hash", Md5SignatureOf("aux5", "code_GRP")),
        updateGroup_member = Add("/group/updateGroup_member.php&", AnswerFormat.Ignored, FailureNotice.Never, "There was an error updateGroup_member: ",
            "code_GRP number_of_member hash", Md5SignatureOf("aux5", "code_GRP")),
        JoinGroup_2func = Add("/group/JoinGroup_2func.php&", AnswerFormat.Text, FailureNotice.OnMap, PostError,
            "code_GRP name_GRP code_user role=0 hash", Md5SignatureOf("code_user", "name_GRP")),
        JoinGroup_2func_GRP_private = Add("/group/JoinGroup_2func_GRP_private.php&", AnswerFormat.Text, FailureNotice.OnMap, PostError,
            "code_GRP name_GRP code_user role=9 hash", Md5SignatureOf("code_user", "name_GRP")),
        changeGroup_3func = Add("/group/changeGroup_3func.php&", AnswerFormat.Text, FailureNotice.OnMap, PostError,
            "code_GRP_jadid name_GRP_jadid code_user role=0 code_GRP_ghabli code_user_jaaneshin_admin hash",
            Md5SignatureOf("code_user", "name_GRP_jadid")),
        UserLeaveGroup_2func = Add("/group/UserLeaveGroup_2func.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_user code_GRP code_user_jaaneshin_admin hash", Md5SignatureOf("code_user", "aux2")),
        ShootUser_from_Grp_3func = Add("/group/ShootUser_from_Grp_3func.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_user code_GRP name_user time_payam hash", Md5SignatureOf("code_user", "aux2")),
        addBlackList_row = Add("/group/addBlackList_row.php&&", AnswerFormat.Ignored, FailureNotice.OnMap, BlackListError,
            "code_user code_GRP hash", Md5SignatureOf("code_GRP", "aux1")),
        addBlackList_row_GRP_private = Add("/group/addBlackList_row_GRP_private.php&&", AnswerFormat.Ignored, FailureNotice.OnMap, BlackListError,
            "code_user code_GRP hash", Md5SignatureOf("code_GRP", "aux1"));

    // ---- what members send each other

    public static readonly Endpoint
        chatGroupURL2 = Add("/group/displayChatOfGroup3.php&", AnswerFormat.Records, FailureNotice.OnMap, "There was an error search chat of group: ",
            "code_GRP code_user time_payam_akhar"),
        addChat_row = Add("/group/addChat_row.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_GRP code_user name_user payam time_payam hash", Md5SignatureOf("name_user", "time_payam")),
        heartGroupURL = Add("/group/displayHeartOfGroup.php&", AnswerFormat.Records, FailureNotice.Never, "There was an error heartOfGroup: ", "code_GRP"),
        addHeart_Req_row = Add("/group/addHeart_Req_row.php&&", AnswerFormat.Ignored, FailureNotice.Never, PostError, HeartRequestParameters, Md5SignatureOf("name_user", "code_GRP")),
        addHeart_Req_row_GRP_private = Add("/group/addHeart_Req_row_GRP_private.php&&", AnswerFormat.Text, FailureNotice.OnMap, PostError,
            HeartRequestParameters, Md5SignatureOf("name_user", "code_GRP")),
        help_Req_4func = Add("/group/help_Req_4func.php&&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError,
            "code_user code_user_req_dahande name_user_helped heart_type=1 code_GRP week_num_help hash", Md5SignatureOf("code_user", "aux4")),
        displayInbox = Add("/group/displayInbox.php&", AnswerFormat.Records, FailureNotice.OnMap, MyGroupError, "code_user"),
        empty_Inbox = Add("/group/empty_Inbox.php&", AnswerFormat.Ignored, FailureNotice.OnMap, PostError, "code_user hash", Md5SignatureOf("code_user", "aux3"));

    // ---- battles and cups

    public static readonly Endpoint
        displayUsersForTur = Add("/group/displayUsersForTur2.php&", AnswerFormat.Values, FailureNotice.OnMap, ScoreError, ""),
        myGrpBattle_ = Add("/Battle/displayMyGrpBattle.php&", AnswerFormat.Records, FailureNotice.OnMap, MyGroupError, "code_GRP"),
        updateUserInGrpBattle = Add("/Battle/updateUserInGrpBattle.php&", AnswerFormat.Ignored, FailureNotice.OnMap,
            "There was an error Post_updateUserInGrpBattle: ",
            "id_Battle code_user metrix1 metrix2 metrix3 hash", Md5SignatureOf("code_user", "id_Battle")),
        displayResultMyGrpBattle = Add("/Battle/displayResultMyGrpBattle.php&", AnswerFormat.Records, FailureNotice.OnMap, ScoreError, "id_Battle"),
        displayUsersOfGrpBattle = Add("/Battle/displayUsersOfGrpBattle.php&", AnswerFormat.Records, FailureNotice.OnMap, SearchError,
            "id_Battle code_GRP metrix"),
        addIranCup_users = Add("/didaDuzuzCup9/addIranCup_users.php&", AnswerFormat.Text, FailureNotice.Never,
            "There was an error posting the IranCup_users: ",
            NationalCupParameters, Md5SignatureOf("code_user", "result1")),
        updateIranCup_users = Add("/didaDuzuzCup9/updateIranCup_users.php&", AnswerFormat.Ignored, FailureNotice.Never,
            "There was an error Post_updateIranCup_users: ",
            NationalCupParameters, Md5SignatureOf("code_user", "result1")),
        displayIranCup_users = Add("/didaDuzuzCup9/displayIranCup_users.php&", AnswerFormat.Records, FailureNotice.Never, ScoreError, ""),
        displayIranCup_me = Add("/didaDuzuzCup9/displayIranCup_users.php&", AnswerFormat.Records, FailureNotice.Never,
            "There was an error display Iran Cup users: ",
            "code_user"),
        myRank_IranCup = Add("/didaDuzuzCup9/myRank_IranCup.php&", AnswerFormat.Records, FailureNotice.Never, ScoreError, "code_user"),
        myTVKcup_ = Add("/TVK/displaymyTVKcup.php&", AnswerFormat.Records, FailureNotice.OnMap, MyGroupError, "code_user"),
        updateUserInTVKcup = Add("/TVK/updateUserInTVKcup.php&", AnswerFormat.Ignored, FailureNotice.OnMap, "There was an error Post_updateUserInTVKcup: ",
            "id_TVK code_user metrix1_TVK metrix2_TVK metrix3_TVK hash", Md5SignatureOf("code_user", "id_TVK")),
        displayUsersOfTVKcup = Add("/TVK/displayUsersOfTVKcup.php&", AnswerFormat.Records, FailureNotice.OnMap, SearchError, "id_TVK"),
        displayUsersForOnline = Add("/Online/displayUsersForOnline.php&", AnswerFormat.Records, FailureNotice.OnMap, ScoreError, "code_GRP"),
        addOnlineResult = Add("/Online/addOnlineResult.php&", AnswerFormat.Ignored, FailureNotice.Never, PostError,
            "code_user1 name_user1 code_user2 name_user2 code_GRP1 name_GRP1 code_GRP2 name_GRP2 tedadGoal1 tedadGoal2 hash",
            Md5SignatureOf("tedadGoal1", "tedadGoal2"));

    // ---- news, of everybody and of the player's group

    public static readonly Endpoint
        displayTV_Total = Add("/tv/displayTV_Total.php&", AnswerFormat.Sections, FailureNotice.Never, "There was an error display TV: ", ""),
        displayTopGrpBattle = Add("/tv/displayTopGrpBattle.php&", AnswerFormat.Records, FailureNotice.OnMap, "There was an error display Top Grp Battle: ",
            ""),
        displayHonorLater = Add("/tv/displayHonorLater.php&", AnswerFormat.Records, FailureNotice.OnMap, "There was an error display Honor Later: ", ""),
        displayKharidBazikonLater = Add("/tv/displayKharidBazikonLater.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display Kharid Bazikon Later: ",
            ""),
        displayKharidPackLater = Add("/tv/displayKharidPackLater.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display Kharid Pack Later: ",
            ""),
        displayDeclaration = Add("/tv/displayDeclaration2.php&", AnswerFormat.Records, FailureNotice.Never, "There was an error display Declaration: ",
            NewsReaderParameters + " this_vn"),
        displayTV_Total_Grp = Add("/tvGroup/displayTV_Total_Grp.php&", AnswerFormat.Sections, FailureNotice.Never, "There was an error display TV Grp: ",
            "code_GRP"),
        displayMyGrpOnlineResult = Add("/tvGroup/displayMyGrpOnlineResult.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display My Grp Online Result: ",
            "code_GRP"),
        displayHonorGrpLater = Add("/tvGroup/displayHonorGrpLater.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display Honor Grp Later: ",
            "code_GRP"),
        displayKharidOptionGrpLater = Add("/tvGroup/displayKharidOptionGrpLater.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display Kharid Option Grp Later: ",
            "code_GRP"),
        displayKharidPackGrpLater = Add("/tvGroup/displayKharidPackGrpLater.php&", AnswerFormat.Records, FailureNotice.OnMap,
            "There was an error display Kharid Pack Grp Later: ",
            "code_GRP"),
        displayUserPackAndStatus = Add("/sal_mgr/displayUserPackAndStatus.php&", AnswerFormat.Text, FailureNotice.Never,
            "There was an error display User Pack And Status: ",
            NewsReaderParameters + " rank_Tur_Star_curr percent_Chalesh_progres_curr this_vn");

    private static Endpoint Add(
        string path, AnswerFormat answer, FailureNotice notice, string complaint, string pairs,
        Signature? signature = null, bool form = false, int patience = group_mgr.ApiClient.DefaultTimeoutSec)
    {
        var endpoint = new Endpoint(path, pairs, signature ?? Signature.None, answer, notice, complaint) { IsForm = form, TimeoutSeconds = patience };
        all.Add(endpoint);
        return endpoint;
    }

    private static Signature Md5SignatureOf(params string[] parts) => new(SignatureMethod.Md5, parts);
    private static Signature Md5WithBarsSignatureOf(params string[] parts) => new(SignatureMethod.Md5WithBars, parts);
    private static Signature Sha256SignatureOf(params string[] parts) => new(SignatureMethod.Sha256, parts);
}
