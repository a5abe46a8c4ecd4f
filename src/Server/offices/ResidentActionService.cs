using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>
/// Plans and carries out the actions of simulated players in groups with a real player. They join groups, greet new members, chat, ask for hearts, give hearts
/// and admit other players.
/// </summary>
public sealed class ResidentActionService(Town town) : TownService(town)
{
    /// <summary>New simulated players join a group until it has this many members, which is enough for a battle.</summary>
    private const int TargetGroupSize = 16;

    private const int MaxOpenRequests = 3, FirstActiveHour = 8, RequestLifetimeSeconds = 8 * Town.SecondsPerHour;

    /// <summary>
    /// After the game was closed for long, chat messages are created only for the last part of that time. There are enough different messages for about a week,
    /// so half of them are left for when the player is back.
    /// </summary>
    private const int MaxChatCatchUpSeconds = 3 * Town.SecondsPerDay;

    // These messages are written in the informal way in which people type in a chat, unlike the game's other texts.
    private static readonly string[] greetings =
        ["{0} جان خوش اومدی!", "سلام {0}، به جمعمون خوش اومدی", "به به {0} هم اومد", "خوش اومدی {0}، قلب خواستی بگو"];

    private static readonly string[] chatReplies = ["سلام", "ایول", "دمت گرم", "ما هم هستیم", "موفق باشی", "چه خوب که اینجایی"];

    private readonly List<PlannedAction> plannedActions = town.GetOrCreateData<PlanBook>().Plans;

    internal enum ResidentActionKind
    {
        Greet,
        Reply,
        Talk,
        Wish,
        Help,
        Admit,
        MoveIn,
        Answer,
    }

    /// <summary>Plans how a group's simulated players react when a real player has joined or created the group.</summary>
    public void WelcomePlayer(TownPlayer player, TownGroup group, long time)
    {
        var random = Town.CreateRandom("welcome", player.Code, time);
        if (player.Role == GroupRole.Admin)
        {
            foreach (var minutes in (int[])[1, 2, 4, 7, 11, 16, 22, 29, 37]) ScheduleAction(ResidentActionKind.MoveIn, group, time + minutes * Town.SecondsPerMinute);
            return;
        }
        // Groups without real players aren't simulated, so this group's chat has no recent messages. Create some for the last hours, but none that are older
        // than its last message.
        if (Town.GetMembers(group).Count(static member => !member.IsResident) == 1)
        {
            var lastMessageTime = group.Chat.LastOrDefault()?.Time ?? 0;
            PlannedAction[] pastActions = Array.ConvertAll(
                (ResidentActionKind[])[ResidentActionKind.Talk, ResidentActionKind.Wish, ResidentActionKind.Talk, ResidentActionKind.Wish, ResidentActionKind.Talk],
                actionKind => new PlannedAction(actionKind, group.Code, time - random.Next(5 * Town.SecondsPerMinute, 3 * Town.SecondsPerHour), ""));
            foreach (var plannedAction in pastActions.Where(plannedAction => plannedAction.Time > lastMessageTime).OrderBy(static plannedAction => plannedAction.Time)) ExecuteAction(plannedAction);
            foreach (var _ in pastActions) Town.GetService<NewsService>().AddResidentNews(group, random, time - random.Next(Town.SecondsPerDay));
        }
        // Greet the player a few seconds later, so that the greeting follows the notice that the player has joined. The player's own game sends this notice.
        ScheduleAction(ResidentActionKind.Greet, group, time + 3, player.Code);
        ScheduleAction(ResidentActionKind.Greet, group, time + random.Next(30, 3 * Town.SecondsPerMinute), player.Code);
    }

    /// <summary>Plans how simulated players react to a real player's chat message. Questions always get an answer.</summary>
    public void ReplyToChatLine(TownGroup group, ChatLine line)
    {
        var random = Town.CreateRandom("reply", group.Code, Now);
        if (ResidentChat.IsQuestion(line.Text)) ScheduleAction(ResidentActionKind.Answer, group, Now + random.Next(10, Town.SecondsPerMinute), line.Code);
        else if (random.Next(2) == 0) ScheduleAction(ResidentActionKind.Reply, group, Now + random.Next(15, 90));
    }

    /// <summary>Plans how simulated players react to a player who has asked for hearts, or to join the group.</summary>
    public void RespondToGroupRequest(TownGroup group, HeartOrEntryRequest groupRequest)
    {
        var random = Town.CreateRandom("wish", groupRequest.Code, Now);
        plannedActions.RemoveAll(plannedAction => plannedAction.Whom == groupRequest.Code && plannedAction.Deed == (groupRequest.IsForEntry ? ResidentActionKind.Admit : ResidentActionKind.Help));
        if (groupRequest.IsForEntry) ScheduleAction(ResidentActionKind.Admit, group, Now + random.Next(20, Town.SecondsPerMinute), groupRequest.Code);
        else
        {
            for (var i = 0; i < heartClass.MaxHelpCount; i++) ScheduleAction(ResidentActionKind.Help, group, Now + i * 80 + random.Next(20, Town.SecondsPerMinute), groupRequest.Code);
        }
    }

    protected internal override void SimulateResidents(TimeRange timeRange)
    {
        ExecuteActionsUntil(timeRange.From);
        foreach (var currentTime in timeRange.GetMultiplesOf(Town.ResidentActionSeconds))
        {
            ExecuteActionsUntil(currentTime);
            if (currentTime % Town.SecondsPerDay < FirstActiveHour * Town.SecondsPerHour) continue;
            foreach (var group in Town.GroupsWithRealPlayers.ToArray()) ScheduleGroupActions(group, currentTime, includesChat: currentTime > timeRange.To - MaxChatCatchUpSeconds);
        }
        ExecuteActionsUntil(timeRange.To);
    }

    private void ScheduleGroupActions(TownGroup group, long currentTime, bool includesChat)
    {
        var random = Town.CreateRandom("beat", group.Code, currentTime);
        group.Wishes.RemoveAll(groupRequest => !groupRequest.IsForEntry && groupRequest.Time < currentTime - RequestLifetimeSeconds);
        foreach (var (actionKind, oneInChance) in ((ResidentActionKind, int)[])[(ResidentActionKind.Talk, 11), (ResidentActionKind.Wish, 4), (ResidentActionKind.MoveIn, 2)])
        {
            if (random.Next(oneInChance) == 0 && (includesChat || actionKind != ResidentActionKind.Talk)) ScheduleAction(actionKind, group, currentTime + random.Next(1, Town.ResidentActionSeconds));
        }
        foreach (var groupRequest in group.Wishes.Where(groupRequest => !groupRequest.IsForEntry && random.Next(4) == 0))
        {
            ScheduleAction(ResidentActionKind.Help, group, currentTime + random.Next(1, Town.ResidentActionSeconds), groupRequest.Code);
        }
    }

    private void ScheduleAction(ResidentActionKind actionKind, TownGroup group, long time, string playerCode = "") => plannedActions.Add(new PlannedAction(actionKind, group.Code, time, playerCode));

    private void ExecuteActionsUntil(long currentTime)
    {
        while (plannedActions.MinBy(static plannedAction => plannedAction.Time) is { } nextAction && nextAction.Time <= currentTime)
        {
            plannedActions.Remove(nextAction);
            ExecuteAction(nextAction);
        }
    }

    private void ExecuteAction(PlannedAction plannedAction)
    {
        var group = Town.GetExistingGroup(plannedAction.Group);
        var random = Town.CreateRandom(plannedAction.Deed, plannedAction.Group, plannedAction.Time);
        var members = Town.GetMembers(group);
        if (plannedAction.Deed == ResidentActionKind.MoveIn)
        {
            if (members.Length is > 0 and < TargetGroupSize) AddNewcomer(group, random, plannedAction.Time);
            return;
        }
        // Members who joined after the time of this action can't act or be mentioned yet. But if a joining time is in the future, it was saved while a clock
        // was ahead, so these members count, too.
        members = Array.FindAll(members, member => member.Joined <= plannedAction.Time || member.Joined > Now);
        var groupRequest = group.Wishes.Find(groupRequest => groupRequest.Code == plannedAction.Whom && groupRequest.IsForEntry == (plannedAction.Deed == ResidentActionKind.Admit));
        var availableResidents = Array.FindAll(members, member => member.IsResident && member.Code != plannedAction.Whom && groupRequest?.Helpers.Contains(member.Code) != true);
        if (availableResidents.Length == 0) return;
        var resident = PickRandom(random, availableResidents);
        switch (plannedAction.Deed)
        {
            case ResidentActionKind.Greet when Array.Find(members, member => member.Code == plannedAction.Whom) is { } player:
                AddUnusedMessage(greetings, player.Name);
                break;
            case ResidentActionKind.Reply:
                AddUnusedMessage(chatReplies);
                break;
            case ResidentActionKind.Answer when group.Chat.FindLast(line => line.Code == plannedAction.Whom && ResidentChat.IsQuestion(line.Text)) is { } question:
                AddMessage(ResidentChat.AnswerQuestion(CreateChatContext() with { Asker = Town.FindOrAddPlayer(plannedAction.Whom) }, question.Text));
                break;
            case ResidentActionKind.Talk when ResidentChat.ChooseRemark(CreateChatContext()) is { } remark:
                AddMessage(remark);
                break;
            case ResidentActionKind.Wish when group.Wishes.Count < MaxOpenRequests && !group.Wishes.Exists(other => other.Code == resident.Code):
                group.Wishes.Add(new HeartOrEntryRequest(resident.Code, resident.Name, IsForEntry: false, plannedAction.Time));
                break;
            case ResidentActionKind.Help:
                Town.GetService<ChatService>().GiveHeart(group, plannedAction.Whom, resident, resident.Name);
                break;
            case ResidentActionKind.Admit when groupRequest != null && Array.Exists(availableResidents, static member => member.Role == GroupRole.Admin):
                if (members.Length < TownGroup.MaxMembers) AddToGroup(Town.FindOrAddPlayer(groupRequest.Code), group, GroupRole.Admitted, plannedAction.Time);
                else group.Wishes.Remove(groupRequest);
                break;
        }

        ResidentChat.ChatContext CreateChatContext() => new(group, members, resident, random, plannedAction.Time)
        {
            BattleStanding = Town.GetService<BattleService>().FindBattleStanding(group, plannedAction.Time),
        };

        void AddMessage(string text) => ChatService.AddChatLine(group, new(resident.Code, resident.Name, text, plannedAction.Time));

        // Adds a message that differs from the latest ones in the chat.
        void AddUnusedMessage(string[] lines, string name = "")
        {
            var messages = Array.ConvertAll(lines, line => ResidentChat.FillInFacts(line, name));
            var latestMessages = group.Chat.TakeLast(messages.Length / 2 + 1).Select(static line => line.Text);
            AddMessage(PickRandom(random, messages.Except(latestMessages).ToArray()));
        }
    }

    /// <summary>Adds a new simulated player to a group. If the group is private and a real player is its admin, the new player only asks to join.</summary>
    private void AddNewcomer(TownGroup group, Random random, long time)
    {
        var mustAskToJoin = group.IsPrivate && Town.FindRealPlayerAdmin(group) != null;
        if (mustAskToJoin && group.Wishes.Count(static groupRequest => groupRequest.IsForEntry) >= MaxOpenRequests) return;
        var newcomer = ResidentGenerator.AddResident(Town, random, group.LevelNeed);
        if (mustAskToJoin) group.Wishes.Add(new HeartOrEntryRequest(newcomer.Code, newcomer.Name, IsForEntry: true, time));
        else AddToGroup(newcomer, group, GroupRole.Member, time);
    }

    private void AddToGroup(TownPlayer player, TownGroup group, GroupRole role, long time)
    {
        if (Town.GetService<GroupService>().JoinGroup(player, group, role, time).Length > 0) return;
        ChatService.AddChatLine(group, new(player.Code, player.Name, MsgClass.JoinedNoticeMarker, time));
    }

    /// <param name="Whom">The code of the player who is greeted, answered, helped or admitted. Empty for other actions.</param>
    internal sealed record PlannedAction(ResidentActionKind Deed, string Group, long Time, string Whom);

    internal sealed class PlanBook
    {
        public List<PlannedAction> Plans { get; } = [];
    }
}
