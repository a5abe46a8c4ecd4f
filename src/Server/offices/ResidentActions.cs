using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>
/// What simulated players do in a group that has a real player: greet, chat, ask for hearts, give hearts, admit new members, and join.
/// </summary>
public sealed class ResidentActions(Town town) : TownService(town)
{
    /// <summary>Simulated players join until a group has this many members, which is enough for a battle.</summary>
    private const int TargetGroupSize = 16;

    private const int MaxOpenWishes = 3, WakeHour = 8, WishLifetime = 8 * Town.Hour;

    /// <summary>
    /// After a long break, only this much time is filled with chat. There are lines for a week, so half of them are left for when the
    /// player is back.
    /// </summary>
    private const int MaxTalkCatchUp = 3 * Town.Day;

    // Written as people type in a chat, unlike the game's other texts.
    private static readonly string[] greetings =
        ["{0} جان خوش اومدی!", "سلام {0}، به جمعمون خوش اومدی", "به به {0} هم اومد", "خوش اومدی {0}، قلب خواستی بگو"];

    private static readonly string[] replies = ["سلام", "ایول", "دمت گرم", "ما هم هستیم", "موفق باشی", "چه خوب که اینجایی"];

    private readonly List<Plan> plans = town.Data<PlanBook>().Plans;

    internal enum Deed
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

    /// <summary>Call this when a real player has joined or created a group.</summary>
    public void Welcome(Citizen player, TownGroup group, long time)
    {
        var dice = Town.RandomFor("welcome", player.Code, time);
        if (player.Role == GroupRole.Admin)
        {
            foreach (var minutes in (int[])[1, 2, 4, 7, 11, 16, 22, 29, 37]) Schedule(Deed.MoveIn, group, time + minutes * Town.Minute);
            return;
        }
        // Groups without real players aren't simulated. So make up the last hours of this group now, from its last chat message on.
        if (Town.Members(group).Count(static member => !member.IsResident) == 1)
        {
            var lastWord = group.Chat.LastOrDefault()?.Time ?? 0;
            Plan[] past = Array.ConvertAll(
                (Deed[])[Deed.Talk, Deed.Wish, Deed.Talk, Deed.Wish, Deed.Talk],
                deed => new Plan(deed, group.Code, time - dice.Next(5 * Town.Minute, 3 * Town.Hour), ""));
            foreach (var plan in past.Where(plan => plan.Time > lastWord).OrderBy(static plan => plan.Time)) Execute(plan);
            foreach (var _ in past) Town.Service<NewsService>().AddResidentNews(group, dice, time - dice.Next(Town.Day));
        }
        // Wait for the notice that the player has joined, which the player's own game sends.
        Schedule(Deed.Greet, group, time + 3, player.Code);
        Schedule(Deed.Greet, group, time + dice.Next(30, 3 * Town.Minute), player.Code);
    }

    /// <summary>Call this when a real player has written a message. Questions always get an answer.</summary>
    public void HandleChatLine(TownGroup group, ChatLine line)
    {
        var dice = Town.RandomFor("reply", group.Code, Now);
        if (ResidentChat.IsQuestion(line.Text)) Schedule(Deed.Answer, group, Now + dice.Next(10, Town.Minute), line.Code);
        else if (dice.Next(2) == 0) Schedule(Deed.Reply, group, Now + dice.Next(15, 90));
    }

    /// <summary>Plans how simulated players react to a request for hearts, or to join the group.</summary>
    public void HandleWish(TownGroup group, Wish wish)
    {
        var dice = Town.RandomFor("wish", wish.Code, Now);
        plans.RemoveAll(plan => plan.Whom == wish.Code && plan.Deed == (wish.IsForEntry ? Deed.Admit : Deed.Help));
        if (wish.IsForEntry) Schedule(Deed.Admit, group, Now + dice.Next(20, Town.Minute), wish.Code);
        else
        {
            for (var i = 0; i < heartClass.HelpsNeeded; i++) Schedule(Deed.Help, group, Now + i * 80 + dice.Next(20, Town.Minute), wish.Code);
        }
    }

    protected internal override void Simulate(TimeRange time)
    {
        ExecuteUntil(time.From);
        foreach (var moment in time.Every(Town.TickSeconds))
        {
            ExecuteUntil(moment);
            if (moment % Town.Day < WakeHour * Town.Hour) continue;
            foreach (var group in Town.GroupsWithPlayers.ToArray()) ScheduleActions(group, moment, talks: moment > time.To - MaxTalkCatchUp);
        }
        ExecuteUntil(time.To);
    }

    private void ScheduleActions(TownGroup group, long moment, bool talks)
    {
        var dice = Town.RandomFor("beat", group.Code, moment);
        group.Wishes.RemoveAll(wish => !wish.IsForEntry && wish.Time < moment - WishLifetime);
        foreach (var (deed, oneIn) in ((Deed, int)[])[(Deed.Talk, 11), (Deed.Wish, 4), (Deed.MoveIn, 2)])
        {
            if (dice.Next(oneIn) == 0 && (talks || deed != Deed.Talk)) Schedule(deed, group, moment + dice.Next(1, Town.TickSeconds));
        }
        foreach (var wish in group.Wishes.Where(wish => !wish.IsForEntry && dice.Next(4) == 0))
        {
            Schedule(Deed.Help, group, moment + dice.Next(1, Town.TickSeconds), wish.Code);
        }
    }

    private void Schedule(Deed deed, TownGroup group, long time, string whom = "") => plans.Add(new Plan(deed, group.Code, time, whom));

    private void ExecuteUntil(long moment)
    {
        while (plans.MinBy(static plan => plan.Time) is { } next && next.Time <= moment)
        {
            plans.Remove(next);
            Execute(next);
        }
    }

    private void Execute(Plan plan)
    {
        var group = Town.RequireGroup(plan.Group);
        var dice = Town.RandomFor(plan.Deed, plan.Group, plan.Time);
        var members = Town.Members(group);
        if (plan.Deed == Deed.MoveIn)
        {
            if (members.Length is > 0 and < TargetGroupSize) AddNewcomer(group, dice, plan.Time);
            return;
        }
        // Only members who had joined by then can act or be mentioned. Members with a joining time in the future came while a clock was
        // ahead, and also count.
        members = Array.FindAll(members, member => member.Joined <= plan.Time || member.Joined > Now);
        var wish = group.Wishes.Find(wish => wish.Code == plan.Whom && wish.IsForEntry == (plan.Deed == Deed.Admit));
        var free = Array.FindAll(members, member => member.IsResident && member.Code != plan.Whom && wish?.Helpers.Contains(member.Code) != true);
        if (free.Length == 0) return;
        var doer = Pick(dice, free);
        switch (plan.Deed)
        {
            case Deed.Greet when Array.Find(members, member => member.Code == plan.Whom) is { } player:
                SayNew(greetings, player.Name);
                break;
            case Deed.Reply:
                SayNew(replies);
                break;
            case Deed.Answer when group.Chat.FindLast(line => line.Code == plan.Whom && ResidentChat.IsQuestion(line.Text)) is { } question:
                Say(ResidentChat.AnswerQuestion(Moment() with { Asker = Town.FindOrAdd(plan.Whom) }, question.Text));
                break;
            case Deed.Talk when ResidentChat.NextRemark(Moment()) is { } news:
                Say(news);
                break;
            case Deed.Wish when group.Wishes.Count < MaxOpenWishes && !group.Wishes.Exists(other => other.Code == doer.Code):
                group.Wishes.Add(new Wish(doer.Code, doer.Name, IsForEntry: false, plan.Time));
                break;
            case Deed.Help:
                Town.Service<ChatService>().GiveHeart(group, plan.Whom, doer, doer.Name);
                break;
            case Deed.Admit when wish != null && Array.Exists(free, static member => member.Role == GroupRole.Admin):
                if (members.Length < TownGroup.MostMembers) AddToGroup(Town.FindOrAdd(wish.Code), group, GroupRole.Admitted, plan.Time);
                else group.Wishes.Remove(wish);
                break;
        }

        ResidentChat.ChatContext Moment() => new(group, members, doer, dice, plan.Time)
        {
            Battle = Town.Service<BattleService>().StandingOf(group, plan.Time),
        };

        void Say(string text) => ChatService.Post(group, new(doer.Code, doer.Name, text, plan.Time));

        // Doesn't repeat one of the latest chat messages.
        void SayNew(string[] lines, string name = "")
        {
            var all = Array.ConvertAll(lines, line => ResidentChat.FillIn(line, name));
            var lately = group.Chat.TakeLast(all.Length / 2 + 1).Select(static line => line.Text);
            Say(Pick(dice, all.Except(lately).ToArray()));
        }
    }

    /// <summary>Adds a new simulated player. If a real player leads the group and it is private, the new player only asks to join.</summary>
    private void AddNewcomer(TownGroup group, Random dice, long time)
    {
        var asks = group.IsPrivate && Town.PlayerLeaderOf(group) != null;
        if (asks && group.Wishes.Count(static wish => wish.IsForEntry) >= MaxOpenWishes) return;
        var newcomer = ResidentGenerator.AddResident(Town, dice, group.LevelNeed);
        if (asks) group.Wishes.Add(new Wish(newcomer.Code, newcomer.Name, IsForEntry: true, time));
        else AddToGroup(newcomer, group, GroupRole.Member, time);
    }

    private void AddToGroup(Citizen citizen, TownGroup group, GroupRole role, long time)
    {
        if (Town.Service<GroupService>().Join(citizen, group, role, time).Length > 0) return;
        ChatService.Post(group, new(citizen.Code, citizen.Name, MsgClass.JoinedNotice, time));
    }

    /// <param name="Whom">The code of the player who is greeted, answered, helped or admitted.</param>
    internal sealed record Plan(Deed Deed, string Group, long Time, string Whom);

    internal sealed class PlanBook
    {
        public List<Plan> Plans { get; } = [];
    }
}
