/*
 * Builds the table of server requests once, when the class's static fields are initialized, and
 * keeps it in memory from then on. Each endpoint field calls Add, which creates an Endpoint,
 * appends it to one shared list and returns it, so the same object is reachable by its field and
 * through All. Signed requests get their scheme from a small helper, or directly for the HMAC one.
 * Nothing is sent here: an Endpoint later turns its parameter list into a URL query or a sequence
 * of name and value pairs. The list must be initialized before the first endpoint field, because
 * C# runs static initializers in textual order.
 */
namespace Tarnvik.Net;

/// <summary>Defines all requests to the game's server, with their parameters, signatures and response formats.</summary>
public static class Endpoints
{
    /// <summary>
    /// The log prefixes are shared wherever several requests report a failure with the same words,
    /// so the prefix alone doesn't tell which request failed; Endpoint.Name does that better.
    /// </summary>
    private const string
        FailedPostLogPrefix = "There was an error posting the group: ",
        ScoreErrorLogPrefix = "There was an error getting the high score: ",
        MyGroupErrorLogPrefix = "There was an error getting the my group: ",
        SearchErrorLogPrefix = "There was an error getting the search name group: ",
        BlackListErrorLogPrefix = "There was an error posting the blackList: ",
        PlayerRecordErrorLogPrefix = "There was an error getting the displayMyUser: ",
        ChallengeParameters = "code_user name_user code_GRP name_GRP cup level role coin_new code_Chalesh user_step_num user_step_value status mobile hash",
        HeartRequestParameters = "code_user name_user code_GRP help_Req_counter time_heart hash",
        NationalCupParameters = "code_user name_user username1 round result1 hash",
        NewsReaderParameters = "code_user code_GRP level teamUser=20 coin_new gem_new active";

    /// <summary>
    /// Must stay above the endpoint fields. Their initializers call Add, which appends to this
    /// list, and static initializers run from top to bottom. Below them, the list would still be
    /// null at the first Add, and the exception would make the whole class unusable: later access
    /// to its static fields would throw TypeInitializationException again. The constants above
    /// don't have this restriction, because the compiler inserts their values.
    /// </summary>
    private static readonly List<Endpoint> allEndpoints = [];

    /// <summary>
    /// Lists the endpoints in the order in which their fields are declared: addUser, updateUser,
    /// MyUserURL, and so on down to displayUserPackAndStatus. Reading it touches a static field,
    /// which makes the runtime finish the initializers first, so a caller gets the filled list. It
    /// is the list itself behind a read-only type, not a copy.
    /// </summary>
    public static IReadOnlyList<Endpoint> All => allEndpoints;

    // ---- the player

    public static readonly Endpoint
        addUser = Add("/group/addUser.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_user name_user code_GRP=.... name_GRP=.... cup level role=-1 numberEftekhar coin_new gem_new hash",
            CreateMd5Scheme("name_user", "cup")),
        updateUser = Add("/group/updateUser3.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, "There was an error Post_updateUser: ",
            "code_user access_token cup level numberEftekhar coin_new gem_new hash", CreateSha256Scheme("level", "cup", "coin_new", "gem_new")),
        MyUserURL = Add("/group/displayMyUser.php&", ResponseFormat.Records, FailureNoticeRule.Never, PlayerRecordErrorLogPrefix, "code_user"),
        addProfile = Add("/profile/addProfile5.php&", ResponseFormat.Text, FailureNoticeRule.Never, "Post_Profile failed: ",
            "code_user teamUser=20 this_vn timeSubmit ExtraMoves Stripes Bomb ExplodeArea FreeMove MulticolorCandy Marmalade Avatar hash",
            CreateMd5Scheme("code_user", "timeSubmit")),
        displayProfile = Add("/profile/displayProfile3.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, "There was an error display Profile: ",
            "code_user"),
        displayHonor = Add("/log_game/displayHonor.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, "There was an error displayHonor: ", "code_user"),
        displayHonor_LeaderBoard = Add("/log_game/displayHonor_LeaderBoard.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error displayHonor: ",
            "code_user");

    // ---- commands from customer support

    public static readonly Endpoint
        UserCtrlURL = Add("/log_game/displayUserCtrl6.php&", ResponseFormat.Records, FailureNoticeRule.Never, "UserCtrl settings could not be received. ",
            "code_user"),
        updateUserCtrlURL = Add("/log_game/updateUserCtrl4.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, "There was an error Post_updateUserCtrl: ",
            "code_user name_user hash", CreateMd5Scheme("code_user", "name_user")),
        updateUserCtrl6 = Add("/log_game/updateUserCtrl6.php&", ResponseFormat.Text, FailureNoticeRule.Never, "There was an error AcknowledgeUserCtrlAudit: ",
            "record applied already state_before state_after effective_code_user code_status name_user receipt_key hash",
            CreateMd5SchemeWithSeparators(
                "record", "applied", "already", "state_before", "state_after", "effective_code_user", "code_status", "name_user", "receipt_key")),
        updateUserCtrlCodeUser = Add("/log_game/updateUserCtrlCodeUser.php&", ResponseFormat.Text, FailureNoticeRule.Never,
            "There was an error AcknowledgeServerCodeUserChange: ",
            "code_user code_user_new purchaseTokenQev name_user hash",
            CreateMd5SchemeWithSeparators("code_user", "code_user_new", "purchaseTokenQev", "name_user"));

    // ---- settings, time, and reports about played levels

    public static readonly Endpoint
        displayGameProperties = Add(
            "/log_game/displayGameProperties7.php&", ResponseFormat.Text, FailureNoticeRule.Never, "There was an error GameProperties: ",
            "active=1 format=json_v1"),
        getCurrTime = Add("/log_game/getCurrTime.php&", ResponseFormat.Text, FailureNoticeRule.Never, ScoreErrorLogPrefix, "id"),
        addLevelAttempt = Add("/log_game/addLevelAttempt.php", ResponseFormat.Text, FailureNoticeRule.Never, "",
            "payload signature", new SignatureScheme(SignatureMethod.HmacSha256, "payload"), isSentAsForm: true);

    // ---- purchases, reports and results

    public static readonly Endpoint
        addKharid_row = Add("/log_game/addKharid_row.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, FailedPostLogPrefix,
            "code_user name_user code_GRP name_GRP kharid_type kharid_hour kharid_date level kharid_chandom "
            + "loction vn_game product_id cup role numberEftekhar coin_new gem_new hash",
            CreateMd5Scheme("name_user", "kharid_date")),
        addKharidEverything = Add("/log_game/addKharidEverything.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, FailedPostLogPrefix,
            "code_user name_user code_GRP name_GRP kharidCategory kharid_type hash", CreateMd5Scheme("kharidCategory", "kharid_type")),
        addReport = Add("/log_game/addReport.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_user_Reported name_user_Reported code_GRP name_GRP payam code_user_Reporter name_user_Reporter hash",
            CreateMd5Scheme("code_user_Reported", "code_user_Reporter")),
        addTur_Chalesh_Result = Add("/log_game/addTur_Chalesh_Result4.php&", ResponseFormat.Ignored, FailureNoticeRule.Always, FailedPostLogPrefix,
            "code_user name_user code_GRP name_GRP name_Tur_Chalesh rank_Tur_Chalesh total_Time_Tur numBazi=-1 numBakht=-1 "
            + "numSetare level numKharid sumKharidCoin=-1 coin_new rewardTurChalesh Statue_tedad this_vn timeSubmit hash "
            + "fc_event_id",
            CreateMd5Scheme("name_user", "timeSubmit"));

    // ---- ranks

    public static readonly Endpoint
        myRankCupStep_ = Add("/group/myRankCupStep.php&", ResponseFormat.Records, FailureNoticeRule.Never, PlayerRecordErrorLogPrefix, "code_user"),
        myRank_ = Add("/group/myRank.php&", ResponseFormat.Records, FailureNoticeRule.Never, ScoreErrorLogPrefix, "code_user"),
        myRankGRP_ = Add("/group/myRankGRP.php&", ResponseFormat.Records, FailureNoticeRule.Never, ScoreErrorLogPrefix, "code_GRP"),
        displayUsersLeader = Add("/group/displayUsersLeader.php", ResponseFormat.Records, FailureNoticeRule.OnMap, ScoreErrorLogPrefix, "", timeoutSeconds: 10),
        displayGroupsLeader = Add("/group/displayGroupsLeader.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, ScoreErrorLogPrefix, "");

    // ---- the ten step challenge, the club and the credit

    public static readonly Endpoint
        displayChalesh_Config = Add("/Chalesh_Step_mgr/displayChalesh_Config.php&", ResponseFormat.Records, FailureNoticeRule.Never,
            "There was an error display Chalesh Config: ",
            "code_Config"),
        displayChalesh_Ticket = Add("/Chalesh_Step_mgr/displayChalesh_Ticket.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error getting the displayChalesh_Ticket: ",
            "code_user"),
        addChalesh_users = Add("/Chalesh_Step_mgr/addChalesh_users.php&", ResponseFormat.Text, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            ChallengeParameters, CreateMd5Scheme("code_user", "user_step_num")),
        updateChalesh_users = Add("/Chalesh_Step_mgr/updateChalesh_users.php&", ResponseFormat.Ignored, FailureNoticeRule.Never,
            "There was an error Post_updateUser: ",
            ChallengeParameters, CreateMd5Scheme("code_user", "user_step_num")),
        addChalesh_kharid = Add("/Chalesh_Step_mgr/addChalesh_kharid.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, FailedPostLogPrefix,
            "code_user name_user code_GRP name_GRP code_Chalesh user_step_num user_step_value "
            + "code_Config step_param_kharid price product_id vn_game hash",
            CreateMd5Scheme("code_user", "price")),
        updatepelvariClub = Add("/pelvariClub/updatepelvariClub.php&", ResponseFormat.Ignored, FailureNoticeRule.Never,
            "There was an error Post_updatepelvariClub: ",
            "code_user name_user tedad_win_inDay_curr neshan30win_inDay neshan50win_inDay neshan100win_inDay peyvastegi_Curr hash",
            CreateSha256Scheme("code_user", "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr")),
        displaypelvariClub = Add("/pelvariClub/displaypelvariClub.php&", ResponseFormat.Records, FailureNoticeRule.Always,
            "There was an error getting the displaypelvariClub: ",
            "code_user"),
        creditView = Add("/pelvariCredit/creditView.php", ResponseFormat.Text, FailureNoticeRule.Never, "",
            "code_user action hash", CreateSha256Scheme("code_user", "action"), isSentAsForm: true);

    // ---- groups

    public static readonly Endpoint
        searchGroup_pishnahadiURL = Add(
            "/group/displayGroups_pishnahadi.php&", ResponseFormat.DashedRecords, FailureNoticeRule.OnMap, SearchErrorLogPrefix, "level_need"),
        searchGroupURL = Add("/group/displayGroups_search.php&", ResponseFormat.DashedRecords, FailureNoticeRule.OnMap, SearchErrorLogPrefix, "name_GRP"),
        searchUsersOfGroupURL = Add("/group/displayUsersOfGroup.php&", ResponseFormat.DashedRecords, FailureNoticeRule.OnMap, SearchErrorLogPrefix, "code_GRP"),
        myGroupURL = Add("/group/displayMyGroup.php&", ResponseFormat.DashedRecords, FailureNoticeRule.OnMap, MyGroupErrorLogPrefix, "code_GRP"),
        CreateGroups_2func = Add("/group/CreateGroups_2func.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, "There was an error posting the user: ",
            "code_user code_GRP name_GRP avator disc_GRP level_need type_GRP ad_rank hash", CreateMd5Scheme("code_user", "code_GRP")),
        updateGroup_edit = Add("/group/updateGroup_edit.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, "There was an error updateGroup_edit: ",
            "code_GRP disc_GRP level_need type_GRP hash", CreateMd5Scheme("aux5", "code_GRP")),
        updateGroup_member = Add("/group/updateGroup_member.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, "There was an error updateGroup_member: ",
            "code_GRP number_of_member hash", CreateMd5Scheme("aux5", "code_GRP")),
        JoinGroup_2func = Add("/group/JoinGroup_2func.php&", ResponseFormat.Text, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_GRP name_GRP code_user role=0 hash", CreateMd5Scheme("code_user", "name_GRP")),
        JoinGroup_2func_GRP_private = Add("/group/JoinGroup_2func_GRP_private.php&", ResponseFormat.Text, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_GRP name_GRP code_user role=9 hash", CreateMd5Scheme("code_user", "name_GRP")),
        changeGroup_3func = Add("/group/changeGroup_3func.php&", ResponseFormat.Text, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_GRP_jadid name_GRP_jadid code_user role=0 code_GRP_ghabli code_user_jaaneshin_admin hash",
            CreateMd5Scheme("code_user", "name_GRP_jadid")),
        UserLeaveGroup_2func = Add("/group/UserLeaveGroup_2func.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_user code_GRP code_user_jaaneshin_admin hash", CreateMd5Scheme("code_user", "aux2")),
        ShootUser_from_Grp_3func = Add("/group/ShootUser_from_Grp_3func.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_user code_GRP name_user time_payam hash", CreateMd5Scheme("code_user", "aux2")),
        addBlackList_row = Add("/group/addBlackList_row.php&&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, BlackListErrorLogPrefix,
            "code_user code_GRP hash", CreateMd5Scheme("code_GRP", "aux1")),
        addBlackList_row_GRP_private = Add(
            "/group/addBlackList_row_GRP_private.php&&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, BlackListErrorLogPrefix,
            "code_user code_GRP hash", CreateMd5Scheme("code_GRP", "aux1"));

    // ---- messages and hearts between group members

    public static readonly Endpoint
        chatGroupURL2 = Add("/group/displayChatOfGroup3.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, "There was an error search chat of group: ",
            "code_GRP code_user time_payam_akhar"),
        addChat_row = Add("/group/addChat_row.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_GRP code_user name_user payam time_payam hash", CreateMd5Scheme("name_user", "time_payam")),
        heartGroupURL = Add("/group/displayHeartOfGroup.php&", ResponseFormat.Records, FailureNoticeRule.Never, "There was an error heartOfGroup: ",
            "code_GRP"),
        addHeart_Req_row = Add("/group/addHeart_Req_row.php&&", ResponseFormat.Ignored, FailureNoticeRule.Never, FailedPostLogPrefix, HeartRequestParameters,
            CreateMd5Scheme("name_user", "code_GRP")),
        addHeart_Req_row_GRP_private = Add("/group/addHeart_Req_row_GRP_private.php&&", ResponseFormat.Text, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            HeartRequestParameters, CreateMd5Scheme("name_user", "code_GRP")),
        help_Req_4func = Add("/group/help_Req_4func.php&&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix,
            "code_user code_user_req_dahande name_user_helped heart_type=1 code_GRP week_num_help hash", CreateMd5Scheme("code_user", "aux4")),
        displayInbox = Add("/group/displayInbox.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, MyGroupErrorLogPrefix, "code_user"),
        empty_Inbox = Add("/group/empty_Inbox.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, FailedPostLogPrefix, "code_user hash",
            CreateMd5Scheme("code_user", "aux3"));

    // ---- battles and cups

    public static readonly Endpoint
        displayUsersForTur = Add("/group/displayUsersForTur2.php&", ResponseFormat.Values, FailureNoticeRule.OnMap, ScoreErrorLogPrefix, ""),
        myGrpBattle_ = Add("/Battle/displayMyGrpBattle.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, MyGroupErrorLogPrefix, "code_GRP"),
        updateUserInGrpBattle = Add("/Battle/updateUserInGrpBattle.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap,
            "There was an error Post_updateUserInGrpBattle: ",
            "id_Battle code_user metrix1 metrix2 metrix3 hash", CreateMd5Scheme("code_user", "id_Battle")),
        displayResultMyGrpBattle = Add(
            "/Battle/displayResultMyGrpBattle.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, ScoreErrorLogPrefix, "id_Battle"),
        displayUsersOfGrpBattle = Add("/Battle/displayUsersOfGrpBattle.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, SearchErrorLogPrefix,
            "id_Battle code_GRP metrix"),
        addIranCup_users = Add("/didaDuzuzCup9/addIranCup_users.php&", ResponseFormat.Text, FailureNoticeRule.Never,
            "There was an error posting the IranCup_users: ",
            NationalCupParameters, CreateMd5Scheme("code_user", "result1")),
        updateIranCup_users = Add("/didaDuzuzCup9/updateIranCup_users.php&", ResponseFormat.Ignored, FailureNoticeRule.Never,
            "There was an error Post_updateIranCup_users: ",
            NationalCupParameters, CreateMd5Scheme("code_user", "result1")),
        displayIranCup_users = Add("/didaDuzuzCup9/displayIranCup_users.php&", ResponseFormat.Records, FailureNoticeRule.Never, ScoreErrorLogPrefix, ""),
        displayIranCup_me = Add("/didaDuzuzCup9/displayIranCup_users.php&", ResponseFormat.Records, FailureNoticeRule.Never,
            "There was an error display Iran Cup users: ",
            "code_user"),
        myRank_IranCup = Add("/didaDuzuzCup9/myRank_IranCup.php&", ResponseFormat.Records, FailureNoticeRule.Never, ScoreErrorLogPrefix, "code_user"),
        myTVKcup_ = Add("/TVK/displaymyTVKcup.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, MyGroupErrorLogPrefix, "code_user"),
        updateUserInTVKcup = Add(
            "/TVK/updateUserInTVKcup.php&", ResponseFormat.Ignored, FailureNoticeRule.OnMap, "There was an error Post_updateUserInTVKcup: ",
            "id_TVK code_user metrix1_TVK metrix2_TVK metrix3_TVK hash", CreateMd5Scheme("code_user", "id_TVK")),
        displayUsersOfTVKcup = Add("/TVK/displayUsersOfTVKcup.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, SearchErrorLogPrefix, "id_TVK"),
        displayUsersForOnline = Add("/Online/displayUsersForOnline.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, ScoreErrorLogPrefix, "code_GRP"),
        addOnlineResult = Add("/Online/addOnlineResult.php&", ResponseFormat.Ignored, FailureNoticeRule.Never, FailedPostLogPrefix,
            "code_user1 name_user1 code_user2 name_user2 code_GRP1 name_GRP1 code_GRP2 name_GRP2 tedadGoal1 tedadGoal2 hash",
            CreateMd5Scheme("tedadGoal1", "tedadGoal2"));

    // ---- news about all players and about the player's group

    public static readonly Endpoint
        displayTV_Total = Add("/tv/displayTV_Total.php&", ResponseFormat.Sections, FailureNoticeRule.Never, "There was an error display TV: ", ""),
        displayTopGrpBattle = Add(
            "/tv/displayTopGrpBattle.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, "There was an error display Top Grp Battle: ",
            ""),
        displayHonorLater = Add("/tv/displayHonorLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap, "There was an error display Honor Later: ", ""),
        displayKharidBazikonLater = Add("/tv/displayKharidBazikonLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display Kharid Bazikon Later: ",
            ""),
        displayKharidPackLater = Add("/tv/displayKharidPackLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display Kharid Pack Later: ",
            ""),
        displayDeclaration = Add("/tv/displayDeclaration2.php&", ResponseFormat.Records, FailureNoticeRule.Never, "There was an error display Declaration: ",
            NewsReaderParameters + " this_vn"),
        displayTV_Total_Grp = Add("/tvGroup/displayTV_Total_Grp.php&", ResponseFormat.Sections, FailureNoticeRule.Never, "There was an error display TV Grp: ",
            "code_GRP"),
        displayMyGrpOnlineResult = Add("/tvGroup/displayMyGrpOnlineResult.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display My Grp Online Result: ",
            "code_GRP"),
        displayHonorGrpLater = Add("/tvGroup/displayHonorGrpLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display Honor Grp Later: ",
            "code_GRP"),
        displayKharidOptionGrpLater = Add("/tvGroup/displayKharidOptionGrpLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display Kharid Option Grp Later: ",
            "code_GRP"),
        displayKharidPackGrpLater = Add("/tvGroup/displayKharidPackGrpLater.php&", ResponseFormat.Records, FailureNoticeRule.OnMap,
            "There was an error display Kharid Pack Grp Later: ",
            "code_GRP"),
        displayUserPackAndStatus = Add("/sal_mgr/displayUserPackAndStatus.php&", ResponseFormat.Text, FailureNoticeRule.Never,
            "There was an error display User Pack And Status: ",
            NewsReaderParameters + " rank_Tur_Star_curr percent_Chalesh_progres_curr this_vn");

    /// <summary>
    /// Creates an endpoint and registers it; every endpoint field is initialized through this
    /// method, which is how it gets into All. The argument order differs from the constructor of
    /// Endpoint: here the log prefix comes directly before the parameter list. Both are strings, so
    /// the compiler accepts them when they are swapped. Either may be empty: addLevelAttempt has no
    /// prefix, and displayUsersLeader has no parameters.
    /// </summary>
    private static Endpoint Add(
        string path, ResponseFormat responseFormat, FailureNoticeRule failureNotice, string failureLogPrefix, string parameterList,
        SignatureScheme? signatureScheme = null, bool isSentAsForm = false, int timeoutSeconds = group_mgr.ApiClient.DefaultTimeoutSec)
    {
        // A missing scheme becomes SignatureScheme.None here, because a default argument has to be
        // a compile-time constant. The scheme alone doesn't add a signature to the request.
        // BuildParameters computes one only where the parameter list contains "hash", or
        // "signature" in the case of HMAC-SHA256, and it does so for "hash" whatever the scheme
        // is. Scheme and list must therefore be changed together: each entry with a scheme names
        // such a parameter, and the entries without a scheme don't.
        var endpoint = new Endpoint(
            path, parameterList, signatureScheme ?? SignatureScheme.None, responseFormat, failureNotice, failureLogPrefix)
        {
            IsSentAsForm = isSentAsForm, RequestTimeoutSeconds = timeoutSeconds
        };
        // Appends without looking for duplicates, so two entries may share a path. No lock is
        // needed, because Add is called only from the static initializers, and the runtime lets
        // one thread run those while others wait. A call at a later time would lose this
        // protection and could also break a loop over All, since a List throws when it is changed
        // during enumeration.
        allEndpoints.Add(endpoint);
        // Returning the endpoint lets a field initializer create, register and store it in one
        // expression.
        return endpoint;
    }

    /// <summary>
    /// The names say which values are signed, and they needn't occur in the parameter list.
    /// BuildParameters gives the signature the same lookup as the parameters: first a fixed value
    /// from the list, then the caller's getValue. For updateGroup_edit, "aux5" is in no list, so
    /// the caller has to supply it, although it isn't sent as a parameter. The compiler can't check
    /// these strings; a misspelled name also ends up at getValue.
    /// </summary>
    private static SignatureScheme CreateMd5Scheme(params string[] valueNames) => new(SignatureMethod.Md5, valueNames);
    /// <summary>
    /// Differs from CreateMd5Scheme only in the method, so moving an endpoint from one helper to
    /// the other changes how its signature is computed while the parameters stay the same. Both
    /// endpoints that use it sign all their parameters except the hash itself: nine values for
    /// updateUserCtrl6 and four for updateUserCtrlCodeUser. A parameter added to one of them must
    /// be added in both places to keep that so.
    /// </summary>
    private static SignatureScheme CreateMd5SchemeWithSeparators(params string[] valueNames) => new(SignatureMethod.Md5WithBars, valueNames);
    /// <summary>
    /// The names are passed on in the order written in the call, which is independent of the order
    /// of sending. updateUser, for example, sends cup before level but names level before cup for
    /// the signature, so don't sort one to match the other. The result is sent under "hash", as
    /// with MD5. The name "signature" has a special meaning only for HMAC-SHA256; with this scheme
    /// it would be looked up like an ordinary parameter.
    /// </summary>
    private static SignatureScheme CreateSha256Scheme(params string[] valueNames) => new(SignatureMethod.Sha256, valueNames);
}
