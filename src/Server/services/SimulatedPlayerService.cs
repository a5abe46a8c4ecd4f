using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>Plans and carries out what simulated players do in groups with a real player, such as joining, chatting and giving hearts.</summary>
public sealed class SimulatedPlayerService(ServerState state) : LocalServerService(state)
{
    /// <summary>Simulated players join a group only until it has this many members, which are enough for a battle.</summary>
    private const int TargetGroupSize = 16;

    private const int MaxPendingRequestsPerGroup = 3, FirstActiveHour = 8, RequestLifetimeSeconds = 8 * ServerState.SecondsPerHour;

    /// <summary>
    /// When a player returns after a long time, the server fills the chat only for the last three days. Otherwise, it would run out of prepared messages.
    /// </summary>
    private const int MaxPastChatSecondsToSimulate = 3 * ServerState.SecondsPerDay;

    // These messages are written in the informal way in which people type in a chat, unlike the game's other texts.
    private static readonly string[] greetings =
        ["{0} جان خوش اومدی!", "سلام {0}، به جمعمون خوش اومدی", "به به {0} هم اومد", "خوش اومدی {0}، قلب خواستی بگو"];

    private static readonly string[] chatReplies = ["سلام", "ایول", "دمت گرم", "ما هم هستیم", "موفق باشی", "چه خوب که اینجایی"];

    private readonly List<PlannedAction> plannedActions = state.GetOrCreateData<PlanBook>().Plans;

    internal enum SimulatedActionKind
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
    public void WelcomePlayer(ServerPlayer player, PlayerGroup group, long time)
    {
        var random = State.CreateRandom("welcome", player.Code, time);
        if (player.Role == GroupRole.Admin)
        {
            foreach (var minutes in (int[])[1, 2, 4, 7, 11, 16, 22, 29, 37])
                ScheduleAction(SimulatedActionKind.MoveIn, group, time + minutes * ServerState.SecondsPerMinute);
            return;
        }
        // Groups without real players aren't simulated. So when the first real player joins, create the chat messages of the last hours.
        if (State.GetMembers(group).Count(static member => !member.IsSimulated) == 1)
        {
            var lastMessageTime = group.Chat.LastOrDefault()?.Time ?? 0;
            PlannedAction[] pastActions = Array.ConvertAll(
                (SimulatedActionKind[])[SimulatedActionKind.Talk, SimulatedActionKind.Wish, SimulatedActionKind.Talk, SimulatedActionKind.Wish,
                    SimulatedActionKind.Talk],
                actionKind => new PlannedAction(
                    actionKind, group.Code, time - random.Next(5 * ServerState.SecondsPerMinute, 3 * ServerState.SecondsPerHour), ""));
            foreach (var plannedAction in pastActions.Where(plannedAction => plannedAction.Time > lastMessageTime)
                .OrderBy(static plannedAction => plannedAction.Time)) ExecuteAction(plannedAction);
            foreach (var _ in pastActions) State.GetService<NewsService>().AddSimulatedNews(group, random, time - random.Next(ServerState.SecondsPerDay));
        }
        // Greet the player twice within about three minutes. The first greeting waits three seconds, because the chat must first show that the player has
        // joined.
        ScheduleAction(SimulatedActionKind.Greet, group, time + 3, player.Code);
        ScheduleAction(SimulatedActionKind.Greet, group, time + random.Next(30, 3 * ServerState.SecondsPerMinute), player.Code);
    }

    /// <summary>Plans how simulated players react to a real player's chat message. They answer questions, and about half of the other messages.</summary>
    public void ReplyToChatLine(PlayerGroup group, ChatLine line)
    {
        var random = State.CreateRandom("reply", group.Code, Now);
        if (SimulatedChatWriter.IsQuestion(line.Text))
            ScheduleAction(SimulatedActionKind.Answer, group, Now + random.Next(10, ServerState.SecondsPerMinute), line.Code);
        else if (random.Next(2) == 0) ScheduleAction(SimulatedActionKind.Reply, group, Now + random.Next(15, 90));
    }

    /// <summary>Plans how simulated players answer a request for hearts or for admission to their group.</summary>
    public void RespondToGroupRequest(PlayerGroup group, HeartOrJoinRequest groupRequest)
    {
        var random = State.CreateRandom("wish", groupRequest.Code, Now);
        plannedActions.RemoveAll(
            plannedAction => plannedAction.Whom == groupRequest.Code
                && plannedAction.Deed == (groupRequest.IsForEntry ? SimulatedActionKind.Admit : SimulatedActionKind.Help));
        if (groupRequest.IsForEntry) ScheduleAction(SimulatedActionKind.Admit, group, Now + random.Next(20, ServerState.SecondsPerMinute), groupRequest.Code);
        else
        {
            for (var i = 0; i < heartClass.MaxHelpCount; i++)
                ScheduleAction(SimulatedActionKind.Help, group, Now + i * 80 + random.Next(20, ServerState.SecondsPerMinute), groupRequest.Code);
        }
    }

    protected internal override void SimulatePlayers(TimeRange timeRange)
    {
        ExecuteActionsUntil(timeRange.From);
        foreach (var currentTime in timeRange.GetMultiplesOf(ServerState.SimulatedPlayerActionIntervalSeconds))
        {
            ExecuteActionsUntil(currentTime);
            if (currentTime % ServerState.SecondsPerDay < FirstActiveHour * ServerState.SecondsPerHour) continue;
            foreach (var group in State.GroupsWithRealPlayers.ToArray())
                ScheduleGroupActions(group, currentTime, includesChat: currentTime > timeRange.To - MaxPastChatSecondsToSimulate);
        }
        ExecuteActionsUntil(timeRange.To);
    }

    private void ScheduleGroupActions(PlayerGroup group, long currentTime, bool includesChat)
    {
        var random = State.CreateRandom("beat", group.Code, currentTime);
        group.Wishes.RemoveAll(groupRequest => !groupRequest.IsForEntry && groupRequest.Time < currentTime - RequestLifetimeSeconds);
        foreach (var (actionKind, oneInChance) in ((SimulatedActionKind, int)[])[
            (SimulatedActionKind.Talk, 11), (SimulatedActionKind.Wish, 4), (SimulatedActionKind.MoveIn, 2)])
        {
            if (random.Next(oneInChance) == 0 && (includesChat || actionKind != SimulatedActionKind.Talk))
                ScheduleAction(actionKind, group, currentTime + random.Next(1, ServerState.SimulatedPlayerActionIntervalSeconds));
        }
        foreach (var groupRequest in group.Wishes.Where(groupRequest => !groupRequest.IsForEntry && random.Next(4) == 0))
        {
            ScheduleAction(SimulatedActionKind.Help, group, currentTime + random.Next(1, ServerState.SimulatedPlayerActionIntervalSeconds), groupRequest.Code);
        }
    }

    private void ScheduleAction(SimulatedActionKind actionKind, PlayerGroup group, long time, string playerCode = "") =>
        plannedActions.Add(new PlannedAction(actionKind, group.Code, time, playerCode));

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
        var group = State.GetExistingGroup(plannedAction.Group);
        var random = State.CreateRandom(plannedAction.Deed, plannedAction.Group, plannedAction.Time);
        var members = State.GetMembers(group);
        if (plannedAction.Deed == SimulatedActionKind.MoveIn)
        {
            if (members.Length is > 0 and < TargetGroupSize) AddNewcomer(group, random, plannedAction.Time);
            return;
        }
        // Choose from the members who had joined by the planned time. A join time in the future comes from a wrong clock, so treat these members as joined,
        // too.
        members = Array.FindAll(members, member => member.Joined <= plannedAction.Time || member.Joined > Now);
        var groupRequest = group.Wishes.Find(
            groupRequest => groupRequest.Code == plannedAction.Whom && groupRequest.IsForEntry == (plannedAction.Deed == SimulatedActionKind.Admit));
        var availableActors = Array.FindAll(
            members, member => member.IsSimulated && member.Code != plannedAction.Whom && groupRequest?.Helpers.Contains(member.Code) != true);
        if (availableActors.Length == 0) return;
        var actor = PickRandom(random, availableActors);
        switch (plannedAction.Deed)
        {
            case SimulatedActionKind.Greet when Array.Find(members, member => member.Code == plannedAction.Whom) is { } player:
                AddUnusedMessage(greetings, player.Name);
                break;
            case SimulatedActionKind.Reply:
                AddUnusedMessage(chatReplies);
                break;
            case SimulatedActionKind.Answer when group.Chat.FindLast(line => line.Code == plannedAction.Whom && SimulatedChatWriter.IsQuestion(line.Text))
                is { } question:
                AddMessage(SimulatedChatWriter.AnswerQuestion(
                    CreateChatContext() with { QuestionAuthor = State.FindOrAddPlayer(plannedAction.Whom) }, question.Text));
                break;
            case SimulatedActionKind.Talk when SimulatedChatWriter.ChooseRemark(CreateChatContext()) is { } remark:
                AddMessage(remark);
                break;
            case SimulatedActionKind.Wish when group.Wishes.Count(static other => !other.IsForEntry) < MaxPendingRequestsPerGroup
                && !group.Wishes.Exists(other => other.Code == actor.Code):
                group.Wishes.Add(new HeartOrJoinRequest(actor.Code, actor.Name, IsForEntry: false, plannedAction.Time));
                break;
            case SimulatedActionKind.Help:
                State.GetService<ChatService>().GiveHeart(group, plannedAction.Whom, actor, actor.Name);
                break;
            case SimulatedActionKind.Admit when groupRequest != null && Array.Exists(availableActors, static member => member.Role == GroupRole.Admin):
                if (members.Length < PlayerGroup.MaxMembers)
                    AddToGroup(State.FindOrAddPlayer(groupRequest.Code), group, GroupRole.Admitted, plannedAction.Time);
                else group.Wishes.Remove(groupRequest);
                break;
        }

        SimulatedChatWriter.ChatContext CreateChatContext() => new(group, members, actor, random, plannedAction.Time)
        {
            BattleStanding = State.GetService<BattleService>().FindBattleStanding(group, plannedAction.Time),
        };

        void AddMessage(string text) => ChatService.AddChatLine(group, new(actor.Code, actor.Name, text, plannedAction.Time));

        void AddUnusedMessage(string[] lines, string name = "")
        {
            var messages = Array.ConvertAll(lines, line => SimulatedChatWriter.InsertTemplateValues(line, name));
            var latestMessages = group.Chat.TakeLast(messages.Length / 2 + 1).Select(static line => line.Text);
            AddMessage(PickRandom(random, messages.Except(latestMessages).ToArray()));
        }
    }

    /// <summary>Lets a new simulated player join a group, or only ask to join if a real player must approve new members.</summary>
    private void AddNewcomer(PlayerGroup group, Random random, long time)
    {
        var mustAskToJoin = group.IsPrivate && State.FindAdminIfRealPlayer(group) != null;
        if (mustAskToJoin && group.Wishes.Count(static groupRequest => groupRequest.IsForEntry) >= MaxPendingRequestsPerGroup) return;
        var newcomer = SimulatedPlayerGenerator.AddPlayer(State, random, group.LevelNeed);
        if (mustAskToJoin) group.Wishes.Add(new HeartOrJoinRequest(newcomer.Code, newcomer.Name, IsForEntry: true, time));
        else AddToGroup(newcomer, group, GroupRole.Member, time);
    }

    private void AddToGroup(ServerPlayer player, PlayerGroup group, GroupRole role, long time)
    {
        if (State.GetService<GroupService>().JoinGroup(player, group, role, time).Length > 0) return;
        ChatService.AddChatLine(group, new(player.Code, player.Name, MsgClass.JoinedNoticeMarker, time));
    }

    /// <param name="Whom">The code of the player who is greeted, answered, helped or admitted. Empty for other actions.</param>
    internal sealed record PlannedAction(SimulatedActionKind Deed, string Group, long Time, string Whom);

    internal sealed class PlanBook
    {
        public List<PlannedAction> Plans { get; } = [];
    }
}
