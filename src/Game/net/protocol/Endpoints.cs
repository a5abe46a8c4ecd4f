namespace Tarnvik.Net;

/// <summary>
/// Everything that the game asks its server: the path, the values in their order, what of them is signed, what comes
/// back, whether a failure is shown, and how the log names it.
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
        addUser = Add("/group/addUser.php&", "code_user name_user code_GRP=.... name_GRP=.... cup level role=-1 numberEftekhar coin_new gem_new hash", Joined("name_user", "cup"), Answer.Any, Notice.OnMap, Posting),
        updateUser = Add("/group/updateUser3.php&", "code_user access_token cup level numberEftekhar coin_new gem_new hash", State("level", "cup", "coin_new", "gem_new"), Answer.Any, Notice.Never, "There was an error Post_updateUser: "),
        MyUserURL = Add("/group/displayMyUser.php&", "code_user", Signature.None, Answer.Records, Notice.Never, Own),
        addProfile = Add("/profile/addProfile5.php&", "code_user teamUser=20 this_vn timeSubmit ExtraMoves Stripes Bomb ExplodeArea FreeMove MulticolorCandy Marmalade Avatar hash", Joined("code_user", "timeSubmit"), Answer.Text, Notice.Never, "Post_Profile failed: "),
        displayProfile = Add("/profile/displayProfile3.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Profile: "),
        displayHonor = Add("/log_game/displayHonor.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, "There was an error displayHonor: "),
        displayHonor_LeaderBoard = Add("/log_game/displayHonor_LeaderBoard.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, "There was an error displayHonor: ");

    // ---- commands that the server leaves for the player

    public static readonly Endpoint
        UserCtrlURL = Add("/log_game/displayUserCtrl6.php&", "code_user", Signature.None, Answer.Records, Notice.Never, "UserCtrl settings could not be received. "),
        updateUserCtrlURL = Add("/log_game/updateUserCtrl4.php&", "code_user name_user hash", Joined("code_user", "name_user"), Answer.Any, Notice.Never, "There was an error Post_updateUserCtrl: "),
        updateUserCtrl6 = Add("/log_game/updateUserCtrl6.php&", "record applied already state_before state_after effective_code_user code_status name_user receipt_key hash", Barred("record", "applied", "already", "state_before", "state_after", "effective_code_user", "code_status", "name_user", "receipt_key"), Answer.Text, Notice.Never, "There was an error AcknowledgeUserCtrlAudit: "),
        updateUserCtrlCodeUser = Add("/log_game/updateUserCtrlCodeUser.php&", "code_user code_user_new purchaseTokenQev name_user hash", Barred("code_user", "code_user_new", "purchaseTokenQev", "name_user"), Answer.Text, Notice.Never, "There was an error AcknowledgeServerCodeUserChange: ");

    // ---- the game

    public static readonly Endpoint
        displayGameProperties = Add("/log_game/displayGameProperties7.php&", "active=1 format=json_v1", Signature.None, Answer.Text, Notice.Never, "There was an error GameProperties: "),
        getCurrTime = Add("/log_game/getCurrTime.php&", "id", Signature.None, Answer.Text, Notice.Never, Score),
        addLevelAttempt = Add("/log_game/addLevelAttempt.php", "payload signature", new Signature(Seal.Record, "payload"), Answer.Text, Notice.Never, "", form: true);

    // ---- purchases, reports and results

    public static readonly Endpoint
        addKharid_row = Add("/log_game/addKharid_row.php&", "code_user name_user code_GRP name_GRP kharid_type kharid_hour kharid_date level kharid_chandom loction vn_game product_id cup role numberEftekhar coin_new gem_new hash", Joined("name_user", "kharid_date"), Answer.Any, Notice.Never, Posting),
        addKharidEverything = Add("/log_game/addKharidEverything.php&", "code_user name_user code_GRP name_GRP kharidCategory kharid_type hash", Joined("kharidCategory", "kharid_type"), Answer.Any, Notice.Never, Posting),
        addReport = Add("/log_game/addReport.php&", "code_user_Reported name_user_Reported code_GRP name_GRP payam code_user_Reporter name_user_Reporter hash", Joined("code_user_Reported", "code_user_Reporter"), Answer.Any, Notice.OnMap, Posting),
        addTur_Chalesh_Result = Add("/log_game/addTur_Chalesh_Result4.php&", "code_user name_user code_GRP name_GRP name_Tur_Chalesh rank_Tur_Chalesh total_Time_Tur numBazi=-1 numBakht=-1 numSetare level numKharid sumKharidCoin=-1 coin_new rewardTurChalesh Statue_tedad this_vn timeSubmit hash fc_event_id", Joined("name_user", "timeSubmit"), Answer.Any, Notice.Always, Posting);

    // ---- ranks

    public static readonly Endpoint
        myRankCupStep_ = Add("/group/myRankCupStep.php&", "code_user", Signature.None, Answer.Records, Notice.Never, Own),
        myRank_ = Add("/group/myRank.php&", "code_user", Signature.None, Answer.Records, Notice.Never, Score),
        myRankGRP_ = Add("/group/myRankGRP.php&", "code_GRP", Signature.None, Answer.Records, Notice.Never, Score),
        displayUsersLeader = Add("/group/displayUsersLeader.php", "", Signature.None, Answer.Records, Notice.OnMap, Score, patience: 10),
        displayGroupsLeader = Add("/group/displayGroupsLeader.php&", "", Signature.None, Answer.Records, Notice.OnMap, Score);

    // ---- the big challenge, the club and the credit

    public static readonly Endpoint
        displayChalesh_Config = Add("/Chalesh_Step_mgr/displayChalesh_Config.php&", "code_Config", Signature.None, Answer.Records, Notice.Never, "There was an error display Chalesh Config: "),
        displayChalesh_Ticket = Add("/Chalesh_Step_mgr/displayChalesh_Ticket.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, "There was an error getting the displayChalesh_Ticket: "),
        addChalesh_users = Add("/Chalesh_Step_mgr/addChalesh_users.php&", Challenger, Joined("code_user", "user_step_num"), Answer.Text, Notice.OnMap, Posting),
        updateChalesh_users = Add("/Chalesh_Step_mgr/updateChalesh_users.php&", Challenger, Joined("code_user", "user_step_num"), Answer.Any, Notice.Never, "There was an error Post_updateUser: "),
        addChalesh_kharid = Add("/Chalesh_Step_mgr/addChalesh_kharid.php&", "code_user name_user code_GRP name_GRP code_Chalesh user_step_num user_step_value code_Config step_param_kharid price product_id vn_game hash", Joined("code_user", "price"), Answer.Any, Notice.Never, Posting),
        updatepelvariClub = Add("/pelvariClub/updatepelvariClub.php&", "code_user name_user tedad_win_inDay_curr neshan30win_inDay neshan50win_inDay neshan100win_inDay peyvastegi_Curr hash", State("code_user", "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr"), Answer.Any, Notice.Never, "There was an error Post_updatepelvariClub: "),
        displaypelvariClub = Add("/pelvariClub/displaypelvariClub.php&", "code_user", Signature.None, Answer.Records, Notice.Always, "There was an error getting the displaypelvariClub: "),
        creditView = Add("/pelvariCredit/creditView.php", "code_user action hash", State("code_user", "action"), Answer.Text, Notice.Never, "", form: true);

    // ---- groups

    public static readonly Endpoint
        searchGroup_pishnahadiURL = Add("/group/displayGroups_pishnahadi.php&", "level_need", Signature.None, Answer.Dashed, Notice.OnMap, Search),
        searchGroupURL = Add("/group/displayGroups_search.php&", "name_GRP", Signature.None, Answer.Dashed, Notice.OnMap, Search),
        searchUsersOfGroupURL = Add("/group/displayUsersOfGroup.php&", "code_GRP", Signature.None, Answer.Dashed, Notice.OnMap, Search),
        myGroupURL = Add("/group/displayMyGroup.php&", "code_GRP", Signature.None, Answer.Dashed, Notice.OnMap, MyGroup),
        CreateGroups_2func = Add("/group/CreateGroups_2func.php&", "code_user code_GRP name_GRP avator disc_GRP level_need type_GRP ad_rank hash", Joined("code_user", "code_GRP"), Answer.Any, Notice.OnMap, "There was an error posting the user: "),
        updateGroup_edit = Add("/group/updateGroup_edit.php&", "code_GRP disc_GRP level_need type_GRP hash", Joined("aux5", "code_GRP"), Answer.Any, Notice.OnMap, "There was an error updateGroup_edit: "),
        updateGroup_member = Add("/group/updateGroup_member.php&", "code_GRP number_of_member hash", Joined("aux5", "code_GRP"), Answer.Any, Notice.Never, "There was an error updateGroup_member: "),
        JoinGroup_2func = Add("/group/JoinGroup_2func.php&", "code_GRP name_GRP code_user role=0 hash", Joined("code_user", "name_GRP"), Answer.Text, Notice.OnMap, Posting),
        JoinGroup_2func_GRP_private = Add("/group/JoinGroup_2func_GRP_private.php&", "code_GRP name_GRP code_user role=9 hash", Joined("code_user", "name_GRP"), Answer.Text, Notice.OnMap, Posting),
        changeGroup_3func = Add("/group/changeGroup_3func.php&", "code_GRP_jadid name_GRP_jadid code_user role=0 code_GRP_ghabli code_user_jaaneshin_admin hash", Joined("code_user", "name_GRP_jadid"), Answer.Text, Notice.OnMap, Posting),
        UserLeaveGroup_2func = Add("/group/UserLeaveGroup_2func.php&", "code_user code_GRP code_user_jaaneshin_admin hash", Joined("code_user", "aux2"), Answer.Any, Notice.OnMap, Posting),
        ShootUser_from_Grp_3func = Add("/group/ShootUser_from_Grp_3func.php&", "code_user code_GRP name_user time_payam hash", Joined("code_user", "aux2"), Answer.Any, Notice.OnMap, Posting),
        addBlackList_row = Add("/group/addBlackList_row.php&&", "code_user code_GRP hash", Joined("code_GRP", "aux1"), Answer.Any, Notice.OnMap, BlackList),
        addBlackList_row_GRP_private = Add("/group/addBlackList_row_GRP_private.php&&", "code_user code_GRP hash", Joined("code_GRP", "aux1"), Answer.Any, Notice.OnMap, BlackList);

    // ---- what members send each other

    public static readonly Endpoint
        chatGroupURL2 = Add("/group/displayChatOfGroup3.php&", "code_GRP code_user time_payam_akhar", Signature.None, Answer.Records, Notice.OnMap, "There was an error search chat of group: "),
        addChat_row = Add("/group/addChat_row.php&", "code_GRP code_user name_user payam time_payam hash", Joined("name_user", "time_payam"), Answer.Any, Notice.OnMap, Posting),
        heartGroupURL = Add("/group/displayHeartOfGroup.php&", "code_GRP", Signature.None, Answer.Records, Notice.Never, "There was an error heartOfGroup: "),
        addHeart_Req_row = Add("/group/addHeart_Req_row.php&&", Asker, Joined("name_user", "code_GRP"), Answer.Any, Notice.Never, Posting),
        addHeart_Req_row_GRP_private = Add("/group/addHeart_Req_row_GRP_private.php&&", Asker, Joined("name_user", "code_GRP"), Answer.Text, Notice.OnMap, Posting),
        help_Req_4func = Add("/group/help_Req_4func.php&&", "code_user code_user_req_dahande name_user_helped heart_type=1 code_GRP week_num_help hash", Joined("code_user", "aux4"), Answer.Any, Notice.OnMap, Posting),
        displayInbox = Add("/group/displayInbox.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, MyGroup),
        empty_Inbox = Add("/group/empty_Inbox.php&", "code_user hash", Joined("code_user", "aux3"), Answer.Any, Notice.OnMap, Posting);

    // ---- battles and cups

    public static readonly Endpoint
        displayUsersForTur = Add("/group/displayUsersForTur2.php&", "", Signature.None, Answer.Values, Notice.OnMap, Score),
        myGrpBattle_ = Add("/Battle/displayMyGrpBattle.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, MyGroup),
        updateUserInGrpBattle = Add("/Battle/updateUserInGrpBattle.php&", "id_Battle code_user metrix1 metrix2 metrix3 hash", Joined("code_user", "id_Battle"), Answer.Any, Notice.OnMap, "There was an error Post_updateUserInGrpBattle: "),
        displayResultMyGrpBattle = Add("/Battle/displayResultMyGrpBattle.php&", "id_Battle", Signature.None, Answer.Records, Notice.OnMap, Score),
        displayUsersOfGrpBattle = Add("/Battle/displayUsersOfGrpBattle.php&", "id_Battle code_GRP metrix", Signature.None, Answer.Records, Notice.OnMap, Search),
        addIranCup_users = Add("/didaDuzuzCup9/addIranCup_users.php&", Champion, Joined("code_user", "result1"), Answer.Text, Notice.Never, "There was an error posting the IranCup_users: "),
        updateIranCup_users = Add("/didaDuzuzCup9/updateIranCup_users.php&", Champion, Joined("code_user", "result1"), Answer.Any, Notice.Never, "There was an error Post_updateIranCup_users: "),
        displayIranCup_users = Add("/didaDuzuzCup9/displayIranCup_users.php&", "", Signature.None, Answer.Records, Notice.Never, Score),
        displayIranCup_me = Add("/didaDuzuzCup9/displayIranCup_users.php&", "code_user", Signature.None, Answer.Records, Notice.Never, "There was an error display Iran Cup users: "),
        myRank_IranCup = Add("/didaDuzuzCup9/myRank_IranCup.php&", "code_user", Signature.None, Answer.Records, Notice.Never, Score),
        myTVKcup_ = Add("/TVK/displaymyTVKcup.php&", "code_user", Signature.None, Answer.Records, Notice.OnMap, MyGroup),
        updateUserInTVKcup = Add("/TVK/updateUserInTVKcup.php&", "id_TVK code_user metrix1_TVK metrix2_TVK metrix3_TVK hash", Joined("code_user", "id_TVK"), Answer.Any, Notice.OnMap, "There was an error Post_updateUserInTVKcup: "),
        displayUsersOfTVKcup = Add("/TVK/displayUsersOfTVKcup.php&", "id_TVK", Signature.None, Answer.Records, Notice.OnMap, Search),
        displayUsersForOnline = Add("/Online/displayUsersForOnline.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, Score),
        addOnlineResult = Add("/Online/addOnlineResult.php&", "code_user1 name_user1 code_user2 name_user2 code_GRP1 name_GRP1 code_GRP2 name_GRP2 tedadGoal1 tedadGoal2 hash", Joined("tedadGoal1", "tedadGoal2"), Answer.Any, Notice.Never, Posting);

    // ---- news, of everybody and of the player's group

    public static readonly Endpoint
        displayTV_Total = Add("/tv/displayTV_Total.php&", "", Signature.None, Answer.Sections, Notice.Never, "There was an error display TV: "),
        displayTopGrpBattle = Add("/tv/displayTopGrpBattle.php&", "", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Top Grp Battle: "),
        displayHonorLater = Add("/tv/displayHonorLater.php&", "", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Honor Later: "),
        displayKharidBazikonLater = Add("/tv/displayKharidBazikonLater.php&", "", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Kharid Bazikon Later: "),
        displayKharidPackLater = Add("/tv/displayKharidPackLater.php&", "", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Kharid Pack Later: "),
        displayDeclaration = Add("/tv/displayDeclaration2.php&", Visitor + " this_vn", Signature.None, Answer.Records, Notice.Never, "There was an error display Declaration: "),
        displayTV_Total_Grp = Add("/tvGroup/displayTV_Total_Grp.php&", "code_GRP", Signature.None, Answer.Sections, Notice.Never, "There was an error display TV Grp: "),
        displayMyGrpOnlineResult = Add("/tvGroup/displayMyGrpOnlineResult.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, "There was an error display My Grp Online Result: "),
        displayHonorGrpLater = Add("/tvGroup/displayHonorGrpLater.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Honor Grp Later: "),
        displayKharidOptionGrpLater = Add("/tvGroup/displayKharidOptionGrpLater.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Kharid Option Grp Later: "),
        displayKharidPackGrpLater = Add("/tvGroup/displayKharidPackGrpLater.php&", "code_GRP", Signature.None, Answer.Records, Notice.OnMap, "There was an error display Kharid Pack Grp Later: "),
        displayUserPackAndStatus = Add("/sal_mgr/displayUserPackAndStatus.php&", Visitor + " rank_Tur_Star_curr percent_Chalesh_progres_curr this_vn", Signature.None, Answer.Text, Notice.Never, "There was an error display User Pack And Status: ");

    private static Endpoint Add(string path, string pairs, Signature signature, Answer answer, Notice notice, string complaint, bool form = false, int patience = 15)
    {
        var endpoint = new Endpoint(path, pairs, signature, answer, notice, complaint) { IsForm = form, Patience = patience };
        all.Add(endpoint);
        return endpoint;
    }

    private static Signature Joined(params string[] parts) => new(Seal.Joined, parts);
    private static Signature Barred(params string[] parts) => new(Seal.Barred, parts);
    private static Signature State(params string[] parts) => new(Seal.State, parts);
}

/// <summary>What the server of the scores is asked. It stands apart from the game's, and has other scripts for odd weeks than for even ones.</summary>
public static class ScoreEndpoints
{
    private const string
        Posting = "There was an error posting the high score: ",
        Getting = "There was an error getting the high score: ";

    /// <summary>Nobody waits for these, so they may take as long as a web client allows.</summary>
    private const int Patience = 100;

    public static readonly Endpoint
        addScoreURL = Post("addscore14"), addScoreURL_h_fard = Post("addscore_h_fard"), addScoreURL_h_zoj = Post("addscore_h_zoj"),
        highscoreURL = Table("display8"), highscoreURL_h_fard = Table("display_h_fard"), highscoreURL_h_zoj = Table("display_h_zoj"),
        myscoreURL = Rank("myRank"), myscoreURL_h_fard = Rank("myRank_h_fard"), myscoreURL_h_zoj = Rank("myRank_h_zoj");

    /// <summary>Where the weekly table is read until a week has been chosen.</summary>
    public static readonly Endpoint
        highscoreURL_haftegi = highscoreURL with { Path = "/display8_haftegi.php" },
        myscoreURL_haftegi = myscoreURL with { Path = "/myRank_haftegi.php?" };

    public static IReadOnlyList<Endpoint> All =>
    [
        highscoreURL_haftegi, myscoreURL_haftegi,
        addScoreURL, addScoreURL_h_fard, addScoreURL_h_zoj, highscoreURL, highscoreURL_h_fard, highscoreURL_h_zoj, myscoreURL, myscoreURL_h_fard, myscoreURL_h_zoj,
    ];

    private static Endpoint Post(string script) =>
        new($"/qev_php/{script}.php?", "id_phone name cup tajrobe avator_and_team hash", new Signature(Seal.Score, "name", "cup"), Answer.Any, Notice.Never, Posting) { Patience = Patience };

    private static Endpoint Table(string script) => new($"/qev_php/{script}.php", "", Signature.None, Answer.Dashed, Notice.Never, Getting) { Patience = Patience };

    private static Endpoint Rank(string script) => new($"/qev_php/{script}.php?", "id_phone", Signature.None, Answer.Dashed, Notice.Never, Getting) { Patience = Patience };
}
