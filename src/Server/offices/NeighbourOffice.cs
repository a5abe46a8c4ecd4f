using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>What the residents do in a group that has a real player: they greet, talk, ask for hearts, help, let in and move in.</summary>
public sealed class NeighbourOffice(Town town) : Office(town)
{
    /// <summary>So large the residents make a player's own group: enough for a battle.</summary>
    private const int GrownGroup = 16;

    private const int MostOpenWishes = 3, WakeHour = 8, WishLasts = 8 * Town.Hour;

    /// <summary>There is enough to say for a week. After a long absence half of it is left for when the player is back.</summary>
    private const int TalkBeforeReturn = 3 * Town.Day;

    // They write as people type in a chat, not as the game speaks.
    private static readonly string[] greetings =
        ["{0} جان خوش اومدی!", "سلام {0}، به جمعمون خوش اومدی", "به به {0} هم اومد", "خوش اومدی {0}، قلب خواستی بگو"];

    private static readonly string[] replies = ["سلام", "ایول", "دمت گرم", "ما هم هستیم", "موفق باشی", "چه خوب که اینجایی"];

    private readonly List<Plan> plans = town.Book<PlanBook>().Plans;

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

    /// <summary>A real player has come into a group, or founded it.</summary>
    public void Welcome(Citizen player, TownGroup group, long time)
    {
        var dice = Town.Dice("welcome", player.Code, time);
        if (player.Role == Role.Admin)
        {
            foreach (var minutes in (int[])[1, 2, 4, 7, 11, 16, 22, 29, 37]) Intend(Deed.MoveIn, group, time + minutes * Town.Minute);
            return;
        }
        // Nobody has watched this group so far, so its last hours are made up now, from its last word on.
        if (Town.Members(group).Count(static member => !member.IsResident) == 1)
        {
            var lastWord = group.Chat.LastOrDefault()?.Time ?? 0;
            Plan[] past = Array.ConvertAll(
                (Deed[])[Deed.Talk, Deed.Wish, Deed.Talk, Deed.Wish, Deed.Talk],
                deed => new Plan(deed, group.Code, time - dice.Next(5 * Town.Minute, 3 * Town.Hour), ""));
            foreach (var plan in past.Where(plan => plan.Time > lastWord).OrderBy(static plan => plan.Time)) Do(plan);
            foreach (var _ in past) Town.Office<NewsOffice>().MakeNews(group, dice, time - dice.Next(Town.Day));
        }
        // After the notice that the player has joined, which their game sends.
        Intend(Deed.Greet, group, time + 3, player.Code);
        Intend(Deed.Greet, group, time + dice.Next(30, 3 * Town.Minute), player.Code);
    }

    /// <summary>A real player has written something. A question is always answered.</summary>
    public void HearWords(TownGroup group, ChatLine line)
    {
        var dice = Town.Dice("reply", group.Code, Now);
        if (Gossip.IsQuestion(line.Text)) Intend(Deed.Answer, group, Now + dice.Next(10, Town.Minute), line.Code);
        else if (dice.Next(2) == 0) Intend(Deed.Reply, group, Now + dice.Next(15, 90));
    }

    /// <summary>A real player asks for hearts, or to be let in.</summary>
    public void HearWish(TownGroup group, Wish wish)
    {
        var dice = Town.Dice("wish", wish.Code, Now);
        plans.RemoveAll(plan => plan.Whom == wish.Code && plan.Deed == (wish.IsForEntry ? Deed.Admit : Deed.Help));
        if (wish.IsForEntry) Intend(Deed.Admit, group, Now + dice.Next(20, Town.Minute), wish.Code);
        else
        {
            for (var i = 0; i < heartClass.Enough; i++) Intend(Deed.Help, group, Now + i * 80 + dice.Next(20, Town.Minute), wish.Code);
        }
    }

    protected internal override void Live(Stretch time)
    {
        DoUntil(time.From);
        foreach (var moment in time.Every(Town.Beat))
        {
            DoUntil(moment);
            if (moment % Town.Day < WakeHour * Town.Hour) continue;
            foreach (var group in Town.Watched.ToArray()) PlanAhead(group, moment, talks: moment > time.To - TalkBeforeReturn);
        }
        DoUntil(time.To);
    }

    private void PlanAhead(TownGroup group, long moment, bool talks)
    {
        var dice = Town.Dice("beat", group.Code, moment);
        group.Wishes.RemoveAll(wish => !wish.IsForEntry && wish.Time < moment - WishLasts);
        foreach (var (deed, oneIn) in ((Deed, int)[])[(Deed.Talk, 11), (Deed.Wish, 4), (Deed.MoveIn, 2)])
        {
            if (dice.Next(oneIn) == 0 && (talks || deed != Deed.Talk)) Intend(deed, group, moment + dice.Next(1, Town.Beat));
        }
        foreach (var wish in group.Wishes.Where(wish => !wish.IsForEntry && dice.Next(4) == 0))
        {
            Intend(Deed.Help, group, moment + dice.Next(1, Town.Beat), wish.Code);
        }
    }

    private void Intend(Deed deed, TownGroup group, long time, string whom = "") => plans.Add(new Plan(deed, group.Code, time, whom));

    private void DoUntil(long moment)
    {
        while (plans.MinBy(static plan => plan.Time) is { } next && next.Time <= moment)
        {
            plans.Remove(next);
            Do(next);
        }
    }

    private void Do(Plan plan)
    {
        var group = Town.Known(plan.Group);
        var dice = Town.Dice(plan.Deed, plan.Group, plan.Time);
        var members = Town.Members(group);
        if (plan.Deed == Deed.MoveIn)
        {
            if (members.Length is > 0 and < GrownGroup) MoveIn(group, dice, plan.Time);
            return;
        }
        // Nobody has said anything before they came, or was talked of. Who came by a clock that was ahead is there all the same.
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
            case Deed.Answer when group.Chat.FindLast(line => line.Code == plan.Whom && Gossip.IsQuestion(line.Text)) is { } question:
                Say(Gossip.Answer(Moment() with { Asker = Town.Of(plan.Whom) }, question.Text));
                break;
            case Deed.Talk when Gossip.Talk(Moment()) is { } news:
                Say(news);
                break;
            case Deed.Wish when group.Wishes.Count < MostOpenWishes && !group.Wishes.Exists(other => other.Code == doer.Code):
                group.Wishes.Add(new Wish(doer.Code, doer.Name, IsForEntry: false, plan.Time));
                break;
            case Deed.Help:
                Town.Office<ChatOffice>().Help(group, plan.Whom, doer, doer.Name);
                break;
            case Deed.Admit when wish != null && Array.Exists(free, static member => member.Role == Role.Admin):
                if (members.Length < TownGroup.MostMembers) LetIn(Town.Of(wish.Code), group, Role.Admitted, plan.Time);
                else group.Wishes.Remove(wish);
                break;
        }

        Gossip.Moment Moment() => new(group, members, doer, dice, plan.Time)
        {
            Battle = Town.Office<BattleOffice>().StandingOf(group, plan.Time),
        };

        void Say(string text) => ChatOffice.Post(group, new(doer.Code, doer.Name, text, plan.Time));

        // Nobody says what has just been said.
        void SayNew(string[] lines, string name = "")
        {
            var all = Array.ConvertAll(lines, line => Gossip.Filled(line, name));
            var lately = group.Chat.TakeLast(all.Length / 2 + 1).Select(static line => line.Text);
            Say(Pick(dice, all.Except(lately).ToArray()));
        }
    }

    /// <summary>Into a private group that a player leads, only by asking.</summary>
    private void MoveIn(TownGroup group, Random dice, long time)
    {
        var asks = group.IsPrivate && Town.LeaderOf(group) != null;
        if (asks && group.Wishes.Count(static wish => wish.IsForEntry) >= MostOpenWishes) return;
        var newcomer = Settlers.MoveIn(Town, dice, group.LevelNeed);
        if (asks) group.Wishes.Add(new Wish(newcomer.Code, newcomer.Name, IsForEntry: true, time));
        else LetIn(newcomer, group, Role.Member, time);
    }

    private void LetIn(Citizen citizen, TownGroup group, Role role, long time)
    {
        if (Town.Office<GroupOffice>().Join(citizen, group, role, time).Length > 0) return;
        ChatOffice.Post(group, new(citizen.Code, citizen.Name, MsgClass.Joined, time));
    }

    /// <param name="Whom">Who is greeted, helped or let in.</param>
    internal sealed record Plan(Deed Deed, string Group, long Time, string Whom);

    internal sealed class PlanBook
    {
        public List<Plan> Plans { get; } = [];
    }
}
